#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "engine/storage/files.h"
#include "engine/storage/picture.h"
#include "engine/storage/preferences.h"
#include "engine/ui/rectangle.h"
#include "game/builder/create_car.h"
#include "game/car/car_nitro.h"
#include "game/career/notification_panel.h"
#include "game/career/objectif_panel.h"
#include "game/career/special_event_panels.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/race/race_finish.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/state/pref_arrays.h"
#include "game/state/trusted_utc_clock.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/game_services.h"
#include "platform/permissions.h"
#include "tests/support/world.h"

using namespace game;
using engine::Log, engine::Preferences, engine::World;
namespace fs = std::filesystem;

struct Clock : platform::UtcClock {
  double now = 1704413229;  // 5 January 2024, 00:07:09
  double Now() const override { return now; }
};

struct State : WorldTest {
  Clock clock;
  void SetUp() override { platform::UtcClock::Use(&clock); }
  void TearDown() override { World::Quit(); }  // while there still is a clock

  static void StartGame() {
    if (GMS::inst) GMS::inst->object().DestroyNow();
    engine::Object::Create("GMS").Add<GMS>();
  }
  // The cooldown clock looks once a second.
  void Pass(int seconds) {
    GMS::logoScene = false;
    for (; seconds > 0; --seconds) {
      ++clock.now;
      World::Step(1);
    }
  }
  static testing::Matcher<std::vector<std::string>> Says(const std::string& line) {
    return testing::Contains(testing::HasSubstr(line));
  }
};

// ---------------------------------------------------------------- what it says and works out

TEST_F(State, WritesNumbersAndTimes) {
  struct Case {
    std::string written, expected;
  };
  for (auto& [written, expected] : std::vector<Case>{
           {GMS::CurrencyFormat(0), "0"},
           {GMS::CurrencyFormat(999), "999"},
           {GMS::CurrencyFormat(1234567), "1,234,567"},
           {GMS::CurrencyFormat(-1500), "-1,500"},
           {GMS::CurrencyFormat(-150), "-150"},
           {GMS::DecimalText(2.345f, 2), "2.35"},
           {GMS::DecimalText(2.25f, 1), "2.2"},
           {GMS::DecimalText(-0.01f, 1), "0.0"},
           {GMS::SignedText(3.5f, 1.25f, 1), "+2.2"},
           {GMS::SignedText(1, 3, 0), "-2"},
           {GMS::SignedText(2, 2, 2), "0"},
           {GMS::SignedText(110, 10, 2), "+100"},
           {GMS::SignedTextAndClampTwoDecimal(1, 0.5f), "+0.50"},
           {GMS::SignedTextAndClampTwoDecimal(1, 1.001f), "0.00"},
           {GMS::Format(12.3456f), "12.345"},
           {GMS::Format(59.999f), "59.999"},
           {GMS::Format(61.5f), "01.500"},
           {GMS::FormatMinutes(125), "2:05 m"},
           {GMS::FormatMinutes(42), "0:42 s"},
           {GMS::FormatHours(59), "00:00:59 s"},
           {GMS::FormatHours(3725), "01:02:05 h"},
           {GMS::FormatHours(90000), "25:00:00 h"},
           {GMS::FormatDays(90000), "1 day and 1 hour"},
           {GMS::FormatDays(86400 * 3), "3 days"},
           {GMS::FormatDays(86400 * 2 + 7200), "2 days and 2 hours"},
           {GMS::FormatDays(3600), "01:00:00 h"},
           {GMS::RankName(999), Localizatron::Translate("Rank1TitleText")},
           {GMS::RankName(1000), Localizatron::Translate("Rank2TitleText")},
           {GMS::RankName(250000), Localizatron::Translate("Rank11TitleText")},
           {GMS::ColorToHexForRichText({1, 0, 0, 0.2f}), "<color=#FF0000>"},
       })
    EXPECT_EQ(written, expected);
}

TEST_F(State, PricesUpgradesBetsAndLevels) {
  auto kits = [](int tier) {
    std::vector<int> prices;
    for (int stage = 0; stage <= 8; ++stage)
      prices.push_back(
          GMS::StageMultiplicator(stage, GMS::BaseUpgradeCost(tier, GMS::baseCost[CarPart::kEngine])));
    return prices;
  };
  EXPECT_EQ(kits(1), (std::vector{0, 2166, 4332, 6498, 12996, 17328, 23826, 30324, 0}));
  EXPECT_EQ(kits(7), (std::vector{0, 54150, 108300, 162450, 324900, 433200, 595650, 758100, 0}));
  EXPECT_EQ(GMS::BaseUpgradeCost(8, 2400), 1);

  std::vector<int> bets;
  for (GMS::currentStage = 1; GMS::currentStage <= 8; ++GMS::currentStage) {
    GMS::BetMediumValue();
    bets.push_back(GMS::betMedium);
  }
  EXPECT_EQ(bets, (std::vector{1140, 1995, 3800, 6365, 10925, 17100, 24225, 24225}));

  GMS::CarPrices();
  EXPECT_EQ(GMS::carPrice[1], 0);
  EXPECT_EQ(GMS::carPrice[2], 24000);
  EXPECT_EQ(GMS::carPrice[50], 1965500);
  EXPECT_EQ(GMS::carPrice[60], 500000);
  EXPECT_EQ(GMS::carPrice[61], 0);
  EXPECT_ANY_THROW(GMS::Earn(GMS::level, 1, "not a wallet"));
  GMS::money = 1999999990;
  GMS::Earn(GMS::money, 1140, "Prize");
  EXPECT_EQ(GMS::money, 2000000000) << "more would be lost with the saved game";

  GMS::xpGain = 95;
  GMS::LevelUp();
  EXPECT_EQ(GMS::xpForLastLvl, 1000);
  EXPECT_EQ(GMS::xpForNextLvl, 2095);
  GMS::LevelUp();
  EXPECT_EQ(GMS::xpForNextLvl, 3285);
  GMS::level = 30, GMS::xpForNextLvl = 75175;
  GMS::xpGain = 75;
  GMS::LevelUp();
  EXPECT_EQ(GMS::xpForNextLvl, 78500) << "a lower difficulty gives no levels away";

  for (auto [item, tier] : {std::pair{0, 1}, {5, 1}, {6, 2}, {20, 4}, {21, 5}, {40, 6}, {41, 7}, {99, 7}})
    EXPECT_EQ(GMS::ItemTier(item), tier) << item;
  EXPECT_EQ(GMS::MaxPotentialOnTier(1), 190);
  GMS::maxStage = 7;
  GMS::stage7Part = 2;
  GMS::MaxItems();
  EXPECT_EQ(GMS::numberOfCars, 50);
  EXPECT_EQ(GMS::MaxPotentialOnTier(1), 210);
}

