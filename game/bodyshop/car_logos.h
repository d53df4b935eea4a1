#pragma once

namespace engine {
class Object;
}

namespace game {
// The livery of a car.
struct CarLogos {
  static void AddTo(engine::Object& carObject, int car);
};
}  // namespace game
