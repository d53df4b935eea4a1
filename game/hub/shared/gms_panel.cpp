#include "game/hub/shared/gms_panel.h"

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "engine/ui/costs.h"
#include "engine/ui/widgets.h"
#include "game/car/car_set_up.h"
#include "game/career/main_menu.h"
#include "game/career/rewards.h"
#include "game/garage/car_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/car_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/logger.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/presentation/panel_effects.h"
#include "game/race/results/results_screen.h"
#include "game/records/car_upgrades.h"
#include "game/services/camera_check.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/in_app.h"
#include "game/store/mechanic_tune_panel.h"
#include "game/store/mv2_ads.h"
#include "game/store/mv2_in_app.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorials.h"
#include "platform/game_services.h"

namespace game {
BEHAVIOUR(GMSPanel, OpenRefill, OpenInApp, OpenStandings, OpenUpdate, OpenMechanicTune, OpenVideoShare,
          PlaySound, NameInputEnded)
BEHAVIOUR(TopPanel, CameraButton)
BEHAVIOUR(ScrollRectCurrencyPanel, TouchedScrollRect)

using engine::Clock;

namespace {
// Plays the entry sound, or the cancel sound for a refusal. Returns its argument.
bool Opens(bool isAllowed) {
  isAllowed ? GameSounds::EntrySound() : GameSounds::CancelSound();
  return isAllowed;
}

// Something else asks for the player's attention.
bool IsUpdateNoticeHeldBack() {
  return GMS::openHelperScenario || GMS::openNotifications || GMS::openWeekEndOffer ||
         GMS::openLimitedOffer || GMS::openMegaSaleOffer || GMS::openWatchAd || GMS::race || GMS::drive;
}

// The texts of a row share the largest font size at which the row fits into its parent.
void Fit(std::initializer_list<engine::Text*> texts, float largest) {
  auto& row = *(*texts.begin())->object().Parent();
  auto& layout = *row.Get<engine::LayoutGroup>();
  constexpr float kSmallest = 14, kGapPerSize = 0.6f;
  for (float size = largest; size >= kSmallest; --size) {
    layout.spacing = std::floor(size * kGapPerSize);
    for (auto* text : texts) text->fontSize = size;
    layout.Rebuild();
    if (row.rectangle->Size().x <= row.Parent()->rectangle->Size().x) return;
  }
}

void Pulse(engine::Object& block) {
  if (auto pulse = block.Get<OverScaleUIEffect>()) pulse->SetEnabled(true);
  InstantiateParticles::inst->InstantiateRefreshGMS(block);
}
}  // namespace

void GMSPanel::Created() { inst = this; }
void GMSPanel::Destroyed() { inst = nullptr; }

void GMSPanel::Started() {
  bool showsVersion = GMS::playerHome || GMS::race || GMS::drive;
  versionPanel->SetActive(showsVersion);
  backButton->SetActive(!showsVersion);
  versionNumberText->text = std::string("v") + GMS::version;
  refill->object().SetActive(false);
  if (!MV2InApp::HasShop()) {  // Then it is only a figure like its neighbours.
    mechanicTuneButton->interactable = false;
    mechanicTuneButton->offStrength = 1;
    mechanicTuneButton->object().Get<engine::Image>()->enabled = false;
  }
  object().rectangle->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
}

// Waits for the end of the frame, when the others have found out what it shows.
engine::Sequence GMSPanel::RefreshAll() {
  co_await GMS::frameDelay;
  RefreshName();
  RefreshInAppNotification();
  RefreshMaintenance();
  RefreshPotential();
  RefreshGlobalRanking();
  RefreshCurrency();
  RefreshCarSelected();
  RefreshPlayer();
  RefreshUpdateNotification();
}

// ---------------------------------------------------------------- each frame

bool PlayerHomePanel::MakesWay() {
  return (GMS::garage || GMS::createCar || GMS::bodyShop) &&
         (CarScreen::IsCheckingOut() || GMS::openRefill || GMS::openDontHaveEnough);
}

bool GMSPanel::IsWanted() const {
  if (GMS::cameraCheck) return false;
  if (GMS::race || GMS::drive) return GMS::canCheckForResult && ResultsScreen::skip;
  if (GMS::openHelperScenario || (GMS::playerHome && !PlayerHome::inst->isAnimationFinish)) return false;
  if (PlayerHomePanel::MakesWay()) return false;
  if (GMS::mainMenu) return !MainMenu::IsAnEventChosen();
  return !GMS::openStandings && !GMS::openInApp;
}

void GMSPanel::Frame() {
  // A relay in the local network is all that the lobby needs.
  GMS::SetActiveSafe(*wirelessErrorIcon,
                     GMS::lobby ? !MyLobbyManager::HasNetwork() : !GMS::internetConnection);
  // Friends find each other's private room by their names, so these stay as they are until it closes.
  playerNameInputField->interactable =
      !GMS::lanMode || !(Network::IsRunning() || MyLobbyManager::isTryingToConnect);
  if (std::exchange(refreshDueToAdLoaded, false)) RefreshInAppNotification();
  if (!BlackScreen::isFinish) return;
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition, IsWanted(), true,
                      GMS::upDownPanelSpeed);
  if (GMS::playerHome)
    for (auto* block : {versionPanel.Get(), carPanel.Get()})
      GMS::SetActiveSafe(*block, !CarPanel::showTabMenu);
  Rise();
  BackKey();
}

