#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/rig.h"

namespace game {

// The camera that circles a car or the world map. Whoever aims it writes its angles, distances and limits; it
// eases every change. It looks at targetObject - targetOffset.
class CameraRotate : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraRotate> inst;
  inline static constexpr float carFocusFrontToBackRatio = 0.5f;  // how far the look slides along a part
  inline static float shiftZoom = 1;                              // m that the driving moves it
  // The view of a race as last left; the second for a car in lane 0. The third is the world map's.
  inline static float lastXDeg = -120, lastYDeg = 7, lastTimeDistance = 6;
  inline static float lastXDegLeft = -240, lastYDegLeft = 7, lastTimeDistanceLeft = 6;
  inline static float lastMenuXDeg = -200, lastMenuYDeg = 45, lastTimeMenuDistance = 5;
  inline static float maxPerspective = 60, minPerspective = 45;  // field of view in races, degrees

  template <class T>
  using Setting = engine::Setting<T>;
  Setting<float> averageDistance{this, "averageDistance", 6.f};
  Setting<float> maxDistance{this, "maxDistance", 20.f}, minDistance{this, "minDistance", 0.6f};
  Setting<float> xSpeed{this, "xSpeed", 100.f}, ySpeed{this, "ySpeed", 100.f};
  Setting<float> xMinLimit{this, "xMinLimit", -360.f}, xMaxLimit{this, "xMaxLimit", 360.f};
  Setting<float> yMinLimit{this, "yMinLimit", -80.f}, yMaxLimit{this, "yMaxLimit", 80.f};
  Setting<float> rotateOnOff{this, "rotateOnOff", 1.f};  // idle time before it turns by itself; 0: never
  Setting<float> rotationSpeed{this, "rotationSpeed", 0.35f};
  // The corners of the free space between the walls and under the ceiling.
  Setting<engine::Vec3> stageFrom{this, "stageFrom", engine::Vec3(-1e6f)},
      stageTo{this, "stageTo", engine::Vec3(1e6f)};
  engine::Wired<engine::Object> targetObject{this, "Target", false};  // in races and drives the car

  engine::Vec3 targetOffset{0};
  float xDeg = 0, yDeg = 0;                        // wanted yaw and pitch, degrees
  float currentDistance = 0, desiredDistance = 0;  // eased and wanted, m
  float shiftZoomDif = 0;                          // m forward, by the driving
  bool hasReachedPosition = true;                  // it rests

  static float ClampAngle(float angle, float min, float max);
  void ResetLens();  // as before the car moves

  int Order() const override { return 40; }
  void Created() override { inst = this; }
  void Enabled() override;
  void Started() override;
  void LateFrame() override;

 private:
  engine::Ref<engine::VirtualCamera> mainCamera;
  engine::Quat currentRotation{1, 0, 0, 0}, desiredRotation{1, 0, 0, 0}, rotation{1, 0, 0, 0};
  float perspective = 0;
  float idleTimer = 0, idleSmooth = 0;             // before and while it turns by itself
  float pinchFrom = 0, pinched = 0;                // distance when the pinch began, its way since
  bool touchedGround = false, touchedCar = false;  // drags wait until it is free again

  bool IsInRace() const;
  void Init();
  void Remember();
  void FollowCar();
  void Drag();
  void TurnByItself();
  void Turn(float easing);
  void Pinch();
  void Place(float easing);
  void KeepClear();
  engine::Vec3 InsideStage(engine::Vec3 point) const;
};

}  // namespace game
