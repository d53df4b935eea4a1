#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"

namespace engine {
// A pose for the real camera. The one with the highest priority is live; among equals, the one enabled last.
// The rig blends from one to the next.
class VirtualCamera : public Component {
 public:
  int priority = 10;
  float fieldOfView = 60;
  Ref<Object> follow, lookAt;
  std::string followName, lookAtName;  // The same targets by name, looked up until they exist.
  Vec3 followOffset{0, 2, -6};
  bool followInTargetSpace = true;  // The offset turns with the target.
  Vec3 followDamping{0};            // The seconds to catch up with the target, for each axis.
  Vec3 lookOffset{0};
  float lookDamping = 0;
  float dutch = 0;  // The roll in degrees.
  float shakeAmplitude = 0, shakeFrequency = 1;
  // The camera follows a spline through these points, in the space of the parent object.
  std::shared_ptr<std::vector<Vec3>> path;
  float pathPosition = 0;  // Counted in points, with fractions between them.
  Vec3 pathOffset{0};
  float blendSeconds = -1;  // The blend time to this camera; if negative, the rig decides.
  Vec3 position{0};         // Computed each frame, and also given to its object.
  Quat rotation{1, 0, 0, 0};

  float PathMaximum() const;     // The index of the last point.
  float PathLength() const;      // In metres.
  void Snap();                   // Skips the damping once, after its target has jumped.
  void Update(float deltaTime);  // The rig calls this once a frame.

 protected:
  void OnAttach() override;
  void OnDetach() override;

 private:
  friend class CameraRig;
  bool wasActive = false, settled = false;
  long activation = 0;
  Vec3 lastTarget{0}, behind{0};  // The undamped position, and the lag behind it.
};

// Moves the real Camera on or above its object to the live virtual camera. It runs after the game's
// LateFrame().
class CameraRig : public Behaviour {
 public:
  float blendSeconds = 1;
  float halfWidth = 0;   // Above 0, the camera stays within this distance of x = 0.
  float ceiling = 1e6f;  // The camera stays below this height.
  enum Style { kCut, kEaseInOut, kLinear, kCurve } style = kEaseInOut;
  struct Blend {  // A blend between two cameras, by name; an empty name matches any.
    std::string from, to;
    float seconds = 1;
    Style style = kEaseInOut;
    Curve curve;  // For kCurve: the weight of the new camera over time.
  };
  std::vector<Blend> blends;  // The first match is used.
  Ref<VirtualCamera> Leading() const;
  void Cut() { state.reset(); }  // Shows the next picture without a blend, after what is seen has jumped.
  bool isBlending = false;
  void Update(float deltaTime);
  std::shared_ptr<void> state;

  int Order() const override { return 100000; }
  void LateFrame() override;
};

// Plays shots one after another. Each of its virtual cameras is live only during its shot.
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
  void Play();  // Plays from `time` on.
  void Stop();

  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  void Show(bool playing);
};
}  // namespace engine
