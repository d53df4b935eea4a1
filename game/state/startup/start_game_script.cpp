#include "game/state/startup/start_game_script.h"

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/startup/exploded_parts_manager.h"
#include "game/state/startup/loading_panel.h"

namespace game {
using engine::Clock, engine::Curve, engine::Vec3;
BEHAVIOUR(StartGameScript)

namespace {
constexpr float kCatch = 0.5f;  // seconds until the fire burns
constexpr float kLight = 26, kLightRange = 16;
// How bright it is over a second, again and again.
const Curve kFlicker =
    Curve::Smooth({{0, 0.85f}, {0.15f, 1}, {0.3f, 0.78f}, {0.5f, 0.95f}, {0.7f, 0.8f}, {1, 0.85f}});

void Woosh() { GameSounds::WooshSound(); }
}  // namespace

void StartGameScript::Started() {
  introSound->mute = partSound->mute = burningSound->mute = !GMS::soundsOn;
  introSound->Play();
  fireImage->enabled = false;
  Run(Title());
}

void StartGameScript::PlayPartSound() {
  if (!partSound->isPlaying() || partSound->time >= 0.5f) partSound->Play();
}

engine::Sequence StartGameScript::Title() {
  co_await engine::Until(
      [] { return ExplodedPartsManager::inst && ExplodedPartsManager::inst->finishExplode; });
  isBurning = fireImage->enabled = true;
  burningSound->Play();
  sparksParticle->Play();
  co_await GMS::halfSecondDelay;
  titleGlow->SetActive(true);
  for (auto* word : {&miroTitleText, &vaneTitleText, &iiTitleText}) {
    Woosh();
    (*word)->object().SetActive(true);
    (*word)->Play();
    co_await engine::Seconds((*word)->seconds);
    Run(ShakeCamera());
    co_await GMS::smallSecondDelay;
  }
  hasName = true;
  co_await GMS::secondDelay;
  touchText->SetActive(true);
}

engine::Sequence StartGameScript::ShakeCamera() {
  finalCamera->shakeAmplitude = 0.06f;
  co_await engine::Seconds(0.35f);
  finalCamera->shakeAmplitude = 0;
}

void StartGameScript::Frame() {
  bool touched = !engine::Input::Touches().empty() || engine::Input::KeyDown("Escape");
  if (touched && !startGame && !GMS::loading) Leave();
  if (isBurning) Burn();
  if (hasName) OpenFlares();
}

void StartGameScript::Leave() {
  startGame = true;
  introSound->Stop();
  burningSound->mute = true;
  sparksParticle->Stop();
  LoadingPanel::inst->StartLoadingPlayerHome();
}

void StartGameScript::Burn() {
  heat = std::min(heat + Clock::deltaTime / kCatch, 1.f);
  float power = heat * kFlicker.Evaluate(float(std::fmod(Clock::time, 1.0)));
  fireImage->OwnMaterial().floats["_Power"] = heat * (0.9f + 0.1f * power);
  pointLight->intensity = kLight * power;
  pointLight->range = kLightRange;
}

// They open as long streaks and draw together.
void StartGameScript::OpenFlares() {
  flareTime += Clock::deltaTime * 3.6f;
  for (auto& flare : flares) {
    flare->SetActive(true);
    flare->localScale = flareTime < 1 ? Vec3(12 * flareTime, flareTime, 1)
                                      : engine::Lerp(flare->localScale, Vec3(1), Clock::deltaTime * 10);
  }
}
}  // namespace game
