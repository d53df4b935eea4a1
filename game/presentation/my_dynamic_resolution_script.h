#pragma once

namespace game {
struct MyDynamicResolutionScript {
  inline static bool isEnabled = false;
};
}  // namespace game
