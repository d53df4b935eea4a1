#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/state/gms.h"

// What makes a car look alive. These sit on parts of every car's model; in scenes where a part has nothing to
// do it switches itself off.
namespace game {
namespace {

// Smoke at the pipes: less with more throttle, none once the car is under way.
class CarExhaustEffect : public engine::Behaviour {
  void Started() override {
    if (GMS::mainMenu) object().SetActive(false);
  }
  void Frame() override {
    constexpr float kUnderWay = 5;  // m/s
    auto* car = GMS::race || GMS::drive ? ModelOf(object()) : nullptr;
    if (!car) return;
    for (auto* pipe : object().Children()) {
      auto smoke = pipe->Get<engine::Particles>();
      smoke->lifetime = 2 - 1.9f * car->TPS;
      smoke->rateOverDistance = 12 - 12 * car->TPS;
      GMS::SetActiveSafe(*pipe, car->currentSpeed < kUnderWay);
    }
  }
};
BEHAVIOUR(CarExhaustEffect)

// Lamps dazzle less from far ahead of the car.
class CarFlares : public engine::Behaviour {
  void Started() override {
    constexpr int kFlareDetail = 4;
    if (GMS::detailQualityLevel < kFlareDetail) object().SetActive(false);
  }
  void Frame() override {
    constexpr float kFar = 30;
    if (!GMS::myMainCamera) return;
    float behind = object().Position().z - GMS::myMainCamera->object().Position().z;
    for (auto* lamp : object().Children())
      lamp->Get<engine::Flare>()->brightness = GMS::Proportionalize(behind, -kFar, 0, 0.5f, 1);
  }
};
BEHAVIOUR(CarFlares)

// Light of the lamps on the road.
class CarLightEffect : public engine::Behaviour {
  void Started() override {
    if (GMS::garage || GMS::createCar) return object().Destroy();
    auto& scene = GMS::sceneName;
    bool isBright = GMS::drive || GMS::bodyShop || scene == "Race1" || scene == "Race2" || scene == "Race3" ||
                    scene == "RaceMultiplayer";
    const float kLight[][2] = {{1, 2.5f}, {2.5f, 4}};  // front, rear
    for (int i = 0; i < 2; ++i) {
      float light = kLight[i][isBright];
      object().Children()[i]->Get<engine::MeshRenderer>()->OwnMaterial().colors["_Emission"] = {light, light,
                                                                                                light};
    }
  }
};
BEHAVIOUR(CarLightEffect)

// The light that its tail lamps draw behind a fast car.
class MyTrailEffect : public engine::Behaviour {
  void Started() override {
    trail = object().GetInChildren<engine::MeshRenderer>();
    if (!GMS::race && !GMS::drive) object().SetActive(false);
  }
  void Frame() override {
    constexpr float kSlow = 30, kFast = 200;  // km/h
    auto* car = ModelOf(object());
    float speed = car ? car->currentSpeed * 3.6f : 0;
    trail->enabled = CameraRace::isAnimationFinish && speed > kSlow;
    if (!trail->enabled) return;
    trail->OwnMaterial().floats["_TrailLenght"] = GMS::Proportionalize(speed, kSlow, kFast, 0, 1);
  }
  engine::Ref<engine::MeshRenderer> trail;
};
BEHAVIOUR(MyTrailEffect)

}  // namespace
}  // namespace game
