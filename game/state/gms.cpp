#include "game/state/gms.h"

#include <algorithm>
#include <optional>
#include <tuple>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/career/main_menu.h"
#include "game/career/requirement_script.h"
#include "game/career/reward_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/race/race.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/check_for_internet_script.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/services/mv2_push_notifications.h"
#include "game/state/languages.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/store/mv2_ads.h"
#include "game/store/mv2_in_app.h"
#include "game/store/offer_panel.h"
#include "game/tutorial/tutorials.h"
#include "platform/device.h"
#include "platform/game_services.h"

namespace game {
using engine::Clock, engine::Log, engine::Preferences, engine::Scenes;
BEHAVIOUR(GMS)

namespace {
std::string FlagText(bool flag) { return flag ? "True" : "False"; }

// On battery, what stands still is drawn less often.
engine::Sequence WatchPower() {
  constexpr float kInterval = 10;  // seconds
  for (bool wasOnBattery = false;; co_await engine::Seconds(kInterval)) {
    bool isOnBattery = platform::Device::Get().IsOnBattery();
    if (std::exchange(wasOnBattery, isOnBattery) == isOnBattery) continue;
    GMS::inst->enableFrameRate = isOnBattery;
    if (!isOnBattery) GMS::ApplyVSync(1);
  }
}
}  // namespace

// The stored state is loaded here, before any other behaviour can read or change it.
void GMS::Created() {
  inst = this;
  object().Persist();
  Log::enabled = !disableDebug;
  Log::Info("isInDevelopment = " + FlagText(isInDevelopment));
  Run(WatchPower());
  engine::Text::translate = [](const std::string& key) { return Tr(key); };

  FreeItemsForFirstTimeAppLaunch();
  versionNumber = std::stof(version);
  Log::Info("Parsed version = " + ShortText(versionNumber, 2));
  myDeviceName = ConvertToAlphanumeric(platform::Device::Get().Model());
  platform::GameServices::Get().signedIn = UserLoggedInSuccessfully;
  platform::GameServices::Get().signInFailed = UserLoginFailed;
  if (float dpi = platform::Device::Get().Dpi(); dpi > 0) startScreenDpi = dpi;
  eventDragRatio = int(startScreenDpi * 7.f / 160.f);
  SetPlayerGroup();
  MaxItems();
  CarPrices();
  // On the desktop the game starts in a window until the player asks for the whole screen.
  if (engine::Renderer::CurrentMode() == engine::Renderer::kWindow) useFullScreen = false;
  LoadGMS();
  ApplyFullScreen();
  LoadLogOutTime();

  static bool isHooked = false;
  if (!isHooked) Scenes::OnLoaded(OnSceneLoaded, -100);
  isHooked = true;
  object().Add<MyTimeManager>();
}

void GMS::FreeItemsForFirstTimeAppLaunch() {
  carBought[0] = carBought[1] = true;
  for (auto* items :
       {&colorBought, &completeLogoBought, &hoodLogoBought, &sideLogoBought, &wheelsBought, &spoilerBought})
    std::fill_n(items->begin(), 6, true);
}

void GMS::SetPlayerGroup() {
  Log::Info("Set player group");
  LoadBetaTester();
  if (playerNumber < 0) playerNumber = engine::Random::Range(0, 4);
  playerGroup = "ABCD"[playerNumber];
  SaveBetaTester();
  Log::Info(std::string("Player group = ") + playerGroup);
}

std::string GMS::ConvertToAlphanumeric(const std::string& text) {
  std::string kept;
  for (char c : text)
    if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-') kept += c;
  return kept;
}

// ---------------------------------------------------------------- a scene has loaded

void GMS::LoadedLevel(const std::string& name) {
  sceneName = name;
  logoScene = name == "LogoScene";
  startGameScene = name == "StartGame";
  playerHome = name == "PlayerHome";
  mainMenu = name == "MainMenu";
  drive = name == "TestDrive" || name == "RaceSolo";
  race = name.starts_with("Race") && !drive;
  garage = name == "GarageStage1";
  createCar = name == "CreateCar";
  bodyShop = name == "BodyShop";
  lobby = name == "MultiPlayerLobby";
}

void GMS::OnSceneLoaded(const std::string& name) {
  if (sceneName == "LogoScene" && name != "StartGame") Tutorials::Know();
  bool isFirstScreen = logoScene || startGameScene, isSameAgain = sceneName == name;
  LoadedLevel(name);
  if (playerHome) MainMenu::Choose(nullptr);

  CreateCar::ChooseBuild();
  pauseStartTime = pauseTime = 0;
  hasQuitRace = false;
  maxCarStage = 7;
  mvPointsGainBonus = mvPointsBonusActivated ? mvPointsGainMaxBonus : 1;
  Log::Info("rank down watch ad done = " + FlagText(mvWatchAdDone));
  CheckWatchAdForRacesActivation();
  timeWithNoTouch = 0;
  if (auto checker = CheckForInternetScript::inst) {
    if (logoScene) checker->CheckForInternet();
    if (startGameScene) checker->CheckRemoteSettings();
  }
  loading = canCheckForResult = aPanelIsInTransition = aScrollRectIsInTransition = touchZone = false;
  MyDynamicResolutionScript::RefreshScaleBuffer();
  auto camera = [](const char* name) {
    auto found = engine::Object::FindByName(name);
    return found ? found->Get<engine::Camera>() : nullptr;
  };
  myMainCamera = camera("Main Camera");
  if (!logoScene && !startGameScene) {
    myUICamera = camera("Gui Camera");
    RefreshRankNameTraduction();
    RefreshConversion();
  }

  oilLife = oilLifeCapacity;
  FullNitro();
  CheckMaxCurrency();

  pause = newPersonalBest = newCarBest = carHpBracketConfirmed = cameraCheck = isTakingScreenshot = false;
  mechanicTuneAcceleration = tireGripBonus = 1;
  shiftTimeBonus = 0;
  distance = quarterMile ? kQuarterMile : kHalfMile;
  Clock::timeScale = myZoomTimeScale = 1;

  if (playerHome || mainMenu) TriggerOffers();
  if (lobby) {
    openMVWatchAd = mvWatchAdDone && MV2Ads::IsARewardedVideoAdReady();
    Log::Info("openMVWatchAd = " + FlagText(openMVWatchAd));
  }
  if (isInDevelopment && !inst->useAdaptiveQualityInDevelopment)
    SetQuality(tempQualityLevel = maxQualityLevel);
  else if (auto quality = MyAdaptiveQualityScript::inst; quality && race)
    quality->StartAverage();
  BetMediumValue();
  xpGain = engine::RoundHalfEven(defaultXpGain * gameDifficultySetting);

  if (logoScene || startGameScene) return;
  if (isSameAgain && (playerHome || mainMenu)) SkipEntrance();
  SettlePrizes(isFirstScreen);
  SaveProgress();
}

// A screen that was made anew for another saved game is there at once.
void GMS::SkipEntrance() {
  if (auto black = BlackScreen::inst) black->SetAlpha(0);
  if (auto hub = CameraTarget::inst) hub->EndIntro();
}

// A prize whose popup was left behind is paid without it, but a level waits for its popup on the map.
void GMS::SettlePrizes(bool isFirstScreen) {
  RewardPanel::Pay(RewardPanel::kClaim);
  RewardPanel::Pay(RewardPanel::kEvent);
  if (openLevelUp) {
    if (mainMenu) InstantiatePanel::InstantiateLevelUpPanel();
  } else if ((mainMenu || isFirstScreen) && xp >= xpForNextLvl) {
    LevelUp();
  }
}

void GMS::TriggerOffers() {
  if (!hasTriedToCheckToday || !internetConnection || !MV2InApp::IsInitialized() ||
      totalTimePlayed <= timePlayedToShowAnyOffers)
    return;
  if (today == "Tuesday" || today == "Thursday") {
    Log::Info("today is " + today + ", limitedOfferOnCooldown = " + FlagText(limitedOfferOnCooldown) +
              ", starterPackAvailable = " + FlagText(starterPackAvailable));
    limitedOfferDay = today == "Tuesday" ? 1 : 2;
    if (!limitedOfferAlreadyShown && !limitedOfferOnCooldown && MyTimeManager::hasTimeAvailable) {
      openLimitedOffer = true;
      Log::Info("OpenLimited offer = true");
      if (!limitedOfferStartedInBackground) {
        limitedOfferStartedInBackground = true;
        LimitedOfferPanel::StartFunction();
      }
    }
  }
  openStarterPack = starterPackAvailable && !starterPackAlreadyShown && !starterPackAlreadyBought;
}

// ---------------------------------------------------------------- each frame

void GMS::RefreshTexts() {
  RefreshConversion();
  RefreshRankNameTraduction();
  RequirementScript::ConstructAllRequirements();
  engine::World::Refresh();
}

// Whoever changes one of these needn't tell anybody.
void GMS::WatchTexts() {
  auto now = std::tuple(language, kph, gameDifficultySetting, manualTransmission, playerName, carSelected,
                        CarToDisplay(), money, token, bronzeMedal, silverMedal, goldMedal, freeRedeemMedal,
                        mvPointsBonusActivated, day);
  static std::optional<decltype(now)> shown;
  if (std::exchange(shown, now) != now) RefreshTexts();
}

void GMS::Frame() {
  WatchTexts();
  SaveChoices();
  WriteObjectifsFile();
  TellStorageTrouble();
  deltaTime += (Clock::unscaledDeltaTime - deltaTime) * 0.1f;
  fps = deltaTime > 0 ? 1.f / deltaTime : 0;
  ChooseFrameRate();
  if (enableFrameRate) CheckVSync();
  if (!pause) updateTime = Clock::deltaTime * myZoomTimeScale;

  if (engine::Input::KeyDown("F11")) {  // The settings' switch follows.
    useFullScreen = !useFullScreen;
    ApplyFullScreen();
  }

  bool isDriving = race || drive;  // While driving, the space key fires the nitro.
  if (isInDevelopment && !isDriving && engine::Input::KeyUp("Space") && !IsTyping())
    SetLanguage(language >= kLastLanguage ? 0 : language + 1);

  currentTimePlayed = float(Clock::time) - lastCurrentTimePlayed;
  totalTimePlayed = lastTotalPlayedTime + currentTimePlayed;
  // If the game crashes, the player has left no earlier than this. Races are spared the write to the disk.
  constexpr float kLogOutSaveInterval = 30;
  if (currentTimePlayed >= kLogOutSaveInterval && !isDriving) SaveLogOutTime();

  dailyOfferAvailable = IsDailyOfferAvailable();
  float remaining = MyTimeManager::limitedOffer.timeRemaining;
  openLimitedOfferAgain = limitedOfferAlreadyShown && limitedOfferAvailable && !limitedOfferAlreadyBought &&
                          !limitedOfferAgainAlreadyChecked && remaining < float(limitedOfferAgainTimeLimit) &&
                          remaining > 180;
  if (openLimitedOfferAgain && !limitedOfferAgainStartedInBackground) {
    limitedOfferAgainStartedInBackground = true;
    LimitedOfferPanel::StartFunction();
  }
}

// Each storage problem is reported once, and never while driving. A second copy of the game ends after saying
// so.
void GMS::TellStorageTrouble() {
  if (Preferences::IsInUse() && isInUseTold && !openInformation) {
    engine::World::quitRequested = true;
    return;
  }
  if (openInformation || loading || startGameScene || race || drive) return;
  const struct {
    bool happened;
    bool& isTold;
    const char* text;
  } troubles[] = {{Preferences::IsInUse(), isInUseTold, "DataInUseText"},
                  {Preferences::WasDamaged() || wereObjectifsDamaged, isDamageTold, "DataDamagedText"},
                  {Preferences::CannotWrite(), isUnwritableTold, "DataNotWrittenText"}};
  for (auto& trouble : troubles)
    if (trouble.happened && !trouble.isTold && engine::Object::FindByName(Popup::kParent)) {
      trouble.isTold = true;
      return InstantiatePanel::InstantiateInformationPanel(Tr(trouble.text), 1);
    }
}

bool GMS::IsTyping() {
  auto fields = engine::World::FindAll<engine::InputField>();
  return std::any_of(fields.begin(), fields.end(), [](auto& field) { return field->isFocused; });
}

// Full rate while a car moves, half of it while a menu does, a quarter once nothing has happened for a while.
void GMS::ChooseFrameRate() {
  auto orbit = CameraRotate::inst;
  auto hub = PlayerHome::inst;
  if (engine::Input::AnyKey()) timeWithNoTouch = 0;  // The pedal may be a key, and somebody may type.
  if (loading) {
    frameRate = maxTargetFrameRate;
  } else if (race) {
    if (!CameraRace::isAnimationFinish)
      frameRate = cutSceneFrameRate;
    else if (Race::start && !Race::finish)
      frameRate = maxTargetFrameRate;
    else if (orbit && orbit->IsEnabled())
      NothingHappeningFrameRate();
    else if (orbit) {
      timeWithNoTouch += Clock::deltaTime;
      frameRate = timeWithNoTouch > timeWithNoTouchThreshold ? minTargetFrameRate : normalTargetFrameRate;
    }
  } else if (drive) {
    auto car = CarControleScript::carScript;
    if (!CameraRace::isAnimationFinish || (car && car->carSpeed <= 0))
      NothingHappeningFrameRate();
    else if (car)
      frameRate = maxTargetFrameRate;
  } else if (lobby) {
    frameRate = cutSceneFrameRate;
  } else if (playerHome) {
    if (!orbit || !hub) return;
    if (hub->isAnimationFinish)
      NothingHappeningFrameRate();
    else
      frameRate = cutSceneFrameRate;
  } else if (mainMenu || garage || bodyShop || createCar) {
    if (orbit) NothingHappeningFrameRate();
  } else {
    frameRate = normalTargetFrameRate;
  }
}

void GMS::NothingHappeningFrameRate() {
  timeWithNoTouch += Clock::deltaTime;
  auto orbit = CameraRotate::inst;
  bool isStill = (!orbit || orbit->hasReachedPosition) && engine::Input::Touches().empty() &&
                 !engine::Input::AnyKey() && !aPanelIsInTransition && !aScrollRectIsInTransition &&
                 !openRedeemMedal;
  if (!isStill) {
    frameRate = normalTargetFrameRate;
    timeWithNoTouch = 0;
  } else if (timeWithNoTouch > timeWithNoTouchThreshold) {
    frameRate = minTargetFrameRate;
  }
}

// ---------------------------------------------------------------- leaving and coming back

void GMS::Leave() {
  if (auto field = engine::InputField::focused) field->Deactivate();  // What was typed counts.
  if (auto reminders = MV2PushNotifications::inst) {
    reminders->Schedule10DaysRetentionNotification();
    reminders->Schedule6DaysRetentionNotification();
    reminders->Schedule3DaysRetentionNotification();
    reminders->ScheduleStarterKitNotification();
    reminders->ScheduleFlashSaleNotification();
  }
  SaveGMS();
  SaveLogOutTime();
  WriteObjectifsFile();
  Preferences::Commit();  // No frame follows that would do it.
}

void GMS::Paused(bool paused) {
  Log::Info("Application paused = " + FlagText(paused));
  if (logoScene || startGameScene) return;
  if (paused) {
    Leave();
    return;
  }
  if (auto reminders = MV2PushNotifications::inst) {
    reminders->GetPendingLocalNotifications();
    reminders->ClearAllDeliveredNotifications();
  }
  LoadLogOutTime();
  if (!race && !drive) applicationWentOutAndPaused = true;
  if (!checkingForInternetWhenApplicationResume) Run(ResumeCheck());
}

void GMS::Focused(bool focused) {
  if (logoScene || startGameScene) return;
  if (focused && !checkingForInternetWhenApplicationResume) Run(ResumeCheck());
  Log::Info(focused ? "Application regained focus" : "Application went out of focus");
}

void GMS::Quitting() {
  Log::Info("Application quit called");
  if (!logoScene && !startGameScene) Leave();
}

engine::Sequence GMS::ResumeCheck() {
  checkingForInternetWhenApplicationResume = true;
  co_await secondDelay;
  co_await twoSecondDelay;
  if (auto checker = CheckForInternetScript::inst; checker && !internetConnection)
    checker->CheckForInternetAndWeekEndOnly();
  if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
  checkingForInternetWhenApplicationResume = false;
}

// ---------------------------------------------------------------- signing in

void GMS::UserLoginFailed() {
  playerAlreadyTriedLogin = errorLoginIn = true;
  playerLoginSucceeded = playerLoginFailedAlreadyShowed = false;
}

void GMS::UserLoggedInSuccessfully(const std::string& name) {
  playerProfileName = name;
  playerAlreadyTriedLogin = playerLoginSucceeded = true;
  CheckUserGlobalRanking();
  Log::Info("player Profile name = " + name);
  if (race || drive) return;
  if (auto saved = MV2SavedGame::inst) saved->CheckForSavedGames();  // Then the scores are reported.
  MV2AchievementsAndLeaderboards::CheckForAchievements();
}

void GMS::CheckUserGlobalRanking() {
  if (platform::GameServices::Get().IsReady() && float(Clock::time) - lastTimeCheckedForRanking > 30) {
    lastTimeCheckedForRanking = float(Clock::time);
    MV2AchievementsAndLeaderboards::AskForWorldRanking();
  }
  Log::Info("Checked achievements and ranking done");
}

void GMS::OnLocalUserScoreLoaded(const std::string& board, int rank) {
  if (rank <= 0) return Log::Info("You don't have any score reported to leaderboard " + board);
  globalRanking = rank;
  maxGlobalRanking = std::min(maxGlobalRanking, rank);
  if (auto bar = GMSPanel::inst) bar->RefreshGlobalRanking();
  Log::Info("Your score is: " + std::to_string(mvPoints));
}
}  // namespace game