TEST_F(State, FindsTheMomentALineWasCrossed) {
  EXPECT_NEAR(GMS::RegularizeTime(2, 1.9f, 405, 400, 402.336f), 1.9467f, 1e-4);
  EXPECT_FLOAT_EQ(GMS::RegularizeSpeed(100, 110, 405, 400, 402.5f), 105) << "braking";
  EXPECT_FLOAT_EQ(GMS::Proportionalize(15, 0, 10, 0, 1), 1);
  EXPECT_FLOAT_EQ(GMS::ProportionalizeInverted(-1, 0, 10, 1, 0), 1);
}

TEST_F(State, DrawsWithoutRecentRepeats) {
  std::vector<int> list, drawn;
  for (int i = 0; i < 12; ++i) drawn.push_back(GMS::RandomRangeExtended(0, 6, list, 5));
  EXPECT_THAT(std::vector(drawn.begin(), drawn.begin() + 6), testing::UnorderedElementsAre(0, 1, 2, 3, 4, 5));
  EXPECT_EQ(drawn[6], drawn[0]);
  EXPECT_EQ(drawn[7], drawn[0]) << "the only one that the list doesn't hold";

  list.clear();
  for (int i = 0; i < 50; ++i)
    EXPECT_THAT(GMS::RandomRangeExtended(1, 6, list, 10), testing::AllOf(testing::Ge(1), testing::Lt(6)));
  EXPECT_EQ(GMS::RandomRange(3, 4, 3), 3) << "there is no other";
}

TEST_F(State, PanelsSlideAndArrive) {
  auto& panel = engine::Object::Create("Panel").Add<engine::Rectangle>();
  panel.anchoredPosition = {-1280, 0};
  auto slide = [&] { GMS::TranslatePanel(panel, GMS::leftPanelPosition, GMS::zeroPosition, true, false, 7); };
  World::Step(1 / 60.f);
  slide();
  EXPECT_NEAR(panel.anchoredPosition.x, -1280 * (1 - 7 / 60.f), 0.01);
  EXPECT_TRUE(GMS::aPanelIsInTransition);
  panel.anchoredPosition = {-0.05f, 0};
  slide();
  EXPECT_EQ(panel.anchoredPosition.x, 0);
  EXPECT_FALSE(GMS::aPanelIsInTransition);
}

TEST_F(State, ReadsTablesOfTexts) {
  Localizatron::Translate("Tier");
  Localizatron::ReadTable("a.txt",
                          "key;English;French\r\n\r\nTestA;\"One, two\", "
                          "three[Newline]four;Un\nTestB;B\nTestA;x;y\nTestC;C;D\nTestD;E; f;G\n");
  EXPECT_EQ(Localizatron::Translate("TestA"), "One; two, three\nfour");
  EXPECT_EQ(Localizatron::Translate("TestC"), "C") << "bad rows before it cost nothing";
  EXPECT_THAT(Log::Lines(), Says("\"TestA\" stands twice"));
  EXPECT_THAT(Log::Lines(), Says("\"TestB\" lacks a language"));
  EXPECT_THAT(Log::Lines(), Says("\"TestD\" has a semicolon too many"));
  GMS::SetLanguage(1);
  EXPECT_EQ(Localizatron::Translate("TestA"), "Un");
  EXPECT_THROW(Localizatron::Translate("TestNone"), std::out_of_range);
  EXPECT_EQ(Tr("TestNone"), "TestNone");
}

TEST_F(State, ShowsTheChosenUnits) {
  StartGame();
  GMS::kph = false;
  GMS::RefreshConversion();
  EXPECT_EQ(GMS::speedConversion, 0.621371f);
  EXPECT_EQ(GMS::generalAccelerationText, "0-62 mph");
  GMS::kph = true;
  GMS::RefreshConversion();
  EXPECT_EQ(GMS::powerConversion, 0.7456999f);
  EXPECT_EQ(GMS::distanceText, " m");
}

TEST_F(State, FitsPicturesOfThePlayersOwn) {
  engine::Picture picture{300, 200, std::vector<unsigned char>(300 * 200 * 4, 255)};
  for (int i = 0; i < 300 * 100; ++i) picture.pixels[i * 4] = 0;  // the upper half has no red
  std::string file = folder / "mine.png";
  engine::Files::Write(file, picture.EncodePng());
  struct Case {
    int slot, width, height;
    bool repeat;
  };
  for (auto [slot, width, height, repeat] :
       {Case{0, 1024, 1024, true}, {1, 512, 1024, false}, {3, 1024, 256, false}, {4, 300, 200, false}}) {
    auto texture = GMS::PathToTexture2D(file, slot);
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->width, width) << slot;
    EXPECT_EQ(texture->height, height) << slot;
    EXPECT_EQ(texture->repeat, repeat) << slot;
  }
  auto side = GMS::ScaleTexture(picture, 1024, 256, false);
  EXPECT_EQ(side.pixels[(100 * 1024 + 5) * 4], 0);
  EXPECT_EQ(side.pixels[(156 * 1024 + 5) * 4], 255);

  engine::Files::Write(file, "GIF89a, but not really");
  EXPECT_FALSE(GMS::PathToTexture2D(file, 0));
  EXPECT_FALSE(GMS::PathToTexture2D(folder / "none.png", 0));
}

TEST_F(State, AsksForTheGalleryAndRemembersANo) {
  struct Owner : platform::Permissions {
    Answer answer = kDenied;
    void Ask(const std::string&, std::function<void(Answer)> answered) override { answered(answer); }
  } owner;
  platform::Permissions::Use(&owner);
  GMS::CheckForPermission();
  EXPECT_FALSE(GMS::permissionToWriteToStorageSetToDontAskAgain);
  owner.answer = Owner::kDeniedForGood;
  GMS::CheckForPermission();
  StartGame();
  EXPECT_TRUE(GMS::permissionToWriteToStorageSetToDontAskAgain);
}

// ---------------------------------------------------------------- arrays in the preferences

