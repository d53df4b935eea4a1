#include "engine/core/behaviour.h"
#include "engine/graphics/particles.h"
#include "engine/sound/sound.h"
#include "game/car/car_controle_script.h"
#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/state/gms.h"

namespace game {
namespace {

// The wind around a fast car, heard in the views that go with it.
class WindNoise : public engine::Behaviour {
  void Started() override {
    wind = object().Get<engine::SoundSource>();
    if (!GMS::soundsOn) SetEnabled(false);
  }
  void Frame() override {
    constexpr float kFastest = 400;
    wind->mute = !GMS::SoundCanPlay();
    if (wind->mute) return;
    auto* car = PlayerModel();
    float speed = IsWithCar() && car ? car->currentSpeed : 0;
    wind->volume = GMS::Proportionalize(speed, 0, kFastest, 0.1f, 0.75f);
    wind->pitch = GMS::Proportionalize(speed, 0, kFastest, 0.05f, 2.8f);
  }
  static bool IsWithCar() {
    const RaceViews* views = CameraDrive::inst.Get();
    if (GMS::race) views = CameraRace::inst.Get();
    return views && (views->cameraView == RaceViews::kOrbit || views->cameraView == RaceViews::kAutomatic);
  }
  engine::Ref<engine::SoundSource> wind;
};
BEHAVIOUR(WindNoise)

// Streaks of air past the camera while the time runs.
class Wind_ParticleEmission : public engine::Behaviour {
  void Frame() override {
    auto* car = PlayerModel();
    if (!car || (GMS::isMultiPlayer && !CameraRace::isAnimationFinish)) return;
    if (GMS::isMultiPlayer && car->carFinish) return object().Destroy();
    bool isRunning = GMS::isMultiPlayer || car->canCheckForSpeedRecord;
    object().Get<engine::Particles>()->rate = isRunning ? car->carSpeed / 10 : 0;
  }
};
BEHAVIOUR(Wind_ParticleEmission)

}  // namespace
}  // namespace game
