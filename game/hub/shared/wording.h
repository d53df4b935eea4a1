#pragma once
#include <optional>
#include <utility>

#include "game/state/gms.h"

namespace game {

// Watches the settings for a panel that writes its texts only once.
class Wording {
 public:
  // Call every frame. Returns true once after a change of units or language.
  bool Changed() {
    auto before = std::exchange(last, std::pair(GMS::kph, GMS::language));
    return before && before != last;
  }

 private:
  std::optional<std::pair<bool, int>> last;
};

}  // namespace game
