#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/presentation/scenery/scenery_random.h"
#include "game/state/gms.h"

// These behaviours sit on parts of every car's model and make it look alive. Each switches itself off in
// scenes where it has nothing to do.
namespace game {
namespace {

// The exhaust smokes less with more throttle, and not at all once the car is under way.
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

// Dims the flares of the lamps when the camera is far ahead of the car.
class CarFlares : public engine::Behaviour {
  void Started() override { myTransform = object().Parent()->Parent()->Parent(); }
  void Frame() override {
    if (!myTransform || !GMS::myMainCamera) return;
    float ahead = myTransform->Position().z - GMS::myMainCamera->object().Position().z;
    float brightness = GMS::Proportionalize(ahead, -distance, 0, 0.5f, 1);
    for (auto* lamp : object().Children()) lamp->Get<engine::Flare>()->brightness = brightness;
  }
  static constexpr float distance = 30;
  engine::Ref<engine::Object> myTransform;  // The car's root.
};
BEHAVIOUR(CarFlares)

// Sets the glow of the lamps and their light on the road for the scene.
class CarLightEffect : public engine::Behaviour {
  void Started() override {
    if (GMS::garage || GMS::createCar) return object().Destroy();
    auto& scene = GMS::sceneName;
    bool isBright = GMS::drive || GMS::bodyShop || scene == "Race1" || scene == "Race2" || scene == "Race3" ||
                    scene == "RaceMultiplayer";
    const float lights[] = {isBright ? maxFront : minFront, isBright ? maxRear : minRear};
    auto car = PlayerCar();
    auto& root = *object().Parent()->Parent();
    bool isOwner = car == &root;
    if (isOwner) object().localPosition.y += 0.001f;
    for (size_t i = 0; i < 2; ++i) {
      float light = lights[i];
      auto& material = object().Children()[i]->Get<engine::MeshRenderer>()->OwnMaterial();
      material.colors["_Emission"] = {light, light, light};
      if (isOwner) material.queue = 4002;
    }
    if (auto carTexturedMat = root.Find("CarBodyWithWheels/CarBody/Textured"))
      for (auto& shared : carTexturedMat->Get<engine::MeshRenderer>()->materials)
        shared->floats[MaterialPropertyCache::overCarLightsIntensity] = isBright ? 1 : 0.2f;
  }
  static constexpr float minFront = 1, maxFront = 2.5f, minRear = 2.5f, maxRear = 4;
};
BEHAVIOUR(CarLightEffect)

// The lights below its object run over the player's car from nose to tail, like street lamps that it passes.
class CarSpecularLightsScript : public engine::Behaviour {
  void Frame() override {
    constexpr float kAhead = 4, kWay = 13, kClipSeconds = 4, kBrightest = 0.9f;
    if (auto* model = PlayerModel()) newSpeed = model->carSpeed * 0.035f;
    auto car = PlayerCar();
    if (!car) return;
    object().localPosition = car->Position();
    phase = glm::fract(phase + newSpeed * engine::Clock::deltaTime / kClipSeconds);
    auto& lights = object().Children();
    for (size_t i = 0; i < lights.size(); ++i) {
      float share = glm::fract(phase + float(i) / float(lights.size()));
      lights[i]->localPosition.z = kAhead - kWay * share;
      lights[i]->Get<engine::Light>()->intensity =
          kBrightest * engine::Clamp01(newSpeed) * std::sin(share * engine::kPi);
    }
  }
  float newSpeed = 1;  // The playback speed of the animation.
  float phase = 0;
};
BEHAVIOUR(CarSpecularLightsScript)

// Draws the light trail of the tail lamps behind a moving car.
class MyTrailEffect : public engine::Behaviour {
  void Started() override {
    trailMesh = object().GetInChildren<engine::MeshRenderer>();
    if (!GMS::race && !GMS::drive) return object().SetActive(false);
    trailMesh->OwnMaterial().floats[MaterialPropertyCache::trailLenght] = 0;
  }
  void Frame() override {
    constexpr float kSlow = 3.6f, kFullGlow = 40, kFast = 200;  // km/h
    if (auto* car = ModelOf(object())) speed = car->currentSpeed * 3.6f;
    auto& material = trailMesh->OwnMaterial();
    float glow = engine::Clamp01(speed / kFullGlow);  // A car that has stopped keeps its trail, but unlit.
    material.colors["_Emission"] = {glow, glow, glow};
    if (!CameraRace::isAnimationFinish) {
      trailMesh->enabled = false;
    } else if (speed > kSlow) {
      trailMesh->enabled = true;
      material.floats[MaterialPropertyCache::trailLenght] =
          GMS::Proportionalize(speed, kSlow, kFast, 0.4f, 1);
    }
  }
  engine::Ref<engine::MeshRenderer> trailMesh;
  float speed = 0;
};
BEHAVIOUR(MyTrailEffect)

// The disk of light below a car, which shows only where it is driven.
class CarDisk : public engine::Behaviour {
  void Started() override {
    if (!GMS::race && !GMS::drive) object().SetActive(false);
  }
};
BEHAVIOUR(CarDisk)

// A neon tube that flickers now and then.
class Neons : public engine::Behaviour {
  void Created() override {
    for (int i = 0; i < 4; ++i) textures[i] = engine::Texture::Load("Screens/Neon" + std::to_string(i));
  }
  void Started() override { Run(ChangeEmissive()); }
  void PhysicsStep() override {
    if (SceneryRandom::Range(0, 60) == 0) Run(ChangeEmissive());
  }
  engine::Sequence ChangeEmissive() {
    for (int i = 0; i < 4; ++i) {
      if (i > 0) co_await GMS::frameDelay;
      object().Get<engine::MeshRenderer>()->OwnMaterial().textures["_EmissionMap"] = textures[i];
    }
  }
  std::shared_ptr<engine::Texture> textures[4];
};
BEHAVIOUR(Neons)

}  // namespace
}  // namespace game