TEST_F(State, StoresArraysAsTheyAlwaysWere) {
  PrefArrays::SetBoolArray("Flags", {true, false, true});
  EXPECT_EQ(Preferences::GetString("Flags"), "AgMAAAAF");
  PrefArrays::SetBoolArray("None", {});
  EXPECT_EQ(Preferences::GetString("None"), "AgAAAAA=");
  PrefArrays::SetColor("Red", {1, 0, 0, 1});
  EXPECT_EQ(Preferences::GetString("Red"), "AAAAgD8AAAAAAAAAAAAAgD8=");
  EXPECT_EQ(PrefArrays::GetColor("Red"), engine::Color(1, 0, 0, 1));
  EXPECT_EQ(PrefArrays::GetColor("Missing"), engine::Color(0, 0, 0, 0));
  PrefArrays::SetColorArray("Colors", {{1, 0, 0, 1}, {0, 0.5f, 0, 1}});
  EXPECT_EQ(PrefArrays::GetColorArray("Colors")[1], engine::Color(0, 0.5f, 0, 1));

  std::vector<bool> nine(9);
  nine[8] = true;
  PrefArrays::SetBoolArray("Nine", nine);
  EXPECT_EQ(PrefArrays::GetBoolArray("Nine"), nine);

  // What can't be read is empty and logged.
  EXPECT_TRUE(PrefArrays::GetColorArray("Red").empty());
  EXPECT_THAT(Log::Lines(), Says("Red is not a Color array"));
  EXPECT_TRUE(PrefArrays::GetBoolArray("Red").empty());
  EXPECT_THAT(Log::Lines(), Says("Red is not a boolean array"));
  for (auto text : {"AgMAAA==", "not base64!", "", "Ag////8F"}) {
    Log::Clear();
    Preferences::SetString("Bad", text);
    EXPECT_TRUE(PrefArrays::GetBoolArray("Bad").empty()) << text;
    EXPECT_THAT(Log::Lines(), Says("Corrupt preference file for Bad")) << text;
  }
  Preferences::SetString("Short", "AgkAAAAF");
  EXPECT_EQ(PrefArrays::GetBoolArray("Short").size(), 9u) << "missing flags are false";
}

// ---------------------------------------------------------------- saving and loading

