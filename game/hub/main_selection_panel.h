#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The controls at the right of the garage, the body shop, the builder and the test drive: the first child is
// the column with the page that is open.
class MainSelectionPanel : public engine::Behaviour {
 public:
  void Created() override;
  void Frame() override;

 private:
  engine::Ref<engine::Object> column;
};

}  // namespace game
