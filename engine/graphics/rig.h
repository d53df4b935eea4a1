#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"

namespace engine {
// Where a real camera could stand. The one with the highest priority leads, among equals the one switched on
// last; changes blend.
class VirtualCamera : public Component {
 public:
  int priority = 10;
  float fieldOfView = 60;
  Ref<Object> follow, lookAt;
  std::string followName, lookAtName;  // or by name, as soon as there is such an object
  Vec3 followOffset{0, 2, -6};
  bool followInTargetSpace = true;  // the offset turns with the target
  Vec3 followDamping{0};            // seconds to get most of the way, per axis
  Vec3 lookOffset{0};
  float lookDamping = 0;
  float dutch = 0;  // roll, degrees
  float shakeAmplitude = 0, shakeFrequency = 1;
  std::shared_ptr<std::vector<Vec3>>
      path;                // a smooth way through these points, in the space of the parent object
  float pathPosition = 0;  // Counted in points, with fractions between them.
  Vec3 pathOffset{0};
  float blendSeconds = -1;  // of the change to this camera; below 0: as the rig says
  Vec3 position{0};         // as computed this frame, also the position of its object
  Quat rotation{1, 0, 0, 0};

  float PathMaximum() const;     // The index of the last point.
  float PathLength() const;      // metres
  void Snap();                   // next time without damping, after a jump of its target
  void Update(float deltaTime);  // the rig does it once a frame

  static const std::vector<VirtualCamera*>& All();

 protected:
  void OnAttach() override;
  void OnDetach() override;

 private:
  friend class CameraRig;
  bool wasActive = false, settled = false;
  long activation = 0;
  Vec3 lastTarget{0}, behind{0};  // position without damping, and what damping still holds back
};

// On the object of a real Camera or below it: takes it where the leading virtual camera is. Runs after the
// game's LateFrame().
class CameraRig : public Behaviour {
 public:
  float blendSeconds = 1;
  float halfWidth = 0;  // the camera stays between walls so far from x = 0; 0: there are none
  enum Style { kCut, kEaseInOut, kLinear, kCurve } style = kEaseInOut;
  struct Blend {  // for changes between two cameras by their objects' names; empty: any
    std::string from, to;
    float seconds = 1;
    Style style = kEaseInOut;
    Curve curve;  // of kCurve: share of the new camera over the share of the time
  };
  std::vector<Blend> blends;  // the first that fits counts
  Ref<VirtualCamera> Leading() const;
  bool isBlending = false;
  void Cut();  // ends a blend at once
  void Update(float deltaTime);
  std::shared_ptr<void> state;

  int Order() const override { return 100000; }
  void LateFrame() override;
};

// Plays shots one after another: which virtual camera leads from when. Its cameras lead only in their shots.
class Cutscene : public Behaviour {
 public:
  struct Shot {
    float start;
    Ref<VirtualCamera> camera;
    float pathFrom = 0, pathTo = 0;
  };
  std::vector<Shot> shots;
  float duration = 0, time = 0;
  bool isPlaying = false, unscaled = false, playOnStart = false;
  void Play();  // from `time` on
  void Stop();

  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  void Show(bool playing);
};
}  // namespace engine