namespace {
struct Stored {
  std::string key;
  int least = 0, most = 0;  // of whole numbers with a range of their own
};
std::vector<Stored> ByTier(const std::string& before, const std::string& after, int most = 0) {
  std::vector<Stored> keys;
  for (int tier = 1; tier <= 7; ++tier) keys.push_back({before + std::to_string(tier) + after, 1, most});
  return keys;
}
std::vector<Stored> operator+(std::vector<Stored> a, const std::vector<Stored>& b) {
  a.insert(a.end(), b.begin(), b.end());
  return a;
}

const std::vector<Stored> kNumbers =
    std::vector<Stored>{{"Money"},
                        {"Token"},
                        {"BronzeMedal"},
                        {"SilverMedal"},
                        {"GoldMedal"},
                        {"MechanicTuneCount"},
                        {"TireGripBonusCount"},
                        {"ShiftBonusCount"},
                        {"MaxMoney"},
                        {"MaxToken"},
                        {"MaxBronzeMedal"},
                        {"MaxSilverMedal"},
                        {"MaxGoldMedal"},
                        {"MaxMechanicTuneCount"},
                        {"MaxTireGripBonusCount"},
                        {"MaxShiftBonusCount"},
                        {"TimeAttackCurrentChallenger", 1, 3},
                        {"TimeAttackMileCurrentChallenger", 1, 3},
                        {"AccelerationAttackCurrentChallenger", 1, 3},
                        {"SpeedAttackCurrentChallenger", 1, 3},
                        {"ManualAttackCurrentChallenger", 1, 3},
                        {"CurrentStage", 1, 7},
                        {"Stage", 1, 8},
                        {"CarSelected", 1, 60},
                        {"Level"},
                        {"Wins"},
                        {"Loses"},
                        {"WinsOnline"},
                        {"LosesOnline"},
                        {"WinByTime"},
                        {"WinByTimeOnline"},
                        {"LosesByTime"},
                        {"LosesByTimeOnline"},
                        {"WinByDistance"},
                        {"WinByDistanceOnline"},
                        {"LosesByDistance"},
                        {"LosesByDistanceOnline"},
                        {"TotalRacesOnline"},
                        {"TotalPrivateRacesOnline"},
                        {"TotalDailyDone"},
                        {"TotalWeekEndDone"},
                        {"TotalCarAttackDone"},
                        {"TotalGhostDone"},
                        {"TotalTuneDone"},
                        {"TotalCosmeticDone"},
                        {"RecordWinningStreak"},
                        {"RecordLosingStreak"},
                        {"TournamentWins"},
                        {"TournamentLoses"},
                        {"TournamentTotalRaces"},
                        {"LastDifficultySelected", 1, 3},
                        {"CarBestRecord", 1, 60},
                        {"CarBestRecordMile", 1, 60},
                        {"CarBestTrapSpeed", 1, 60},
                        {"CarBestMileTrapSpeed", 1, 60},
                        {"CarBestSpeedRecord", 1, 60},
                        {"CarBestReaction", 1, 60},
                        {"CarBestRecordTo100", 1, 60},
                        {"LastCameraView", 1, 2},
                        {"LastDriveCameraView", 1, 2},
                        {"HelperScenarioNumber"},
                        {"Language", 0, 2},
                        {"WeekEndCurrentChallenger", 1, 3},
                        {"DailyCurrentChallenger", 1, 3},
                        {"CarAttackCurrentChallenger", 1, 3},
                        {"GhostCurrentChallenger", 1, 3},
                        {"CosmeticCurrentChallenger", 1, 3},
                        {"TuneCurrentChallenger", 1, 3},
                        {"MVPoints"},
                        {"LastOnlineRacesAnalyticBracket"},
                        {"LastOnlinePrivateRacesAnalyticBracket"},
                        {"MaxMVPoints", 5000, 6000},
                        {"PlayerNumber", 0, 3},
                        {"TutorialHomeNumber"},
                        {"TutorialMainMenuNumber"},
                        {"TutorialRaceNumber"},
                        {"LastTimeDaysRemaining", -1, 7},
                        {"LastDailyOfferDay", -1, 31},
                        {"SessionForMedal"},
                        {"SessionForXp"},
                        {"sessionForBonus"},
                        {"TempQualityLevel", 0, 3},
                        {"QualityLevel", 0, 3},
                        {"DetailQualityLevel", 0, 5}} +
    ByTier("Tournament", "CurrentChallenger", 6) + ByTier("Ladder", "CurrentChallenger", 6) +
    ByTier("MV", "CurrentChallenger", 6) + ByTier("Tier", "CurrentChallenger", 6);

const std::vector<Stored> kReals = {{"OilLife"},
                                    {"Xp"},
                                    {"xpForNextLvl", 1},
                                    {"xpForLastLvl"},
                                    {"SpeedRecord"},
                                    {"LastXDeg"},
                                    {"LastYDeg"},
                                    {"LastTimeDistance"},
                                    {"LastXDegLeft"},
                                    {"LastYDegLeft"},
                                    {"LastTimeDistanceLeft"},
                                    {"FirstInAppPurchasedTime"},
                                    {"GameDifficultySetting"},
                                    {"ScreenBrightness"},
                                    {"ScreenSizeMultiplicator"},
                                    {"TempScreenSizeMultiplicator"}};

const std::vector<Stored> kFlags = std::vector<Stored>{{"FirstCarBought"},
                                                       {"LastQuarterMileSelected"},
                                                       {"LastLanModeForMultiplayer"},
                                                       {"Kph"},
                                                       {"ManualTransmission"},
                                                       {"ManualAcceleration"},
                                                       {"LastRaceByTimeSelected"},
                                                       {"HelperScenario2Done"},
                                                       {"HelperScenario3Done"},
                                                       {"HelperScenario4Done"},
                                                       {"HelperScenario5Done"},
                                                       {"NotificationOn"},
                                                       {"GameReward0Done"},
                                                       {"WeekEndChallengeDone"},
                                                       {"MVPointsBonusActivation"},
                                                       {"FirstLaunch"},
                                                       {"NotificationConsent"},
                                                       {"AnalyticsOn"},
                                                       {"AdsConsent"},
                                                       {"Tier6Purchased"},
                                                       {"Tier7Purchased"},
                                                       {"HelperScenario0Done"},
                                                       {"TutorialHome"},
                                                       {"ChangeNameFirstTime"},
                                                       {"CarSpecFirstTime"},
                                                       {"FullScreenFirstTime"},
                                                       {"CurrencyFirstTime"},
                                                       {"RedeemFirstTime"},
                                                       {"HelpFirstTime"},
                                                       {"HelperScenario1Done"},
                                                       {"TutorialMainMenu"},
                                                       {"BodyShopFirstTime"},
                                                       {"GarageCreateCarFirstTime"},
                                                       {"GarageFirstTime"},
                                                       {"TestDriveFirstTime"},
                                                       {"ScenarioMecanoIntroductionDone"},
                                                       {"ScenarioMecanoIntroTestDrive"},
                                                       {"TutorialTune"},
                                                       {"TutorialGarage"},
                                                       {"TutorialBodyshop"},
                                                       {"TutorialRace"},
                                                       {"TutorialRaceObligatedPart"},
                                                       {"TutorialRaceBoostFirstTime"},
                                                       {"TutorialRaceCameraFirstTime"},
                                                       {"TutorialRaceDetailsFirstTime"},
                                                       {"DailyOfferAlreadyCheckedInApp"},
                                                       {"DailyOfferTokenAlreadyCheckedInApp"},
                                                       {"DailyOfferMedalAlreadyCheckedInApp"},
                                                       {"WeekEndSaleAlreadyShown"},
                                                       {"WeekEndOfferAlreadyBought"},
                                                       {"LimitedOfferStartedInBackground"},
                                                       {"LimitedOfferAgainStartedInBackground"},
                                                       {"LimitedOfferAlreadyShown"},
                                                       {"LimitedOfferAlreadyBought"},
                                                       {"LimitedOfferAlreadyCheckedInApp"},
                                                       {"StarterPackAlreadyBought"},
                                                       {"FreeRedeemMedalIsOnCoolDown"},
                                                       {"FreeDailyRewardIsOnCoolDown"},
                                                       {"WatchAdIsOnCoolDown"},
                                                       {"FirstInAppPurchased"},
                                                       {"DailyShowInterstitial"},
                                                       {"CarAttackShowInterstitial"},
                                                       {"WeekEndShowInterstitial"},
                                                       {"GhostAttackShowInterstitial"},
                                                       {"CosmeticAttackShowInterstitial"},
                                                       {"TuneAttackShowInterstitial"},
                                                       {"UseFullScreen"},
                                                       {"ShowedFirstTimeZone2"},
                                                       {"ShowedFirstTimeZone7"}} +
                                   ByTier("Boss", "Intro") + ByTier("Boss", "Defeated") +
                                   ByTier("Boss", "DefeatedAlreadyShown") + ByTier("GameReward", "Done");

const std::vector<Stored> kArrays = {{"CarBought"},
                                     {"ColorBought"},
                                     {"CompleteLogoBought"},
                                     {"HoodLogoBought"},
                                     {"SideLogoBought"},
                                     {"WheelsBought"},
                                     {"SpoilerBought"},
                                     {"CarsRequirementNotificationSeen"},
                                     {"CarPaintRequirementNotificationSeen"},
                                     {"CompleteRequirementNotificationSeen"},
                                     {"HoodRequirementNotificationSeen"},
                                     {"SideRequirementNotificationSeen"},
                                     {"ChassisRequirementNotificationSeen"},
                                     {"WheelsRequirementNotificationSeen"},
                                     {"SpoilerRequirementNotificationSeen"}};

int Number(size_t i, int round) {
  auto& [key, least, most] = kNumbers[i];
  return most ? least + int(i + round) % (most - least + 1) : 100 + int(i) + round;
}
float Real(size_t i, int round) { return (kReals[i].least ? 1 : 0.8f) + float(i + round) / 128; }
bool Flag(size_t i, int round) { return i >> round & 1; }
std::vector<bool> Array(size_t i) {
  std::vector<bool> flags(100);
  for (size_t k = 0; k < 100; ++k) flags[k] = (k * 7 + i) % 5 == 0;
  return flags;
}

void SaveEverything() {
  for (auto* save : {GMS::SaveGMS,
                     GMS::SaveCurrency,
                     GMS::SaveCarSelected,
                     GMS::SaveCarsBought,
                     GMS::SaveStore,
                     GMS::SaveMVChampionShip,
                     GMS::SaveShowInterstitial,
                     GMS::SaveMvPoints,
                     GMS::SaveMVPointBonusActivation,
                     GMS::SaveTierPurchases,
                     GMS::SaveHomeTutorial,
                     GMS::SaveMainMenuTutorial,
                     GMS::SaveScenarioMecanoIntroduction,
                     GMS::SaveTuneTutorial,
                     GMS::SaveGarageTutorial,
                     GMS::SaveBodyshopTutorial,
                     GMS::SaveRaceTutorial,
                     GMS::SaveDailySale,
                     GMS::SaveWeekEndSale,
                     GMS::SaveLimitedOffer,
                     GMS::SaveStarterPack,
                     GMS::SaveFreeRewards,
                     GMS::SaveFirstInAppPurchase,
                     GMS::SaveLogOutTime})
    save();
}
}  // namespace