// The back key taps the back button. It needn't wait for the bar to slide in or for a dim to fade, but the
// page must have been seen.
void GMSPanel::BackKey() {
  if (!backButton->activeSelf() || !engine::Input::KeyDown("Escape")) return;
  if (!IsWanted() || Popup::TakesKeys() || GMS::loading) return;
  if (GMS::aTutorialIsOn && !engine::Interface::WhyUntouchable(*backButton).empty()) return;
  auto place = engine::Interface::MiddleOf(*backButton);
  place.y += object().rectangle->anchoredPosition.y;
  auto cover = engine::Interface::At(place);
  auto dim = cover ? cover->Get<BlackScreen>() : nullptr;
  if (cover && !(dim && dim->startFadeOut) && !cover->GetInParents<GMSPanel>()) return;
  auto& button = *backButton->Get<engine::Button>();
  if (button.shownFor < engine::kGlance || !engine::Interface::Answers(place)) return;
  engine::Input::TakeKey("Escape");
  button.clicked.Raise();
}

void GMSPanel::Rise() {
  if (!refill->object().activeSelf()) return;
  constexpr float kSpeed = 180;  // canvas units a second
  refill->alpha -= Clock::deltaTime;
  refill->object().rectangle->anchoredPosition.y += kSpeed * Clock::deltaTime;
  if (refill->alpha <= 0) refill->object().SetActive(false);
}

// ---------------------------------------------------------------- what it shows

void GMSPanel::RefreshCurrency() {
  struct Amount {
    Text& text;
    int reward;
    const char* sprite;
    int amount;
  };
  for (auto& [text, reward, sprite, amount] : {Amount{*playerMoney, 0, "money", GMS::money},
                                               {*playerToken, 1, "tokens", GMS::token},
                                               {*bronzeValueText, 5, "bronze", GMS::bronzeMedal},
                                               {*silverValueText, 6, "silver", GMS::silverMedal},
                                               {*goldValueText, 7, "gold", GMS::goldMedal}})
    text.text = GMS::ColorToHexForRichText(ColorsAndSprites::rewardFontColor[reward]) + "<sprite=" + sprite +
                ">" + (Reward{reward}.IsMedal() ? std::to_string(amount) : GMS::CurrencyFormat(amount));
  Fit({playerMoney.Get(), playerToken.Get()}, 32);
  Fit({bronzeValueText.Get(), silverValueText.Get(), goldValueText.Get()}, 20);
}

// Oil and nitro are unlimited, so their gauges stay full. The event panels listen for the change.
void GMSPanel::RefreshMaintenance() {
  GMS::oilLife = std::clamp(GMS::oilLife, 0.f, GMS::oilLifeCapacity);
  GMS::maintenanceChanged.Raise();
}

