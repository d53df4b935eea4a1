#pragma once
#include <functional>
#include <utility>
#include <vector>

namespace engine {
// Handlers, called in the order in which they were added. Those of controls come from the scene file
// ("NextMode", "GarageStage.NextMode", "SelectPart(2)") or from code.
template <class... Args>
class Event {
 public:
  int Add(std::function<void(Args...)> handler) {
    handlers.emplace_back(++last, std::move(handler));
    return last;
  }
  void Remove(int id) {
    std::erase_if(handlers, [id](auto& h) { return h.first == id; });
  }
  void Clear() { handlers.clear(); }
  bool Empty() const { return handlers.empty(); }
  void Raise(Args... args) const {
    auto copy = handlers;  // a handler may remove itself
    for (auto& h : copy) h.second(args...);
  }

 private:
  std::vector<std::pair<int, std::function<void(Args...)>>> handlers;
  int last = 0;
};
}  // namespace engine
