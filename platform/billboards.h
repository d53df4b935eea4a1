#pragma once
#include <string>

#include "platform/service.h"

namespace engine {
class Camera;
}

namespace platform {
// Advertising on boards in the 3D view; it draws them by itself. The desktop has none.
class Billboards : public Service<Billboards> {
 public:
  struct Player {
    std::string name;
    int language = 10;  // 10 English, 14 French, 34 Spanish
    bool mayCollectData = false;
  };
  virtual bool IsOpen() const { return false; }
  virtual void Open(const Player& player, const engine::Camera& camera) {}
  virtual void LookThrough(const engine::Camera& camera) {}  // of the next scene
};
}  // namespace platform