TEST_F(State, EveryStoredValueComesBack) {
  // Each round gives every flag another value; together they tell any two of them apart.
  for (int round = 0; round < 8; ++round) {
    Preferences::DeleteAll();
    Preferences::SetString("Name", "Zoé");
    for (size_t i = 0; i < kNumbers.size(); ++i) Preferences::SetInt(kNumbers[i].key, Number(i, round));
    for (size_t i = 0; i < kReals.size(); ++i) Preferences::SetFloat(kReals[i].key, Real(i, round));
    for (size_t i = 0; i < kFlags.size(); ++i) Preferences::SetInt(kFlags[i].key, Flag(i, round));
    for (size_t i = 0; i < kArrays.size(); ++i) PrefArrays::SetBoolArray(kArrays[i].key, Array(i));
    Preferences::SetInt("NewDetailQualityLevelDone", 1);
    GMS::LoadPrivacyPolicy();
    StartGame();

    int group = Preferences::GetInt("PlayerNumber");
    Preferences::DeleteAll();
    Preferences::SetInt("PlayerNumber", group);
    SaveEverything();
    EXPECT_EQ(Preferences::GetString("Name"), "Zoé");
    for (size_t i = 0; i < kNumbers.size(); ++i)
      EXPECT_EQ(Preferences::GetInt(kNumbers[i].key, -99), Number(i, round)) << kNumbers[i].key;
    for (size_t i = 0; i < kReals.size(); ++i)
      EXPECT_EQ(Preferences::GetFloat(kReals[i].key, -99), Real(i, round)) << kReals[i].key;
    for (size_t i = 0; i < kFlags.size(); ++i)
      EXPECT_EQ(Preferences::GetInt(kFlags[i].key, -99), Flag(i, round)) << kFlags[i].key;
    for (size_t i = 0; i < kArrays.size(); ++i)
      EXPECT_EQ(PrefArrays::GetBoolArray(kArrays[i].key), Array(i)) << kArrays[i].key;
  }
}

TEST_F(State, AFirstStartHasEverythingItNeeds) {
  StartGame();
  EXPECT_EQ(GMS::money, 1000);
  EXPECT_EQ(GMS::qualityLevel, 3);
  EXPECT_EQ(GMS::detailQualityLevel, 5);
  EXPECT_TRUE(GMS::useAdaptiveQuality);
  EXPECT_TRUE(GMS::carBought[1] && GMS::wheelsBought[5]);
  EXPECT_FALSE(GMS::carBought[2] || GMS::wheelsBought[6]);
  EXPECT_EQ(ObjectifPanel::objectifList.size(), 6u);
  EXPECT_TRUE(fs::exists(folder / "ObjectifListRemake"));
  EXPECT_EQ(Log::Errors(), 0) << testing::PrintToString(Log::Lines());
}

TEST_F(State, EveryStartBeginsWithTheAutomaticQuality) {
  Preferences::SetInt("UseAdaptiveQuality", 0);
  Preferences::SetInt("QualityLevel", 1);
  StartGame();
  EXPECT_TRUE(GMS::useAdaptiveQuality);
  EXPECT_EQ(GMS::qualityLevel, 1) << "what the player has chosen waits in the settings";
}

TEST_F(State, SpeaksTheLanguageOfItsPlayer) {
  struct Phone : platform::Device {
    std::string language = "de";
    std::string Language() const override { return language; }
  } phone;
  platform::Device::Use(&phone);
  StartGame();
  EXPECT_EQ(Localizatron::Language(), "English");
  phone.language = "es";
  StartGame();
  EXPECT_EQ(Localizatron::Language(), "Spanish");
  EXPECT_EQ(GMS::stageName[2], "Grupo 2");
  Preferences::SetInt("Language", 1);
  StartGame();
  EXPECT_EQ(Localizatron::Language(), "French");
}

TEST_F(State, DamagedPreferencesCostNothingElse) {
  Preferences::SetInt("Name", 7);
  Preferences::SetInt("Money", 5000);
  Preferences::SetString("Token", "many");
  Preferences::SetInt("CurrentStage", 99);
  Preferences::SetInt("Stage", -3);
  Preferences::SetInt("CarSelected", 1000000);
  Preferences::SetInt("Tournament3CurrentChallenger", -1);
  Preferences::SetInt("NotificationOn", 2);
  Preferences::SetFloat("SoundVolume", 1.7f);
  Preferences::SetString("CarBought", "AgMAAAAF");
  Preferences::SetString("ColorBought", "%%%");
  Preferences::SetString("LogOutTimeStamp", "yesterday");
  Preferences::SetString("StarterPackLastTimeStamp", "");
  fs::create_directories(folder);
  engine::Files::Write(folder / "ObjectifList", "[]");
  engine::Files::Write(folder / "ObjectifListRemake", "[{\"id\":");
  StartGame();
  Pass(2);

  EXPECT_EQ(GMS::playerName, "XXX-XXX");
  EXPECT_EQ(GMS::money, 5000);
  EXPECT_EQ(GMS::token, 3);
  EXPECT_EQ(GMS::currentStage, 7);
  EXPECT_EQ(GMS::stage, 1);
  EXPECT_EQ(GMS::carSelected, 60);
  EXPECT_EQ(GMS::tournamentCurrentChallenger[3], 1);
  EXPECT_FALSE(GMS::notificationOn);
  EXPECT_EQ(GMS::soundVolume, 1);
  EXPECT_TRUE(GMS::carBought[0] && !GMS::carBought[1] && GMS::carBought[2]);
  EXPECT_TRUE(GMS::colorBought[5]);
  EXPECT_FALSE(GMS::openNotifications);
  EXPECT_TRUE(GMS::starterPackAvailable);
  EXPECT_EQ(ObjectifPanel::objectifList.size(), 6u);
  EXPECT_FALSE(fs::exists(folder / "ObjectifList"));
}

