#include "game/presentation/music_3d.h"

#include <cmath>

#include "engine/core/clock.h"
#include "game/car/cars_in_play.h"
#include "game/career/solo_challenge_panel.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_music.h"
#include "game/race/race.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"

namespace game {
using namespace engine;

void Music3D::Started() {
  camResultsTransform = Object::FindByName("CameraResultsPosition");
  distance = SoloChallenge::Is(SoloChallenge::kSpeed) ? SpeedAttackPanel::distanceForSpeed : GMS::distance;
  endMusic->object().SetPosition({0, 0, distance});
  spatial = startMusic->spatial;
  Run(Wait());
}

Sequence Music3D::Wait() {
  co_await GMS::halfSecondDelay;
  startMusic->Play();
  audienceSound->Play();
}

bool Music3D::IsInResults() const {
  if (GMS::race) return CameraRace::inst && CameraRace::inst->cameraView == RaceViews::kResults;
  return GMS::drive && CameraDrive::inst && CameraDrive::inst->cameraView == RaceViews::kResults;
}

void Music3D::Frame() {
  if (auto car = PlayerCar()) positionZ = car->Position().z;
  if (endMusic && !endMusic->isPlaying() &&
      positionZ > endMusic->object().Position().z - endMusic->maxDistance)
    endMusic->Play();
  bool isAtEnd = endMusic && endMusic->isPlaying();
  bool isBehind = positionZ > startMusic->maxDistance && (isAtEnd || !GMS::pause);
  float step = Clock::deltaTime * GameMusic::fadeSpeed;
  if (isBehind) audienceSound->volume = MoveTowards(audienceSound->volume, 0, step);
  if (startMusic->isPlaying())
    startMusic->volume = MoveTowards(startMusic->volume, isBehind || GMS::loading ? 0 : 1, step);
  for (auto* source : {&startMusic, &audienceSound})
    if (isBehind && (*source)->volume == 0) (*source)->Stop();
  // In a pause the music is as loud everywhere; between the two, the first one begins again. After the finish
  // it stays with the player until the results, however long the other car still takes.
  bool isEverywhere = GMS::pause || Race::finish || onlyOnce || (GMS::drive && positionZ > distance);
  for (auto* music : {&startMusic, &endMusic})
    if (*music) (*music)->spatial = MoveTowards((*music)->spatial, isEverywhere ? 0 : spatial, step);
  if (GMS::pause && !startMusic->isPlaying() && !isAtEnd) {
    startMusic->volume = 0;
    startMusic->Play();
  }

  // The next scene takes over what plays in the results, or when the strip is left before.
  bool isInResults = IsInResults();
  if (!endMusic || !GameMusic::inst || onlyOnce || !(isInResults || GMS::loading)) return;
  onlyOnce = true;
  if (isInResults && camResultsTransform) endMusic->object().SetPosition(camResultsTransform->Position());
  GameMusic::inst->TakeAlong(isInResults || isAtEnd ? *endMusic : *startMusic);
}

BEHAVIOUR(Music3D)
}  // namespace game
