#pragma once

namespace game {
// The five parts of a car that upgrade kits fit.
struct CarPart {
  enum Number { kEngine, kTransmission, kChassis, kTires, kNitro, kCount };
};
}  // namespace game
