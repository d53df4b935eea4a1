#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"

namespace engine {
// Where a real camera could stand. The one with the highest priority leads; changes blend.
class VirtualCamera : public Component {
 public:
  int priority = 10;
  float fieldOfView = 60;
  Ref<Object> follow, lookAt;
  Vec3 followOffset{0, 2, -6};
  bool followInTargetSpace = true;        // the offset turns with the target
  Vec3 followDamping{0};                  // seconds to get most of the way, per axis
  Vec3 lookOffset{0};
  float lookDamping = 0;
  float dutch = 0;                        // roll, degrees
  float shakeAmplitude = 0, shakeFrequency = 1;
  std::shared_ptr<std::vector<Vec3>> path;  // a smooth way through these places
  float pathPosition = 0;                 // in places, fractions between them
  Vec3 position{0};                       // as computed this frame
  Quat rotation{1, 0, 0, 0};
};

// On the object of a real Camera: takes it where the leading virtual camera is. Runs after the game's LateFrame().
class CameraRig : public Component {
 public:
  float blendSeconds = 1;
  enum Style { kCut, kEaseInOut, kLinear } style = kEaseInOut;
  Ref<VirtualCamera> Leading() const;
  bool isBlending = false;
  void Cut();                             // ends a blend at once
  void Update(float deltaTime);
  std::shared_ptr<void> state;
};

// Plays shots one after another: which virtual camera leads from when.
class Cutscene : public Component {
 public:
  struct Shot {
    float start;
    Ref<VirtualCamera> camera;
    float pathFrom = 0, pathTo = 0;
  };
  std::vector<Shot> shots;
  float duration = 0, time = 0;
  bool isPlaying = false, unscaled = false;
  void Play();
  void Stop();
};
}  // namespace engine
