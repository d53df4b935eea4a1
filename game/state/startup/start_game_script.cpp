#include "game/state/startup/start_game_script.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/input/input.h"
#include "game/hub/shared/effect_manager.h"
#include "game/presentation/cameras/camera_shake1.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/startup/exploded_parts_manager.h"
#include "game/state/startup/loading_panel.h"

namespace game {
using engine::Clock, engine::Curve, engine::Vec3;
BEHAVIOUR(StartGameScript, PlayPartSound, EnableCarGroup)

const Curve StartGameScript::lightCurve =
    Curve::Smooth({{0, 0.58f}, {0.15f, 0.66f}, {0.3f, 0.54f}, {0.5f, 0.63f}, {0.7f, 0.55f}, {1, 0.58f}});
const Curve StartGameScript::glowCurve = Curve::Smooth({{0, 0.15f}, {0.15f, 0.55f}, {1, 0}});

namespace {
constexpr float kTitleSpeed = 3.6f;  // The share of the remaining way that a word covers per second.
constexpr float kTitleSize = 300;

void GlideTo(engine::Text& word, const engine::Rectangle& anchor) {
  auto& rectangle = *word.object().rectangle;
  auto from = rectangle.OnCanvas(), to = anchor.OnCanvas();
  rectangle.anchoredPosition +=
      (to.min + to.max - from.min - from.max) * 0.5f * engine::Clamp01(Clock::deltaTime * kTitleSpeed);
}

SimpleEffectManager& AnimationOf(engine::Text& word) { return *word.object().Get<SimpleEffectManager>(); }

void ShowGlow(engine::Text& word) {
  for (auto* child : word.object().Children()) child->SetActive(true);
}
}  // namespace

void StartGameScript::Created() { inst = this; }

void StartGameScript::Started() {
  fireImage->enabled = bckgImage->enabled = finalImage->enabled = false;
  MakeRenderTexture();
  Run(Title());
}

// The letters are drawn into a texture, so that the heat of the fire can distort them.
void StartGameScript::MakeRenderTexture() {
  float dpiRatio = std::min(GMS::targetDPI / GMS::startScreenDpi, 1.f);
  float scale =
      GMS::useAdaptiveQuality ? GMS::tempScreenSizeMultiplicator * dpiRatio : GMS::screenSizeMultiplicator;
  float height = scale * float(GMS::startScreenHeight);
  glm::ivec2 size(height * GMS::screenRatio, height);
  engine::Log::Info("Render Texture Resolution = " + std::to_string(size.x) + " x " + std::to_string(size.y));
  finalImage->texture = guiCamera->target = engine::Texture::Target(size.x, size.y);
  finalImage->object().rectangle->SetSize(engine::Canvas::Around(size));
  finalImage->material = myMat = finalImage->material->Copy();
  SetHeatHaze(0, 0);
}

void StartGameScript::SetHeatHaze(float distortion, float smoke) {
  myMat->floats["_Distortion_Amount"] = distortion;
  myMat->floats["_SmokePower"] = smoke;
}

void StartGameScript::PlayPartSound() {
  if (!partSound->isPlaying() || partSound->time >= 0.5f) partSound->Play();
}

void StartGameScript::EnableCarGroup() {
  oniExploded->SetActive(false);
  StopAura();
  powerAuraParticle->object().SetActive(false);
}

void StartGameScript::StopAura() {
  powerAuraParticle->Stop();
  lightFlashing1->object().SetActive(false);
  lightFlashing2->object().SetActive(false);
}

engine::Sequence StartGameScript::Title() {
  co_await engine::Until([] { return ExplodedPartsManager::inst->finishExplodeMechanic; });
  moveTarget = true;
  co_await engine::Seconds(1.5f);
  ExplodedPartsManager::inst->finishExplode = true;

  StopAura();
  showBckg = bckgImage->enabled = fireImage->enabled = guiCamera->enabled = finalImage->enabled = true;
  Burn();  // Otherwise the flames would stand there whole for one frame before they rise.
  SetHeatHaze(0.005f, 0.18f);
  sparksParticle->Play();
  burningSound->Play();
  co_await GMS::halfSecondDelay;

  brain->SetEnabled(false);  // The camera stays on, because the car stands before the letters.
  Run(Whooshes());
  startTitleConversion = true;
  AnimationOf(*iiTitleText).Play(0);
  ShowGlow(*miroTitleText);
  co_await GMS::halfSecondDelay;

  Run(Shakes());
  ShowGlow(*vaneTitleText);
  co_await GMS::secondDelay;

  AnimationOf(*miroTitleText).Play(0);
  AnimationOf(*vaneTitleText).Play(0);
  ShowGlow(*iiTitleText);
  co_await engine::Seconds(2);

  AnimationOf(*miroTitleText).loop = false;
  AnimationOf(*vaneTitleText).loop = false;
  co_await engine::Seconds(2);

  for (auto* word : {&miroTitleText, &vaneTitleText}) (*word)->object().SetActive(false);
  for (auto* word : {&finalMiroTitleText, &finalVaneTitleText}) (*word)->object().SetActive(true);
  endTitleConversion = true;
  co_await engine::Seconds(3);
  stopEverything = true;
}

engine::Sequence StartGameScript::Whooshes() {
  GameSounds::WooshSound();
  co_await GMS::halfSecondDelay;
  GameSounds::WooshSound();
}

engine::Sequence StartGameScript::Shakes() {
  for (int i = 0; i < 2; ++i) {
    co_await GMS::halfSecondDelay;
    CameraShake1::myCameraShake->ShakeCamera(2, 0.35f);
  }
}

void StartGameScript::Frame() {
  bool canLeave = !startGame && !GMS::loading;
  GMS::SetActiveSafe(touchText, canLeave);
  if (canLeave && (!engine::Input::Touches().empty() || engine::Input::KeyDown("Escape"))) Leave();
  if (!stopEverything) Animate();
  if (showBckg) Burn();
}

void StartGameScript::Leave() {
  startGame = true;
  StopAll();  // Otherwise the fire could still start behind the loading screen.
  introSound->Stop();
  burningSound->mute = true;
  StopAura();
  for (auto* particles : {&powerAuraParticle, &sparksParticle}) (*particles)->object().SetActive(false);
  SetHeatHaze(0, 0);
  fireImage->enabled = miroTitleText->enabled = vaneTitleText->enabled = iiTitleText->enabled = false;
  LoadingPanel::inst->StartLoadingPlayerHome();
}

void StartGameScript::Animate() {
  FlashLights();
  if (moveTarget)
    target->SetPosition(
        engine::MoveTowards(target->Position(), targetFinishPos->Position(), Clock::deltaTime));
  if (endTitleConversion) {
    GlideTo(*finalMiroTitleText, *miroTitleTextEndPosition);
    GlideTo(*finalVaneTitleText, *vaneTitleTextEndPosition);
    GlideTo(*iiTitleText, *iiTitleTextEndPosition);
    for (auto* word : {&finalMiroTitleText, &finalVaneTitleText, &iiTitleText})
      (*word)->fontSize = engine::Lerp((*word)->fontSize, kTitleSize, Clock::deltaTime * kTitleSpeed);
  } else if (startTitleConversion) {
    GlideTo(*miroTitleText, *miroTitleTextStartPosition);
    GlideTo(*vaneTitleText, *vaneTitleTextStartPosition);
  }
  if (engine::RoundHalfEven(iiTitleText->fontSize) != kTitleSize) return;
  startTitleConversion = endTitleConversion = false;
  OpenFlares();
}

// The two lights take turns.
void StartGameScript::FlashLights() {
  constexpr float kBrightest = 3, kFlashesPerSecond = 1.25f;
  float wave = std::sin(float(Clock::time) * kFlashesPerSecond * 2 * engine::kPi);
  lightFlashing1->intensity = kBrightest * std::max(wave, 0.f);
  lightFlashing2->intensity = kBrightest * std::max(-wave, 0.f);
}

void StartGameScript::Burn() {
  bckgImage->color.a = std::min(bckgImage->color.a + 0.05f, 1.f);
  time = time >= 1 ? 0 : time + Clock::deltaTime;
  float pointOnCurve = lightCurve.Evaluate(time);
  auto& fire = fireImage->OwnMaterial().floats;
  fire["_Power"] = bckgImage->color.a;  // The flames rise while the background fades in.
  fire["_Opacity"] = 0.5f * pointOnCurve;
  pointLight->intensity = 40 * pointOnCurve;
  pointLight->range = 120 * pointOnCurve;
}

// The flares open as long streaks and then contract.
void StartGameScript::OpenFlares() {
  bool isOpening = flareTime < 1;
  if (isOpening) flareTime += Clock::deltaTime * kTitleSpeed;
  flareScale = isOpening ? Vec3(12 * flareTime, flareTime, 1)
                         : engine::Lerp(flareScale, Vec3(1), Clock::deltaTime * 10);
  for (auto& flare : flares) {
    flare->SetActive(true);
    flare->localScale = flareScale;
  }
}
}  // namespace game
