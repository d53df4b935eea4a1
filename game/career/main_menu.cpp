#include "game/career/main_menu.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/ui/widgets.h"
#include "game/career/map_event.h"
#include "game/career/menu_template_panel.h"
#include "game/career/scenario_versus.h"
#include "game/career/zone.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/instantiate_cars.h"
#include "game/race/solo_challenge.h"
#include "game/records/car_upgrades.h"
#include "game/services/check_for_internet_script.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/saving.h"
#include "game/state/startup/loading_panel.h"
#include "game/store/mv2_ads.h"
#include "game/tutorial/tutorial_main_menu_panel.h"

namespace game {
using engine::Clock;
BEHAVIOUR(MainMenu, Enter, MainMenuBack)

namespace {
const MapEvent& EventOf(const engine::Ref<engine::Object>& panel) {
  return panel->Get<MenuTemplatePanel>()->Event();
}
}  // namespace

void MainMenu::Created() { inst = this; }

void MainMenu::Disabled() {
  inst = nullptr;
  difficultyFinished = false;
}

void MainMenu::Frame() {
  Glow();
  ReturnLentCar();
  if (!difficultyFinished) Rate();
  if (!BlackScreen::isFinish) return;
  if (!animatePanel)
    ShowPopups();
  else if (CameraRotate::inst->hasReachedPosition) {
    animatePanel = false;
    if (int tier = std::exchange(zoneToMakeEffect, 0)) Run(ShowEffects(tier));
  }
}

// Shows the chosen event's panel. A closed panel stays active until it has slid out.
void MainMenu::LateFrame() {
  for (auto& panel : eventPanels) {
    constexpr float kAway = 600;
    bool isThere = panel->activeSelf() && panel->rectangle->anchoredPosition.x < kAway;
    panel->SetActive(*EventOf(panel).isChosen || isThere);
  }
}

// With his event's panel the player also leaves the car that it lent him.
void MainMenu::ReturnLentCar() {
  if (!std::exchange(hasLentCar, GMS::IsCarLent()) || hasLentCar) return;
  GMS::potentialChecked = false;  // Since the panel closed, the lent car may have been rated as his own.
  InstantiateCars::inst->ReInstantiateLastCar();
}

void MainMenu::Glow() {
  float speed = 8 * Clock::deltaTime;
  if (glowPower < 0) glowUp = true;
  if (glowPower > 3) glowUp = false;
  glowPower += glowUp ? speed : -speed;
  glowColor = engine::Lerp(glowColor, glowUp ? *glowStartColor : *glowFinalColor, speed);
}

// ---------------------------------------------------------------- choosing an event

bool MainMenu::IsSoloChallenge() {
  auto* event = MapEvent::Chosen();
  return event && event->solo;
}

void MainMenu::Choose(const MapEvent* event) { EventChoice::chosen = event ? event->isChosen : nullptr; }

void MainMenu::Enter(const std::string& name) {
  auto& event = MapEvent::Named(name);
  if (event.hasStakes && !TutorialMainMenuPanel::Accept(TutorialMainMenuPanel::kRace)) return;
  animatePanel = true;
  if (event.isMultiplayer && !GMS::internetConnection && CheckForInternetScript::inst)
    CheckForInternetScript::inst->CheckForInternetAndWeekEndOnly();
  if (event.IsOffline()) {
    if (event.clicksFirst) GameSounds::MenuButton();
    if (!event.isQuiet) GameSounds::CancelSound();
    return InstantiatePanel::InstantiateConnectionPanel();
  }
  if (event.isMultiplayer && GMS::NeedsToUpdate()) {
    UpdatePanel::showObligatedText = true;
    return InstantiatePanel::InstantiateUpdatePanel();
  }
  if (event.isMultiplayer && !event.IsOpen())
    return InstantiatePanel::InstantiateNoMultiplayerAvailablePanel();
  if (event.isQuiet && event.IsDone()) return;
  GameSounds::MenuButton();
  auto isItsOwn = [&](auto& panel) { return &EventOf(panel) == &event; };
  if (!event.CanEnter(GMS::currentStage)) return;
  if (std::ranges::none_of(eventPanels, isItsOwn)) return engine::Log::Error("no panel is for " + name);
  Choose(&event);

  if (menuMV) ScenarioVersus::BossIntro();
  if (event.isMultiplayer) {
    GMS::lanMode = GMS::lastLanModeForMultiplayer;
    GMS::tierDomain = GMS::lastTierFilterForMultiplayer;
    GMS::quarterMile = GMS::lastQuarterMileSelectedForMultiplayer;
  }
  if (event.hasStakes) return;  // The stake chooses the opponent.
  auto& cars = *InstantiateCars::inst;
  GMS::IsCarLent() ? cars.RandomCar() : cars.ReInstantiateLastCar();
  if (!event.isMultiplayer) cars.SelectComputerAndDifficulty();
  if (event.loadsAd && MV2Ads::IsAnInterstitialAdAwaited()) MV2Ads::LoadInterstitialAds();
}

void MainMenu::GoNewChallenger() {
  Choose(&MapEvent::Named("NewChallenger"));
  InstantiateCars::inst->SelectComputerAndDifficulty();
}

void MainMenu::MainMenuBack() {
  if (GMS::loading) return;
  Choose(nullptr);
  GameSounds::MenuButton();
  LoadingPanel::inst->StartLoadingPlayerHome();
}

// ---------------------------------------------------------------- how hard it is

void MainMenu::Rate() {
  auto* event = MapEvent::Chosen();
  int rating = IsSoloChallenge()        ? RateRecord(*event->solo)
               : event && event->rating ? event->rating
                                        : RateCars();
  if (rating == 0 && difficulty == 0 && !difficultyText.empty()) return;
  Difficulty(rating);
  difficultyFinished = rating != 0;
}

// Rates a solo challenge by the gap between the player's record and the target.
int MainMenu::RateRecord(const SoloChallenge& challenge) {
  static const CarUpgrades kNew;
  constexpr int kMedium = 3;
  float own = CarUpgrades::InPlay().*challenge.record, gap = own - challenge.target;
  if (own == kNew.*challenge.record) return kMedium;
  if (challenge.measure == SoloChallenge::kSpeed)
    return gap >= 10 ? 1 : gap >= 5 ? 2 : gap > 0 ? 3 : gap > -5 ? 4 : 5;
  return gap <= -0.5f ? 1 : gap <= -0.2f ? 2 : gap < 0 ? 3 : gap < 0.2f ? 4 : 5;
}

// Rates a race by the time gap between the two cars and by the opponent's skill.
int MainMenu::RateCars() {
  auto& cars = *InstantiateCars::inst;
  if (cars.playerCar && cars.computerCar)
    difPotentialTime = (GMS::potentialTime - GMS::computerPotentialTime) / GMS::gameDifficultySetting;
  if (!GMS::potentialChecked || !GMS::computerPotentialChecked) return 0;
  float gap = std::abs(difPotentialTime);
  int power = gap >= 0.85f ? 3 : gap >= 0.5f ? 2 : gap > 0.35f ? 1 : 0;
  if (GMS::difficulty >= 1 && GMS::difficulty <= 3) remapDifficulty = GMS::difficulty - 2;
  int total = (difPotentialTime < 0 ? -power : power) + remapDifficulty;
  return total < 0 ? 1 : total == 0 ? 3 : 5;
}

void MainMenu::Difficulty(int rating) {
  static constexpr const char* kNames[] = {"Calculating", "VeryEasy", "Easy", "Medium", "Hard", "VeryHard"};
  difficulty = rating;
  difficultyColor = ColorsAndSprites::difficultyColors[rating];
  difficultyImageFillAmount = float(rating) / 5;
  difficultyText = Tr(kNames[rating]);
  AccessBracketHp();
  difficultyChanged.Raise();
}

void MainMenu::AccessBracketHp() {
  float potential = engine::RoundHalfEven(GMS::potential);
  GMS::carHpBracketConfirmed =
      GMS::potentialChecked && potential >= GMS::hpBracketMin && potential <= GMS::hpBracketMax;
}

// ---------------------------------------------------------------- tiers that open

// Opens the tiers reached since the last visit. The camera flies to the highest one and reveals it.
void MainMenu::OpenZones() {
  for (int tier = 2; tier <= 7; ++tier) {
    auto zone = Zone::OfTier(tier);
    if (!zone || !zone->IsOffered() || !zone->IsReached()) continue;
    if (std::exchange(GMS::showedFirstTimeZone[tier], true)) continue;
    if (zoneToMakeEffect) Zone::OfTier(zoneToMakeEffect)->SetOpen(true);
    zoneToMakeEffect = tier;
    zone->SetOpen(false);
    zone->Focus();
    animatePanel = true;
    Saving::SaveProgress();
  }
}

engine::Sequence MainMenu::ShowEffects(int tier) {
  auto zone = Zone::OfTier(tier);
  InstantiateParticles::inst->InstantiateZoneUnlockParticles(zone->object(),
                                                             ColorsAndSprites::stageColors[tier]);
  co_await GMS::secondDelay;
  zone->SetOpen(true);
}

void MainMenu::JustPurchasedZone(int tier) {
  Choose(nullptr);
  for (auto& zone : engine::World::FindAll<Zone>(true)) zone->object().SetActive(zone->IsOffered());
  GMS::showedFirstTimeZone[tier] = false;
  OpenZones();
  MV2AchievementsAndLeaderboards::RevealBossLeader();
}
}  // namespace game
