#include "game/presentation/music_3d.h"

#include <cmath>

#include "engine/core/clock.h"
#include "game/car/cars_in_play.h"
#include "game/career/solo_challenge_panel.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_music.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"

namespace game {
using namespace engine;

void Music3D::Started() {
  camResultsTransform = Object::FindByName("CameraResultsPosition");
  distance = SoloChallenge::Is(SoloChallenge::kSpeed) ? SpeedAttackPanel::distanceForSpeed : GMS::distance;
  endMusic->object().SetPosition({0, 0, distance});
  Run(Wait());
}

Sequence Music3D::Wait() {
  co_await GMS::halfSecondDelay;
  startMusic->Play();
  audienceSound->Play();
}

bool Music3D::IsInResults() const {
  if (GMS::race) return CameraRace::inst && CameraRace::inst->cameraView == 3;
  return GMS::drive && CameraDrive::inst && CameraDrive::inst->cameraView == 3;
}

void Music3D::Frame() {
  if (auto car = PlayerCar()) positionZ = car->Position().z;
  if (positionZ > startMusic->maxDistance && !GMS::pause)
    for (auto* source : {&startMusic, &audienceSound})
      if ((*source)->isPlaying()) (*source)->Stop();
  // A pause between the two would be silent, so the first one is heard from afar.
  if (GMS::pause && !startMusic->isPlaying() && !(endMusic && endMusic->isPlaying())) {
    startMusic->volume = 0;
    startMusic->spatial = 0.3f;
    startMusic->Play();
  }

  if (endMusic && !endMusic->isPlaying() &&
      std::abs(positionZ - endMusic->object().Position().z) < endMusic->maxDistance)
    endMusic->Play();
  if (endMusic && !onlyOnce && IsInResults()) {
    onlyOnce = true;
    if (camResultsTransform) endMusic->object().SetPosition(camResultsTransform->Position());
    if (GameMusic::inst) endMusic->object().SetParent(&GameMusic::inst->object(), true);
    endMusic->spatial = 0;
  }

  if (startMusic->isPlaying())
    startMusic->volume =
        MoveTowards(startMusic->volume, GMS::loading ? 0 : 1, Clock::deltaTime * GameMusic::fadeSpeed);
}

BEHAVIOUR(Music3D)
}  // namespace game
