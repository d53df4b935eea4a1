#include <algorithm>

#include "engine/core/behaviour.h"
#include "engine/graphics/renderables.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_screen.h"
#include "game/state/gms.h"

namespace game {
namespace {
using engine::ReflectionProbe;

// Makes the surroundings stream over the player's car while it runs.
class CarReflections : public engine::Behaviour {
  void Started() override {
    rProbe = object().Get<ReflectionProbe>();
    if (rProbe) mainCubeMap = rProbe->customBakedTexture;
  }

  void Frame() override {
    auto* car = PlayerModel();
    if (GMS::pause || !rProbe || !car) return;
    rProbe->subject = PlayerCar();
    if (rProbe->cubeMaps < 2) return;
    carSpeed = car->carSpeed;
    auto last = float(rProbe->cubeMaps - 1);
    bool isRunning = carSpeed > 3.6f && car->canCheckForSpeedRecord;
    speed = isRunning ? speed + std::clamp(carSpeed / 30, 0.1f, last) : 0;
    if (speed >= last) speed = 0;
    cubeNumb = int(engine::RoundHalfEven(speed));

    if (GMS::isMultiPlayer ? !RaceFinish::inst : !GMS::race && !GMS::drive) return;
    bool isFinished =
        GMS::isMultiPlayer ? RaceFinish::inst->bothCarsFinisedOnlyOnce : ResultsScreen::resultIsOn;
    if (isFinished && !onlyOnce) ProbeRaceFinish();
    if (!isFinished && CameraRace::isAnimationFinish) ProbeRaceStart();
  }

  void ProbeRaceStart() {
    if (carSpeed >= 1)
      rProbe->customBakedTexture = cubeNumb;
    else if (!std::exchange(startOnlyOnce, true))
      rProbe->customBakedTexture = mainCubeMap;
  }

  void ProbeRaceFinish() {
    onlyOnce = true;
    rProbe->customBakedTexture = mainCubeMap;
  }

  engine::Ref<ReflectionProbe> rProbe;
  float speed = 0;  // The cursor in the sequence of cube maps.
  float carSpeed = 0;
  int cubeNumb = 0, mainCubeMap = ReflectionProbe::kOwnCubeMap;
  bool startOnlyOnce = false, onlyOnce = false;
};
BEHAVIOUR(CarReflections)

// Steps through the cube maps of its probe once, at a rate that follows the player's speed.
class ReflectionProbeRefreshTimer : public engine::Behaviour {
  void Created() override { rProbe = object().Get<ReflectionProbe>(); }
  void Started() override { Run(ChangeCubeMap()); }
  void Frame() override {
    if (auto* car = PlayerModel(); car && car->canCheckForSpeedRecord)
      timeToWait = car->carSpeed > 0 ? 0.9f / car->carSpeed : 1;
  }
  engine::Sequence ChangeCubeMap() {
    for (;;) {
      auto* car = PlayerModel();
      if (car && car->carSpeed > 0 && car->canCheckForSpeedRecord && rProbe->cubeMaps > 0)
        rProbe->customBakedTexture = cubeMapNumber = std::min(cubeMapNumber + 1, rProbe->cubeMaps - 1);
      co_await engine::Seconds(std::clamp(timeToWait, 0.001f, 1.f));
    }
  }
  engine::Ref<ReflectionProbe> rProbe;
  int cubeMapNumber = 0;
  float timeToWait = 0;
};
BEHAVIOUR(ReflectionProbeRefreshTimer)

// Puts its light over the middle of the player's wheelbase and lets it ride along.
class RealTimeLighting : public engine::Behaviour {
  void Frame() override {
    auto car = PlayerCar();
    auto wheels = car ? car->Find("CarBodyWithWheels/WheelColliders") : nullptr;
    if (!wheels) return;
    auto front = wheels->Find("WheelFL_collider");
    float maxFront = front->localPosition.z, maxBack = wheels->Find("WheelRL_collider")->localPosition.z;
    auto newPos = object().Position();
    newPos.z = front->Position().z - (maxFront - maxBack) * 0.5f;
    object().SetPosition(newPos);
    object().SetParent(car.Get(), true);
    SetEnabled(false);
  }
};
BEHAVIOUR(RealTimeLighting)

}  // namespace
}  // namespace game
