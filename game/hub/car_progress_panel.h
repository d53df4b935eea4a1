#pragma once
#include <array>

#include "game/car/part.h"

namespace game {

// The hub's bars of the five parts of the car on show.
struct CarProgressPanel {
  inline static std::array<bool, CarPart::kCount> canTune{};
};

}  // namespace game
