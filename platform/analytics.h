#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "platform/service.h"

namespace platform {
// How the game is played, for its makers. The game's own host collects it; without one nothing is sent.
class Analytics : public Service<Analytics> {
 public:
  using Values = std::vector<std::pair<std::string, std::variant<std::string, int, float>>>;
  virtual void Send(const std::string& event, const Values& values = {});
};
}  // namespace platform
