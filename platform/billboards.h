#pragma once
#include <string>

#include "engine/core/event.h"
#include "engine/core/math.h"
#include "platform/service.h"

namespace engine {
class Camera;
class Object;
}  // namespace engine

// Two services advertise on boards in the 3D view, the first also in menus. They draw their units themselves;
// on the desktop these show the game's own posters (see Poster) once their service has started.
namespace platform {
class BillboardService1 : public Service<BillboardService1> {
 public:
  struct UserData {
    int ageSegment = -1, gender = -1;  // unknown
    std::string consent;
  };
  struct Options {
    std::string key;
    bool isMobile = true, restrictsUserData = false;
  };
  enum News {
    kSessionActivated,
    kSessionActivationFailed,
    kSessionTerminated,
    kAdDelivered,
    kAdCompleted,
    kUnitActivated,
    kUnitDeactivated,
    kUnitActivationFailed,
    kUnitViewed,
    kWebViewOpened
  };
  engine::Event<News, engine::Object*> happened;  // Events about a unit pass that unit.

  virtual void SetMainCamera(const engine::Camera& camera) {}
  virtual void Initialize(const UserData& user, const Options& options);
  void Initialize(const UserData& user) { Initialize(user, Options{}); }
  virtual void Interact(engine::Object& menuUnit, engine::Vec2 point);  // 0..1 from the top left.
  bool IsStarted() const { return isStarted; }

 private:
  bool isStarted = false;
};

class BillboardService2 : public Service<BillboardService2> {
 public:
  struct Player {
    int age = -1, gender = 2;  // unknown
    int language = 42;         // 10 English, 14 French, 34 Spanish, 42 unknown
    std::string id;
    bool mayCollectData = false;
  };
  virtual bool IsSessionStarted() const { return isStarted; }
  virtual void OpenSession(const std::string& configuration, const Player& player,
                           const engine::Camera& camera) {
    isStarted = true;
  }
  virtual void RegisterCamera(const engine::Camera& camera) {}

 private:
  bool isStarted = false;
};
}  // namespace platform