// The bar is about the player's own car. No race rates it, and the one on show may be lent or for sale.
void GMSPanel::RefreshPotential() {
  bool isKept = GMS::race || GMS::IsCarLent() || CarUpgrades::InPlay().car != std::max(GMS::carSelected, 0);
  if (isKept) CarPanel::RateInstalledKits();
  if (isKept && !CarPanel::lastPotentialChecked) return;
  float potential = isKept ? CarPanel::lastPotential : CarPanel::InstalledPotential();
  potentialValueText->text =
      isKept || GMS::potentialChecked
          ? "<sprite=potential>" + std::to_string(int(engine::RoundHalfEven(potential)))
          : "--";
}

void GMSPanel::RefreshGlobalRanking() {
  playerProfileName->text = GMS::playerLoginSucceeded ? GMS::playerProfileName : "--";
  mvValueText->text = GMS::ColorToHexForRichText(ColorsAndSprites::mvPointColor) + "<sprite=points>" +
                      std::to_string(GMS::mvPoints);
  int rank = GMS::globalRanking;
  globalRankingText->text = rank < 1       ? "<sprite=world>--"
                            : rank > 99999 ? "<sprite=world> 99999+"
                                           : "<sprite=world>" + std::to_string(rank);
  mvPointBonusPanel->SetActive(GMS::mvPointsBonusActivated);
}

void GMSPanel::RefreshCarSelected() {
  auto& own = CarUpgrades::Of(std::max(GMS::carSelected, 0));
  carName->text = CarSetUp::CarName(own.car);
  carTierImage->color = ColorsAndSprites::stageColors[own.carTier];
  carBckgImage->color = carTierImage->color.Alpha(carBckgImage->color.a);
  RefreshCarTierTextTranslation();
}

void GMSPanel::RefreshCarTierTextTranslation() {
  if (GMS::carSelected < 1)
    carTierText->SetKey("ProjectCarDiminutifText");
  else
    carTierText->text = "T" + std::to_string(CarUpgrades::Of(GMS::carSelected).carTier);
}

void GMSPanel::RefreshName() {
  if (!playerNameInputField->isFocused) playerNameInputField->text = GMS::playerName;
}

void GMSPanel::RefreshPlayer() {
  playerLevel->text = std::to_string(GMS::level);
  experienceFillImage->fillAmount =
      engine::Clamp01((GMS::xp - GMS::xpForLastLvl) / (GMS::xpForNextLvl - GMS::xpForLastLvl));
}

void GMSPanel::RefreshInAppNotification() {
  bool hasOffers = GMS::dailyOfferAvailable, hasAd = MV2Ads::IsARewardedVideoAdReady();
  const std::pair<std::string, bool> items[] = {
      {"DailyOffer", hasOffers && InApp::dailyOfferMoneyActive && !GMS::dailyOfferAlreadyCheckedInApp},
      {"DailyTokenOffer",
       hasOffers && InApp::dailyOfferTokenActive && !GMS::dailyOfferTokenAlreadyCheckedInApp},
      {"DailyMedalOffer", hasOffers && !GMS::dailyOfferMedalAlreadyCheckedInApp},
      {"FreeRedeemMedal", GMS::freeRedeemMedal && !GMS::freeRedeemMedalAlreadyCheckedInApp},
      {"FreeDailyReward", hasAd && GMS::freeDailyRewardAvailable && !GMS::freeDailyRewardAlreadyCheckedInApp},
      {"WatchAd", hasAd && GMS::watchAdAvailable && !GMS::watchAdAlreadyCheckedInApp}};
  int count = 0;
  for (auto& [name, isNew] : items) {
    if (isNew) Logger::Log("GMSPanel " + name + " notification");
    count += isNew;
  }
  inAppNotificationValue->text = std::to_string(count);
}

void GMSPanel::RefreshUpdateNotification() {
  upgradeNotificationPanel->SetActive(!IsUpdateNoticeHeldBack() && GMS::alreadyAskedForUpdate &&
                                      !alreadyCheckedUpgradeNotification);
}