TEST_F(State, LeavingDuringTheStartKeepsWhatIsStored) {
  Preferences::SetInt("Money", 5000);
  Preferences::SetString("Name", "Zoé");
  GMS::logoScene = false;
  GMS::SaveGMS();  // nothing is loaded yet
  EXPECT_EQ(Preferences::GetString("Name"), "Zoé");
  GMS::logoScene = true;
  StartGame();
  World::Pause(true);
  EXPECT_FALSE(Preferences::HasKey("LogOutTimeStamp"));
  GMS::logoScene = false;
  GMS::wins = 12;
  World::Pause(true);
  EXPECT_EQ(Preferences::GetInt("Wins"), 12);
  EXPECT_EQ(Preferences::GetString("LogOutTimeStamp"), "1/5/2024 0:07:09 AM");
}

TEST_F(State, CarsKeepWhatWasDoneToThem) {
  CarUpgrades::Of(7).upgrade[CarPart::kNitro] = 3;
  CarUpgrades::Of(7).SaveChanges();
  GMS::carSelected = 7;
  GMS::FullNitro();
  EXPECT_FLOAT_EQ(Preferences::GetFloat("Car7NitroX"), 6.8f);
  EXPECT_FLOAT_EQ(CarNitro::X, 6.8f);

  // The project car's tank is what was built, within what the kits would hold.
  GMS::maxCarStage = 7;
  GMS::carSelected = 0;
  for (auto [built, held] : {std::pair{20.f, 9.2f}, {2.f, 5.f}, {7.f, 7.f}}) {
    CreateCar::nitroCapacity = built;
    GMS::FullNitro();
    EXPECT_FLOAT_EQ(CarUpgrades::Of(0).nitroX, held);
    EXPECT_FLOAT_EQ(CarNitro::X, held);
  }
}

TEST_F(State, ALostKeyDoesNotTakeItsGroupWithIt) {
  const std::pair<const char*, int> kept[] = {{"Token", 3000},
                                              {"Ladder1CurrentChallenger", 24},
                                              {"Level", 30},
                                              {"SessionForXp", 4},
                                              {"TutorialRaceNumber", 5}};
  for (auto [key, value] : kept) Preferences::SetInt(key, value);
  Preferences::SetFloat("Car3RecordMile", 25);
  StartGame();
  SaveEverything();
  for (auto [key, value] : kept) EXPECT_EQ(Preferences::GetInt(key), value) << key;
  EXPECT_EQ(Preferences::GetFloat("Car3RecordMile"), 25);
  EXPECT_EQ(GMS::money, 1000);

  GMS::mvPoints = 30, GMS::maxMvPoints = 50;
  GMS::SaveMvPoints();
  EXPECT_EQ(Preferences::GetInt("MaxMVPoints"), 50);
}

TEST_F(State, TheDeviceChoosesTheQualityUntilThePlayerDoes) {
  for (auto [rating, level] : {std::pair{24.f, 3}, {23.99f, 2}, {19.f, 1}, {18.99f, 0}}) {
    GMS::totalDeviceRating = rating;
    GMS::SetSuggestedQuality();
    EXPECT_EQ(GMS::qualityLevel, level) << rating;
  }
  Preferences::SetInt("QualityLevel", 0);
  GMS::totalDeviceRating = 30;
  GMS::SetSuggestedQuality();
  EXPECT_EQ(GMS::suggestedQualityLevel, 3);
  EXPECT_EQ(GMS::qualityLevel, 0);
}

// How long everything takes that a player with all cars has stored:
// --gtest_also_run_disabled_tests --gtest_filter=State.*Milliseconds
TEST_F(State, DISABLED_LoadsAndSavesInMilliseconds) {
  fs::create_directories(folder);
  Preferences::Open(folder);
  auto time = [](const char* what, auto work) {
    constexpr int kTimes = 50;
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < kTimes; ++i) work(i);
    std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    std::printf("%-22s %.2f ms\n", what, passed.count() / kTimes);
  };
  StartGame();
  auto cars = [](int run) {
    for (int i = 0; i <= kCatalogueCars; ++i) {
      auto& car = CarUpgrades::Of(i);
      car.nitroX = float(run);
      car.SaveChanges(), car.SaveTuneChanges(), car.SaveRecords(), car.SaveNitro();
    }
  };
  cars(0);
  SaveEverything();
  Preferences::Commit();
  time("load", [](int) { GMS::LoadGMS(); });
  time("save", [](int run) { GMS::money = run, SaveEverything(); });
  time("save all cars", cars);
  time("write to the disk", [&](int run) { cars(run), SaveEverything(), Preferences::Commit(); });
}

// ---------------------------------------------------------------- scenes

TEST_F(State, EveryScenePreparesWhatItNeeds) {
  struct Case {
    std::string scene;
    const bool* flag;
  };
  const std::vector<Case> cases = {{"StartGame", &GMS::startGameScene}, {"PlayerHome", &GMS::playerHome},
                                   {"MainMenu", &GMS::mainMenu},        {"GarageStage1", &GMS::garage},
                                   {"CreateCar", &GMS::createCar},      {"BodyShop", &GMS::bodyShop},
                                   {"MultiPlayerLobby", &GMS::lobby},   {"TestDrive", &GMS::drive},
                                   {"RaceSolo", &GMS::drive},           {"Race3", &GMS::race},
                                   {"RaceMultiplayer", &GMS::race}};
  Scene(R"(<object name="GMS" behaviour="GMS"/>)", "LogoScene");
  EXPECT_TRUE(GMS::logoScene);
  for (auto& [scene, flag] : cases) {
    GMS::quarterMile = false;
    GMS::oilLife = 20;
    GMS::cameraCheck = GMS::pause = GMS::loading = true;
    GMS::tireGripBonus = 1.05f;
    Scene(R"(<camera name="Main Camera"/>)", scene);
    EXPECT_FALSE(GMS::logoScene);
    for (auto& other : cases) EXPECT_EQ(*other.flag, other.flag == flag) << scene << ", " << other.scene;
    EXPECT_FALSE(GMS::cameraCheck || GMS::pause || GMS::loading) << scene;
    EXPECT_EQ(GMS::oilLife, 100);
    EXPECT_EQ(GMS::tireGripBonus, 1);
    EXPECT_EQ(GMS::distance, 804.672f);
    EXPECT_TRUE(GMS::myMainCamera);
  }
  EXPECT_TRUE(GMS::inst) << "it outlives them all";
  EXPECT_EQ(GMS::xpGain, 95);
}

