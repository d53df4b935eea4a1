#pragma once
#include <vector>

#include "engine/core/object.h"

namespace engine {
// All live components of a kind, for the subsystem that draws or plays them.
template <class T>
class Listed : public Component {
 public:
  static const std::vector<T*>& All() { return all; }

 protected:
  void OnAttach() override { all.push_back(static_cast<T*>(this)); }
  void OnDetach() override { std::erase(all, static_cast<T*>(this)); }
  inline static std::vector<T*> all;
};
}  // namespace engine
