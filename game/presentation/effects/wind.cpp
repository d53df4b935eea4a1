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

// The wind gets louder and higher with the car's speed, in the views that travel with the car.
class WindNoise : public engine::Behaviour {
  void Started() override { windSound = object().Get<engine::SoundSource>(); }
  void Frame() override {
    constexpr float kFastest = 400;
    windSound->mute = !GMS::SoundCanPlay();
    if (windSound->mute) return;
    auto* car = PlayerModel();
    bool canCheckSpeed = IsWithCar() && car;
    float speed = canCheckSpeed ? car->currentSpeed : 0;
    windSound->volume = GMS::Proportionalize(speed, 0, kFastest, miniumumVolume, maxVolume);
    windSound->pitch = GMS::Proportionalize(speed, 0, kFastest, miniumumPitch, maxPitch);
  }
  static bool IsWithCar() {
    const RaceViews* views = CameraDrive::inst.Get();
    if (GMS::race) views = CameraRace::inst.Get();
    return views && (views->cameraView == RaceViews::kOrbit || views->cameraView == RaceViews::kAutomatic);
  }
  static constexpr float miniumumVolume = 0.1f, maxVolume = 0.75f, miniumumPitch = 0.05f, maxPitch = 2.8f;
  engine::Ref<engine::SoundSource> windSound;
};
BEHAVIOUR(WindNoise)

// Sends streaks of air past the camera during a timed run.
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