TEST_F(State, TheMapGivesTheLevelThatWasEarned) {
  Scene(R"(<object name="GMS" behaviour="GMS"/>)", "LogoScene");
  Scene("", "GarageStage1");
  GMS::xp = 1500;
  Scene("", "PlayerHome");
  EXPECT_EQ(GMS::level, 0);
  Scene("", "MainMenu");
  EXPECT_EQ(GMS::level, 1);
  EXPECT_TRUE(GMS::openLevelUp);
  EXPECT_EQ(Preferences::GetInt("Level"), 1);
}

TEST_F(State, RestsWhenNothingHappens) {
  Scene(R"(<object name="GMS" behaviour="GMS" enableFrameRate="1"/>)", "LogoScene");
  Scene("", "GarageStage1");
  auto& orbit = engine::Object::Create("Orbit").Add<CameraRotate>();
  CameraRotate::inst = orbit;
  orbit.hasReachedPosition = false;
  Frame();
  EXPECT_EQ(engine::Clock::targetFrameRate, 30);
  orbit.hasReachedPosition = true;
  Frames(14, 1);
  EXPECT_EQ(engine::Clock::targetFrameRate, 30);
  Frames(2, 1);
  EXPECT_EQ(engine::Clock::targetFrameRate, 15);
  engine::Input::FeedTouch(0, {600, 300}, engine::Touch::kBegan);
  Frame();
  EXPECT_EQ(engine::Clock::targetFrameRate, 30);
}

// ---------------------------------------------------------------- clocks

TEST_F(State, TimeStampsReadBack) {
  struct Case {
    int secondsOfDay;
    std::string stamp;
  };
  constexpr double kDay = 1704412800;
  for (auto& [seconds, stamp] : std::vector<Case>{{0, "1/5/2024 0:00:00 AM"},
                                                  {3600, "1/5/2024 1:00:00 AM"},
                                                  {43200, "1/5/2024 12:00:00 PM"},
                                                  {46800, "1/5/2024 1:00:00 PM"},
                                                  {86399, "1/5/2024 11:59:59 PM"}}) {
    EXPECT_EQ(TrustedUtcClock::Write(kDay + seconds), stamp);
    EXPECT_EQ(TrustedUtcClock::ReadTimeStamp(stamp), kDay + seconds) << stamp;
  }
  EXPECT_EQ(TrustedUtcClock::ReadTimeStamp("1/5/2024 12:00:00 AM"), kDay);
  for (auto* bad : {"", "soon", "13/5/2024 1:00:00 AM", "2/30/2024 1:00:00 AM", "1/5/2024 1:00:00 AM!",
                    "1/5/99999 1:00:00 AM", "1/5/2024 1:00:00"})
    EXPECT_EQ(TrustedUtcClock::SecondsSince(bad, 3600), 0) << bad;
  clock.now += 5000;
  EXPECT_EQ(TrustedUtcClock::SecondsSince("1/5/2024 0:07:09 AM", 3600), 3600);
  EXPECT_EQ(TrustedUtcClock::SecondsSince("1/5/2024 0:07:09 AM", -1), 5000);
}

TEST_F(State, CooldownsGoOnWhileTheGameIsClosed) {
  Preferences::SetString("DailyLastTimeStamp", TrustedUtcClock::Write(clock.now - 86398));
  Preferences::SetInt("DailyShowInterstitial", 1);
  Preferences::SetString("FreeDailyRewardLastTimeStamp", TrustedUtcClock::Write(clock.now - 7200));
  Preferences::SetInt("FreeDailyRewardIsOnCoolDown", 1);
  StartGame();
  World::Step(0.1f);
  EXPECT_FALSE(GMS::dailyChallengeDone) << "nothing is measured during the logo";
  Pass(1);
  EXPECT_TRUE(GMS::dailyChallengeDone);
  EXPECT_EQ(MyTimeManager::freeDailyReward.timeRemaining, 0);
  Pass(3);
  EXPECT_FALSE(GMS::dailyChallengeDone);
  EXPECT_FALSE(DailyChallengePanel::showInterstitial);
  EXPECT_TRUE(GMS::freeDailyRewardAvailable);
  EXPECT_FALSE(GMS::freeDailyRewardIsOnCoolDown);

  GMS::dailyCurrentChallenger = 3;
  MyTimeManager::DailyDone();
  Pass(10);
  EXPECT_TRUE(GMS::dailyChallengeDone);
  EXPECT_EQ(GMS::dailyCurrentChallenger, 1);
  EXPECT_NEAR(MyTimeManager::daily.timeRemaining, 86390, 2);

  clock.now += 3600;  // The computer slept, and the game's own time stood still.
  Pass(1);
  EXPECT_NEAR(MyTimeManager::daily.timeRemaining, 82790, 3);
}

TEST_F(State, AWaitFromAWrongClockBeginsAnew) {
  for (auto* stamp : {"1/5/2025 0:07:09 AM", "tomorrow"}) {
    SCOPED_TRACE(stamp);
    Preferences::SetString("DailyLastTimeStamp", stamp);
    MyTimeManager::daily.Load();
    ASSERT_TRUE(MyTimeManager::daily.Measure(GMS::dailyTimeInterval));
    EXPECT_EQ(MyTimeManager::daily.timeRemaining, 86400);
    MyTimeManager::daily.Load();  // the next start
    clock.now += 86400;
    MyTimeManager::daily.Measure(GMS::dailyTimeInterval);
    EXPECT_TRUE(MyTimeManager::daily.isOver);
    EXPECT_EQ(MyTimeManager::daily.timeRemaining, 0);
  }
}

TEST_F(State, AskingForACooldownLeavesItsStampAlone) {
  auto& key = MyTimeManager::weekEndCoolDown.key;
  for (auto [age, isRunning] : {std::pair{-60, true}, {60, true}, {259200, false}}) {
    auto stamp = TrustedUtcClock::Write(clock.now - age);
    Preferences::SetString(key, stamp);
    MyTimeManager::weekEndCoolDown.Load();
    EXPECT_EQ(bool(GMS::weekEndOnCooldown), isRunning) << age;
    EXPECT_EQ(Preferences::GetString(key), stamp) << age;
  }
}

