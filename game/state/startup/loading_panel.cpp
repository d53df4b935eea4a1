#include "game/state/startup/loading_panel.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "game/career/map_event.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tips_and_hints_panel.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
using engine::Clock, engine::Log, engine::Renderer, engine::Scenes;
BEHAVIOUR(LoadingPanel)

namespace {
constexpr float kShortest = 0.6f;  // Seconds. A loading screen that only flashes up would be irritating.
constexpr int kPictures = 6;
constexpr const char* kShaders = "shaderVariantPart2";

// The spinner on the loading screen.
class LoadingIndicator : public engine::Behaviour {
 public:
  void Frame() override { object().SetLocalEuler({0, 0, rot -= 15}); }

 private:
  float rot = 0;
};
BEHAVIOUR(LoadingIndicator)
}  // namespace

void LoadingPanel::Created() { inst = this; }

void LoadingPanel::Started() {
  DrawBackground();
  if (waitOnlyOnce) DrawTip();
}

void LoadingPanel::DrawBackground() {
  bckgNumber = GMS::RandomRange(1, kPictures + 1, bckgNumber);
  bckgImage->texture = engine::Texture::Load("UI/LoadingBckgImages/Shot" + std::to_string(bckgNumber));
}

void LoadingPanel::DrawTip() {
  if (!Localizatron::Instance()) {
    waitOnlyOnce = false;
    waitTime = 0;
    return;
  }
  tipNumber = GMS::RandomRange(0, TipsAndHintsPanel::maxTipNumber + 1, tipNumber);
  loadingMainText->SetKey("LoadingTip" + std::to_string(tipNumber));
}

// ---------------------------------------------------------------- loaders

bool LoadingPanel::Load(const std::string& scene, bool display) {
  if (GMS::loading) return false;
  if (!Scenes::Exists(scene)) {
    Log::Error("there is no scene to load" + (scene.empty() ? "" : ": " + scene));
    return false;
  }
  GMS::loading = true;
  if (auto checker = CheckForInternetScript::inst) checker->CheckForInternet();
  if (display) LoadDisplay();
  if (auto quality = MyAdaptiveQualityScript::inst; quality && GMS::useAdaptiveQuality)
    quality->ResolveNewQuality();
  async = Scenes::LoadAsync(scene);
  async->allowActivation = false;
  frames = 0;
  gateTime = 0;
  return true;
}

void LoadingPanel::LoadDisplay() {
  object().SetAsLastSibling();
  mainPanel->SetActive(true);
}

void LoadingPanel::StartLoadingStartGame() { Load("StartGame", false); }
void LoadingPanel::StartLoadingPlayerHome() {
  if (Load("PlayerHome") && GMS::startGameScene) Run(WarmUpShaders());
}
void LoadingPanel::StartLoadingMainMenu() { Load("MainMenu"); }
void LoadingPanel::StartLoadingGarage() { Load("GarageStage1"); }
void LoadingPanel::StartLoadingBodyShop() { Load("BodyShop"); }
void LoadingPanel::StartLoadingCreateCar() { Load("CreateCar"); }
void LoadingPanel::StartLoadingTestDrive() { Load("TestDrive"); }
void LoadingPanel::StartLoadingMultiplayerLobby() {
  if (Load("MultiPlayerLobby")) Log::Info("Load Lobby with scene manager ==================");
}

void LoadingPanel::StartLoadingRace() {
  if (GMS::loading) return;
  if (TutorialRacePanel::tutorialIsOn && !TutorialRacePanel::obligatedPartDone)
    GMS::manualTransmission = GMS::manualAcceleration = false;
  Load(RaceScene());
}

std::string LoadingPanel::RaceScene() {
  auto* event = MapEvent::Chosen();
  if (!event) return "";
  if (event->solo) return "RaceSolo";
  int strip = event->strip == MapEvent::kTierStrip ? GMS::currentStage
              : event->strip == MapEvent::kOnlineStrip
                  ? 0
                  : GMS::RandomRangeExtended(0, GMS::maxStage + 1, stagesDoneList, GMS::maxStage);
  return strip == 0 ? "RaceMultiplayer" : "Race" + std::to_string(strip);
}

void LoadingPanel::StartLoadingMultiplayer() {
  if (GMS::loading) return;
  using Panels = InstantiatePanel;
  for (auto* popup : {&Panels::refillPanel, &Panels::inAppPanel, &Panels::shareScreenshotPanel,
                      &Panels::updatePanel, &Panels::dontHaveEnoughPanel})
    popup->Hide();
  if (auto bar = GMSPanel::inst) bar->DeactivateInputField();
  GMS::loading = true;
  gateTime = 0;
  LoadDisplay();
  Log::Info("Show loading screen multiplayer for client ==================");
}

// ---------------------------------------------------------------- while it loads

void LoadingPanel::Frame() {
  if (!waitOnlyOnce && (waitTime += Clock::unscaledDeltaTime) > 1) {
    waitOnlyOnce = true;
    DrawTip();
  }
  gateTime += Clock::unscaledDeltaTime;
  if (!async) return;
  if (async->isDone) return GiveBack(async->name + " could not be loaded");
  async->allowActivation = CanActivate();
  imageFill->fillAmount = async->progress;
  if (++frames % timeInterval == 0) DrawTip();
}

bool LoadingPanel::HasBeenSeen() const { return !mainPanel->activeSelf() || gateTime >= kShortest; }

// Slow web checks and shader warm-ups time out, so the player never waits for ever.
bool LoadingPanel::CanActivate() {
  using Checks = CheckForInternetScript;
  if (async->progress < 0.9f || !HasBeenSeen()) return false;
  if (gateTime > Checks::graceTime) Checks::AllowLoadingScene();
  bool isChecked = !Checks::inst || (Checks::checkingDone && Checks::checkingWeekEndDone &&
                                     Checks::checkingRemoteSettingsDone);
  return isChecked && (!GMS::startGameScene || shaderWarmedUpDone || gateTime > waitLimit);
}

void LoadingPanel::GiveBack(const std::string& why) {
  Log::Error(why);
  async.reset();
  mainPanel->SetActive(false);
  GMS::loading = false;
}

engine::Sequence LoadingPanel::WarmUpShaders() {
  co_await GMS::frameDelay;
  Renderer::WarmUp(kShaders);
  co_await engine::Until([] { return Renderer::IsWarm(kShaders); });
  shaderWarmedUpDone = true;
}
}  // namespace game
