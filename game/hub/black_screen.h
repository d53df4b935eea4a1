#pragma once

namespace game {
struct BlackScreen {
  inline static bool isFinish = true;  // the scene has faded in
};
}  // namespace game
