#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/rig.h"

namespace game {

// The camera that circles a car or the world map. Other code aims it by writing its angles, distances and
// limits, and it eases every change. It looks at targetObject - targetOffset.
class CameraRotate : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraRotate> inst;
  inline static constexpr float carFocusFrontToBackRatio = 0.5f;  // How far the look slides along a part.
  inline static float shiftZoom = 1;  // How many metres the driving pushes the camera at most.
  // The views as the player last left them: in the right lane, in the left lane and on the world map.
  inline static float lastXDeg = -120, lastYDeg = 7, lastTimeDistance = 6;
  inline static float lastXDegLeft = -240, lastYDegLeft = 7, lastTimeDistanceLeft = 6;
  inline static float lastMenuXDeg = -200, lastMenuYDeg = 45, lastTimeMenuDistance = 5;
  static void ShowWholeMap();                                    // as on the first visit
  inline static float maxPerspective = 60, minPerspective = 45;  // The field of view in races, in degrees.
  static constexpr float kLowest = 0.15f;                        // No camera goes closer to the floor.
  static constexpr float kPlanViewPitch = 45;  // With this `yMinLimit` a view may rise above the roof.

  template <class T>
  using Setting = engine::Setting<T>;
  Setting<float> keyboardRotateSpeed{this, "keyboardRotateSpeed", 1.f}, zoomSpeed{this, "zoomSpeed", 10.f};
  Setting<float> averageDistance{this, "averageDistance", 6.f};
  Setting<float> maxDistance{this, "maxDistance", 20.f}, minDistance{this, "minDistance", 0.6f};
  Setting<float> xSpeed{this, "xSpeed", 100.f}, ySpeed{this, "ySpeed", 100.f};
  Setting<float> xMinLimit{this, "xMinLimit", -360.f}, xMaxLimit{this, "xMaxLimit", 360.f};
  Setting<float> yMinLimit{this, "yMinLimit", -80.f}, yMaxLimit{this, "yMaxLimit", 80.f};
  Setting<float> rotateOnOff{this, "rotateOnOff", 1.f};  // Idle time before it turns by itself; 0 is never.
  Setting<float> rotationSpeed{this, "rotationSpeed", 0.35f};
  // The corners of the free space between the walls and under the ceiling.
  Setting<engine::Vec3> stageFrom{this, "stageFrom", engine::Vec3(-1e6f)},
      stageTo{this, "stageTo", engine::Vec3(1e6f)};
  engine::Wired<engine::Object> targetObject{this, "Target", false};  // In races and drives it is the car.

  engine::Vec3 targetOffset{0};
  float xDeg = 0, yDeg = 0;                        // The wanted yaw and pitch, in degrees.
  float currentDistance = 0, desiredDistance = 0;  // The eased and the wanted distance, in metres.
  float shiftZoomDif = 0;                          // How far the driving pushes it forward now.
  bool hasReachedPosition = true;
  bool takesInput = true;  // It is false while another camera has the player's fingers.

  static float ClampAngle(float angle, float min, float max);
  void RecallRaceView();  // Turns to the view that the player left last in his car's lane.
  void ResetLens();       // Back to the field of view of a standing car.
  // Where the ceiling holds a camera back, a wider lens shows as much as it would from the wanted distance.
  static float WidenedLens(float lens, float wanted, float distance);
  // Returns the position nearest to `eye` that is within the stage and outside of the cars.
  engine::Vec3 FreePosition(engine::Vec3 eye, engine::Vec3 focus) const;

  int Order() const override { return 40; }
  void Created() override { inst = this; }
  void Enabled() override;
  void Started() override;
  void LateFrame() override;

 private:
  engine::Ref<engine::VirtualCamera> mainCamera;
  engine::Quat currentRotation{1, 0, 0, 0}, desiredRotation{1, 0, 0, 0}, rotation{1, 0, 0, 0};
  float zoomDampening = 5;  // The share of the remaining way that this frame covers.
  float screenRatio = 1;    // It makes a drag of the same length turn as far on every screen.
  float perspective = 0, lens = 36;
  float idleTimer = 0, idleSmooth = 0;             // The clock and the speed of turning by itself.
  bool touchedGround = false, touchedCar = false;  // Drags are ignored until the camera is free again.

  bool IsInRace() const;
  bool CanZoom() const;
  void Init();
  void Remember();
  void FollowCar();
  void ReadKeyboardAndMouse();
  void Drag();
  void TurnByItself();
  void Turn();
  void Pinch();
  void Place();
  void KeepClear();
  engine::Vec3 InsideStage(engine::Vec3 point) const;
};

}  // namespace game