TEST_F(State, WhatRestsComesBackWhenItsTimeIsUp) {
  const struct {
    const char *cooldown, *flag;
    int seconds;
  } cases[] = {{"LimitedOfferCoolDown", "LimitedOfferStartedInBackground", 86400},
               {"WeekEndCoolDown", "WeekEndChallengeDone", 259200},
               {"MVWatchAd", "MVPointsBonusActivation", GMS::mvWatchAdTimeInterval}};
  for (auto& c : cases) {
    Preferences::SetString(std::string(c.cooldown) + "LastTimeStamp",
                           TrustedUtcClock::Write(clock.now - c.seconds + 5));
    Preferences::SetInt(c.flag, 1);
  }
  Preferences::SetInt("WeekEndCurrentChallenger", 11);
  StartGame();
  Pass(2);
  for (auto& c : cases) EXPECT_EQ(Preferences::GetInt(c.flag), 1) << c.flag;
  Pass(6);
  for (auto& c : cases) EXPECT_EQ(Preferences::GetInt(c.flag), 0) << c.flag;
  EXPECT_EQ(GMS::weekEndCurrentChallenger, 1);
}

TEST_F(State, NitroThatIsDueWaitsForTheEndOfTheRace) {
  Preferences::SetString("MaintenanceLastTimeStamp", TrustedUtcClock::Write(clock.now - 700));
  Preferences::SetInt("GetMaintenanceStartFirstTimeStamp", 1);
  StartGame();
  GMS::race = true;
  CarNitro::X = 1;
  Pass(3);
  EXPECT_EQ(CarNitro::X, 1);
  RaceFinish::stopCars = true;
  Pass(1);
  EXPECT_EQ(CarNitro::X, CarNitro::nitroCapacity);
}

TEST_F(State, AnEmptyLogOutStampIsDeleted) {
  Preferences::SetString("LogOutTimeStamp", "");
  StartGame();
  EXPECT_FALSE(Preferences::HasKey("LogOutTimeStamp"));
  EXPECT_THAT(Log::Lines(), Says("Saved time stamp invalid.(LogOutTime)"));
}

TEST_F(State, AFirstStartBeginsOnlyTheClocksThatAlwaysRun) {
  Preferences::SetString("GhostLastTimeStamp", "");
  StartGame();
  Pass(2);
  const std::string opened = "1/5/2024 0:07:10 AM";
  for (auto* key : {"Maintenance", "StarterPack", "Ghost"})
    EXPECT_EQ(Preferences::GetString(std::string(key) + "LastTimeStamp"), opened) << key;
  for (auto* key : {"Daily", "FreeDailyReward", "Redeem", "WatchAd", "MVWatchAd", "CarAttack", "LimitedOffer",
                    "LimitedOfferCoolDown", "WeekEndCoolDown", "Cosmetic", "Tune"})
    EXPECT_FALSE(Preferences::HasKey(std::string(key) + "LastTimeStamp")) << key;
  EXPECT_THAT(Log::Lines(), Says("Saved time stamp invalid.(Ghost attack)"));
}

TEST_F(State, OilComesBackWithTime) {
  Preferences::SetString("MaintenanceLastTimeStamp", TrustedUtcClock::Write(clock.now - 1499));
  Preferences::SetInt("GetMaintenanceStartFirstTimeStamp", 1);
  StartGame();
  GMS::oilLife = 50;
  Pass(1);
  EXPECT_EQ(GMS::oilLife, 70);
  Pass(299);
  EXPECT_EQ(GMS::oilLife, 70) << "300 s are carried over";
  Pass(3);
  EXPECT_EQ(GMS::oilLife, 80);
}

TEST_F(State, WelcomesWhoComesBackAfterDays) {
  struct Case {
    int away, reward;
  };
  for (auto [away, reward] :
       {Case{259200, 0}, {259201, 1}, {518400, 1}, {518401, 4}, {864000, 4}, {864001, 5}}) {
    GMS::openNotifications = false;
    NotificationPanel::reward = 0;
    Preferences::SetString("LogOutTimeStamp", TrustedUtcClock::Write(clock.now - away));
    GMS::LoadLogOutTime();
    EXPECT_EQ(NotificationPanel::reward, reward) << away;
    EXPECT_EQ(GMS::openNotifications, reward != 0) << away;
  }
}

TEST_F(State, ASignInAfterAFailedOneAsksForTheRank) {
  struct Services : platform::GameServices {
    void Fail() { signInFailed(); }
    void SignIn() { state = kReady, signedIn("Zoé"); }
    void LoadRank(const std::string&, std::function<void(int)> answered) override { answered(7); }
  } services;
  platform::GameServices::Use(&services);
  StartGame();
  Pass(1);
  services.Fail();
  EXPECT_TRUE(GMS::errorLoginIn && GMS::playerAlreadyTriedLogin && !GMS::playerLoginSucceeded);
  GMS::CheckUserGlobalRanking();
  GMS::race = true;  // Here no scores are reported, which would ask for the rank too.
  services.SignIn();
  EXPECT_EQ(GMS::globalRanking, 7);
}

TEST_F(State, AnAnswerWithoutAScoreKeepsTheRank) {
  GMS::OnLocalUserScoreLoaded("World ranking", 7);
  GMS::OnLocalUserScoreLoaded("World ranking", 0);
  EXPECT_EQ(GMS::globalRanking, 7);
  EXPECT_EQ(GMS::maxGlobalRanking, 7);
}

TEST_F(State, TheLocalizatronIsCreatedOnceAndNotAgainWhileQuitting) {
  auto first = Localizatron::Instance();
  Scene("");
  Frame();
  ASSERT_TRUE(first);
  EXPECT_EQ(&*Localizatron::Instance(), &*first);
  World::Quit();
  EXPECT_FALSE(Localizatron::Instance());
}

TEST_F(State, PlayTimeAddsUpOverRuns) {
  Preferences::SetFloat("TotalPlayedTime", 1000);
  StartGame();
  Pass(60);
  EXPECT_NEAR(GMS::totalTimePlayed, 1060, 1);
  EXPECT_GE(Preferences::GetFloat("TotalPlayedTime"), 1030) << "a crash would lose little";
  EXPECT_NEAR(TrustedUtcClock::SecondsSince(Preferences::GetString("LogOutTimeStamp"), 999), 15, 15)
      << "and whoever has just played isn't welcomed back";
  World::Pause(true);
  World::Pause(false);
  Pass(60);
  EXPECT_NEAR(GMS::totalTimePlayed, 1120, 1);
}
