#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The test drive: the player's car alone on a strip.
class TestDrive : public engine::Behaviour {
 public:
  inline static engine::Ref<TestDrive> inst;
  inline static bool isInTestDrive = false;
  inline static bool showTabMenu = false;  // the read-outs are open
};

}  // namespace game
