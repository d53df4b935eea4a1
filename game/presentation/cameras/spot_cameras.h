#pragma once
#include "engine/core/behaviour.h"

namespace game {

// A camera that the pointer turns around a spot, without easing. In the view without panels it circles
// `target2` by itself and the wheel or a pinch zooms. The game uses them for that view (see PhotoView); the
// scene CameraGallery shows how they behave otherwise.
class SpotCamera : public engine::Behaviour {
 public:
  inline static bool cameraComeBack = false;  // Asks for the start view in the next frame.
  inline static bool touchScreen = false;     // The player steers, so the automatic aiming pauses.

  template <class T>
  using Setting = engine::Setting<T>;
  engine::Wired<engine::Object> target{this, "target"}, target2{this, "target2"};
  Setting<float> distance{this, "distance", 10.f}, height{this, "height", 3.f};
  Setting<float> xSpeed{this, "xSpeed", 250.f}, ySpeed{this, "ySpeed", 120.f};
  Setting<float> yMinLimit{this, "yMinLimit", -20.f}, yMaxLimit{this, "yMaxLimit", 80.f};
  Setting<float> minDistance{this, "minDistance", 3.6f}, maxDistance{this, "maxDistance", 8.f};
  Setting<float> scrollSpeed{this, "scrollSpeed", 2.f}, cameraSpeed{this, "cameraSpeed", 3.6f};

  void StartFrom(const engine::Object& view);  // It looks at `target2` from the same direction.

  void Started() override { cameraComeBack = true; }

 protected:
  static constexpr float kUsualDistance = 6;
  float x = 0, y = 0;  // Yaw and pitch in degrees.

  static bool IsHeld();
  void ReadAngles();
  void Steer(bool limitsPitch = true);
  bool Zoom();  // Returns whether the wheel moved.
  void Place(const engine::Object& centre, float lift);
  void Circle();
  void SteerOrCircle();
  void ReturnToSpawnPoint();
  void FlyTo(const char* targetName, const char* spotName);
};

// In normal use it only turns about the vertical axis.
class CameraCreateCar : public SpotCamera {
 public:
  void Frame() override;
};

// It circles the car in the hub, and flies to the open section's spot in the body shop.
class CameraHome : public SpotCamera {
 public:
  void Frame() override;

 private:
  void ShowSection();
};

// It looks at the component whose page is open in the garage or the builder.
class CameraGarage : public SpotCamera {
 public:
  void Frame() override;
};

// Zooms the flat layer behind the planet, the object "Map", by moving it along z.
class CameraMainMenu : public engine::Behaviour {
 public:
  inline static engine::Vec3 pos{0};  // Where the map is heading. It is kept between visits.
  engine::Setting<float> zoomStep{this, "zoomStep", 400.f}, zoomStepMobile{this, "zoomStepMobile", 1.f};
  engine::Setting<float> zoomSpeed{this, "zoomSpeed", 3.6f};
  engine::Setting<float> minPosZ{this, "minPosZ", 140.f}, maxPosZ{this, "maxPosZ", 1200.f};

  void Created() override;
  void Frame() override;

 private:
  engine::Wired<engine::Object> mapScroll{this, "Map"};
  float differentDistance = 0;  // How much closer the fingers are than when the pinch began.
};

}  // namespace game