void GMSPanel::RefreshCurrencyEffect() { Pulse(*currencyPanel); }
void GMSPanel::RefreshRankingEffect() { Pulse(*rankingPanel); }

void GMSPanel::RefreshMaintenanceEffect() {
  if (GMS::loading) return;
  refill->object().SetActive(true);
  refill->alpha = 1;
  refill->object().rectangle->anchoredPosition = {0, 0};
  Pulse(*maintenancePanel);
}

// ---------------------------------------------------------------- what it opens

void GMSPanel::OpenRefill() {
  if (Opens(GMS::CanRefillOrOpenInAppOrWatchAd())) InstantiatePanel::refillPanel.Show();
}

void GMSPanel::OpenInApp() {
  if (!Opens(GMS::CanRefillOrOpenInAppOrWatchAd())) return;
  if (auto guide = TutorialHomePanel::inst; guide && GMS::playerHome && !guide->redeemDone) {
    guide->redeemTab = true;
    TutorialHomePanel::Done(TutorialHomePanel::kRedeem);
  }
  InApp::Open(InApp::kFirstPage);
}

void GMSPanel::OpenStandings() {
  if (!Opens(GMS::CanRefillOrOpenInAppOrWatchAd())) return;
  if (GMS::internetConnection)
    MV2AchievementsAndLeaderboards::ShowWorldRanking();
  else
    InstantiatePanel::connectionPanel.Show();
}

void GMSPanel::OpenUpdate() {
  if (!Opens(!IsUpdateNoticeHeldBack()) || !GMS::alreadyAskedForUpdate) return;
  alreadyCheckedUpgradeNotification = true;
  InstantiatePanel::updatePanel.Show();
  RefreshUpdateNotification();
}

void GMSPanel::OpenMechanicTune() {
  if (Opens(GMS::CanRefillOrOpenInAppOrWatchAd())) MechanicTunePanel::inst->Open();
}

void GMSPanel::OpenVideoShare() { GameSounds::MenuButton(); }
void GMSPanel::PlaySound() { GameSounds::EntrySound(); }

void GMSPanel::NameInputEnded() {
  std::string& name = playerNameInputField->text;
  std::ranges::replace(name, GMS::splitString[0], '-');
  GMS::playerName = name;
  Tutorials::Found(GMS::licensePlateRename);
  TutorialHomePanel::Done(TutorialHomePanel::kName);
  MV2AchievementsAndLeaderboards::AchievementsLicensePlate();
}

void GMSPanel::DeactivateInputField() { playerNameInputField->Deactivate(); }

// ---------------------------------------------------------------- its companions

void TopPanel::Created() { object().rectangle->anchoredPosition = engine::Vec2(GMS::topPanelPosition); }

void TopPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition,
                      GMS::cameraCheck && !InstantiatePanel::IsAPanelActive(), true, GMS::upDownPanelSpeed);
}

void TopPanel::CameraButton() {
  GameSounds::MenuButton();
  CameraCheck::CameraButton();
  TutorialHomePanel::Done(TutorialHomePanel::kFullScreen);
}

void ScrollRectCurrencyPanel::TouchedScrollRect() {
  Tutorials::Found(PlayerHome::currencyFirstTime);
  TutorialHomePanel::Done(TutorialHomePanel::kCurrency);
}

void ScrollRectCurrencyPanel::Frame() {
  constexpr float kStaysAway = 5, kSpeed = 900;  // seconds; canvas units a second
  auto& strip = *object().Get<engine::ScrollView>();
  float way = strip.normalizedPosition().x;
  if (strip.isPressed || way <= 0) {
    secondsAway = kStaysAway;
    return;
  }
  secondsAway -= Clock::unscaledDeltaTime;
  if (std::abs(strip.velocity.x) > kSpeed / 4) return;  // It still follows a quick finger.
  bool goesOn = way > 0.5f && secondsAway > 0;
  strip.ScrollBy({(goesOn ? -kSpeed : kSpeed) * Clock::unscaledDeltaTime, 0});
}

}  // namespace game
