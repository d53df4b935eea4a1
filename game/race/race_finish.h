#pragma once

namespace game {

struct RaceFinish {
  inline static bool stopCars = false;              // both cars were stopped after the finish
  inline static bool zoomHasBeenActivated = false;  // slow motion near the line
};

}  // namespace game
