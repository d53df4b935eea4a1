#include "game/career/map_event.h"

#include <algorithm>
#include <stdexcept>

#include "game/car/car_set_up.h"
#include "game/car/wheel_script.h"
#include "game/career/attack_panels.h"
#include "game/career/lost_event_panel.h"
#include "game/career/main_menu.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/solo_challenge_panel.h"
#include "game/career/special_event_panels.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/opponent/computer_design.h"
#include "game/race/instantiate_cars.h"
#include "game/race/results/results.h"
#include "game/race/results/results_solo.h"
#include "game/race/solo_challenge.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/services/mv2_push_notifications.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"

namespace game {
const PerTier<int>& MainMenu::ladderCurrentChallengerRef = GMS::ladderCurrentChallenger;
const PerTier<int>& MainMenu::tournamentCurrentChallengerRef = GMS::tournamentCurrentChallenger;
const PerTier<int>& MainMenu::tierCurrentChallengerRef = GMS::tierCurrentChallenger;
const PerTier<int>& MainMenu::mvCurrentChallengerRef = GMS::mvCurrentChallenger;

namespace {
using Map = MainMenu;
using Time = MyTimeManager;
using Cars = InstantiateCars;
using Design = ComputerDesign;
using Push = MV2PushNotifications;
using Report = MyAnalyticsScript;
constexpr int kSilver = Reward::kSilver, kGold = Reward::kGold;
constexpr const char *kTier = "Tier", *kSpecial = "Special", *kChallenge = "Challenge";

// ---------------------------------------------------------------- what some of them say

// The wheels that come with a car let it lose to its weakest rivals from the second tier on, and hardly ever
// beat the last boss. Who wears such is told where better ones are.
std::string WithGripHint(const char* text) {
  constexpr float kEnoughGrip = 1.75f;  // From here on a tyre's weight counts for more.
  int wheels = CarLogos::Of(std::max(GMS::CarToDisplay(), 0)).wheelNumber;
  bool isSlipping = WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(wheels)) < kEnoughGrip;
  return Tr(text) + (isSlipping && GMS::currentStage > 1 ? " " + Tr("GripHint") : "");
}

std::string AboutRaces() { return WithGripHint("RacePanelMainText"); }

std::string AboutLadder() { return WithGripHint("LadderPanelMainText"); }

std::string AboutChampionship() {
  return GMS::maxStage == GMS::stage ? WithGripHint("ChampionshipPanelMainText2")
                                     : Tr("ChampionshipPanelMainText");
}

std::string AboutTierCup() {
  return Tr("TierCupMainTextPart1") + " " + std::to_string(GMS::currentStage) + Tr("TierCupMainTextPart3") +
         " " + std::to_string(GMS::maxCarStage) + ". " + Tr("TierCupMainTextPart4");
}

std::string AboutAccelerationAttack() {
  return Tr(GMS::kph ? "AccelerationAttackKphPanelMainText" : "AccelerationAttackMphPanelMainText");
}

std::string AboutSpeedAttack() { return Tr("SpeedAttackPanelMainText", {SpeedAttackPanel::DistanceText()}); }

std::string DaysToWeekEnd() {
  return std::to_string(GMS::daysRemaining) + " " + Tr(GMS::daysRemaining > 1 ? "days" : "day");
}

std::string WantsTier() {
  return Tr("TierRequirementMainText") + " " + std::to_string(GMS::currentStage) + ".";
}

std::string WantsCar() {
  return Tr("CarRequirementMainText1") + " " + CarSetUp::CarName(GMS::carAttackRandomCarSelected) + " " +
         Tr("CarRequirementMainText2");
}

std::string WantsManualGearbox() {
  return Tr(GMS::oilLife < GMS::oilCost ? "OilRequirementMainText" : "ManualRequirementMainText");
}

// ---------------------------------------------------------------- what some of them race with

template <auto& number, auto& design>
KeptLook Look() {
  if constexpr (std::is_same_v<decltype(design), CarDesign&>)
    return {number, design};
  else
    return {number[GMS::currentStage], design[GMS::currentStage]};
}

const LentCar kDailyCar{GMS::dailyRandomCarSelected, GMS::dailyRandomWheelsSelected, Cars::resetDailyComputer,
                        Cars::dailyLastComputerSelected};
const LentCar kWeekEndCar{GMS::weekEndRandomCarSelected, GMS::weekEndRandomWheelsSelected,
                          Cars::resetWeekEndComputer, Cars::weekEndLastComputerSelected};

const SoloChallenge kQuarterMile{SoloChallenge::kTime, TimeAttackPanel::timeToBeat, &CarUpgrades::record};
const SoloChallenge kHalfMile{SoloChallenge::kTime, TimeAttackMilePanel::timeToBeat,
                              &CarUpgrades::recordMile};
const SoloChallenge kTo100{SoloChallenge::kTo100, AccelerationAttackPanel::accelerationTimeToBeat,
                           &CarUpgrades::recordTo100};
const SoloChallenge kTopSpeed{SoloChallenge::kSpeed, SpeedAttackPanel::speedToBeat,
                              &CarUpgrades::recordSpeed};

// ---------------------------------------------------------------- the events

// clang-format off
std::vector<MapEvent> mapEvents = {
    {.name = "Races", .isChosen = &Map::menuRace, .zone = kTier, .icon = "race",
     .shortTitle = [](int) { return Tr("Race"); }, .explanation = AboutRaces,
     .strip = MapEvent::kTierStrip, .opponent = Opponent::Stranger,
     .money = &GMS::moneyBet, .prize = nullptr, .book = &EventResult::Race,
     .hasStakes = true},
    {.name = "Ladder", .isChosen = &Map::menuLadder, .zone = kTier, .icon = "up", .explanation = AboutLadder,
     .counters = &GMS::ladderCurrentChallenger, .total = &GMS::ladderTotalChallengers,
     .strip = MapEvent::kTierStrip, .opponent = Opponent::OfLadder,
     .look = Look<Design::ladderLastComputerDesign, Design::ladderDesign>,
     .drawAnew = [] { Cars::ResetComputerBody(Cars::resetLadderComputer); }, .startsWithClick = true,
     .money = &GMS::ladderBet, .prize = nullptr, .medal = kGold,
     .endText = "EventCompleteLadderMainText", .report = Report::LadderDone},
    {.name = "Tournament", .isChosen = &Map::menuTournament, .zone = kTier, .icon = "versus",
     .text = "TournamentPanelMainText",
     .counters = &GMS::tournamentCurrentChallenger, .total = &GMS::tournamentTotalChallengers,
     .strip = MapEvent::kTierStrip, .opponent = Opponent::OfTournament,
     .look = Look<Design::tournamentLastComputerDesign, Design::tournamentDesign>,
     .drawAnew = [] { Cars::ResetComputerBody(Cars::resetTournamentComputer); },
     .prize = nullptr, .medal = kSilver,
     .endText = "EventCompleteTournamentMainText", .endTitle = "TournamentCompleted",
     .book = &EventResult::Tournament,
     .forfeit = LostEventPanel::LeaveTournament, .forfeitText = "QuitTournamentMainText"},
    {.name = "Championship", .isChosen = &Map::menuMV, .zone = kTier, .icon = "10",
     .explanation = AboutChampionship,
     .counters = &GMS::mvCurrentChallenger, .total = &GMS::mvTotalChallengers,
     .strip = MapEvent::kTierStrip, .opponent = Opponent::NextOfTier,
     .look = Look<Design::mvLastComputerDesign, Design::mvDesign>,
     .prize = nullptr, .medal = kGold,
     .endText = "EventCompleteChampionshipMainText", .endTitle = "ChampionshipCompleted",
     .book = &EventResult::Championship,
     .forfeit = LostEventPanel::LeaveChampionship, .forfeitText = "QuitMVMainText",
     .opensTiers = true},
    {.name = "TierCup", .isChosen = &Map::menuTier, .zone = kTier, .icon = "cup",
     .shortTitle = [](int tier) { return Tr("Tier") + " " + std::to_string(tier); }, .explanation = AboutTierCup,
     .counters = &GMS::tierCurrentChallenger, .total = &GMS::tierTotalChallengers,
     .strip = MapEvent::kTierStrip, .opponent = Opponent::NextOfTier,
     .look = Look<Design::tierLastComputerDesign, Design::tierDesign>, .refusal = WantsTier,
     .money = &GMS::tierBet, .prize = nullptr, .medal = kGold,
     .endText = "EventCompleteTierMainText", .report = Report::TierCupDone},

    {.name = "DailyChallenge", .isChosen = &Map::menuDaily, .zone = kSpecial, .icon = "calendar",
     .text = "DailyPanelMainText",
     .counter = &GMS::dailyCurrentChallenger, .total = &GMS::dailyTotalChallengers,
     .rating = 2, .drawAnew = [] { Cars::resetDailyComputer = true; }, .lentCar = &kDailyCar,
     .startsWithClick = true,
     .money = &GMS::dailyBet, .prize = &DailyChallengePanel::randomReward,
     .stepText = "EventCompleteDailyMainText", .book = &EventResult::Daily,
     .totalDone = &GMS::totalDailyDone, .isOver = &Results::dailyCompleted,
     .forfeit = EventResult::PassChallenger, .forfeitText = "QuitDailyMainText",
     .isOnline = true,
     .rest = MapEvent::Rest{GMS::dailyChallengeDone, Time::daily, GMS::dailyTimeInterval,
                            &Push::ScheduleLocalDailyNotification},
     .showInterstitial = &DailyChallengePanel::showInterstitial, .loadsAd = true,
     .iconNumber = &GMS::day, .isQuiet = true},
    {.name = "WeekEndChallenge", .isChosen = &Map::menuWeekEnd, .zone = kSpecial, .icon = "star",
     .text = "WeekEndPanelMainText",
     .counter = &GMS::weekEndCurrentChallenger, .total = &GMS::weekEndTotalChallengers,
     .rating = 2, .drawAnew = [] { Cars::resetWeekEndComputer = true; }, .lentCar = &kWeekEndCar,
     .startsWithClick = true,
     .prize = &WeekEndChallengePanel::randomReward, .medal = kGold,
     .stepText = "EventCompleteWeekEndMainText", .endText = "EventCompleteWeekEndCompleteMainText",
     .book = &EventResult::WeekEnd, .totalDone = &GMS::totalWeekEndDone, .isOver = &Results::weekEndCompleted,
     .isOnline = true, .isOpen = &GMS::isWeekEnd, .closedText = DaysToWeekEnd,
     .isDone = &GMS::weekEndChallengeDone,
     .showInterstitial = &WeekEndChallengePanel::showInterstitial, .clicksFirst = true},
    {.name = "CarAttack", .isChosen = &Map::menuCarAttack, .zone = kSpecial, .icon = "wholecar",
     .text = "CarAttackPanelMainText",
     .counter = &GMS::carAttackCurrentChallenger, .total = &GMS::carAttackTotalChallengers,
     .rating = 2, .opponent = Opponent::InWantedCar,
     .look = Look<Design::carAttackLastComputerDesign, Design::carAttackDesign>,
     .drawAnew = [] { Cars::resetCarAttackComputer = true; }, .refusal = WantsCar,
     .prize = &CarAttackPanel::randomReward,
     .stepText = "EventCompleteCarAttackMainText",
     .totalDone = &GMS::totalCarAttackDone, .isOver = &Results::carAttackCompleted,
     .forfeit = EventResult::PassChallenger, .forfeitText = "QuitCarAttackMainText",
     .isOnline = true,
     .rest = MapEvent::Rest{GMS::carChallengeDone, Time::carAttack, GMS::carChallengeTimeInterval,
                            &Push::ScheduleLocalCarAttackNotification},
     .showInterstitial = &CarAttackPanel::showInterstitial, .isQuiet = true},

    {.name = "TimeAttack", .isChosen = &Map::menuTimeAttack, .zone = kChallenge, .icon = "timer",
     .text = "TimeAttackPanelMainText",
     .counter = &GMS::timeAttackCurrentChallenger, .total = &GMS::timeAttackTotalChallengers,
     .solo = &kQuarterMile, .opponent = Opponent::Last,
     .tokens = &GMS::timeAttackPrize, .medal = kGold,
     .stepText = "EventCompleteTimeAttackMainText", .endText = "EventCompleteTimeAttackCompletedMainText",
     .report = Report::TimeAttackChallengeDone, .isOver = &ResultsSolo::timeAttackCompleted},
    {.name = "TimeAttackMile", .isChosen = &Map::menuTimeAttackMile, .zone = kChallenge, .icon = "timer",
     .text = "TimeAttackMilePanelMainText",
     .counter = &GMS::timeAttackMileCurrentChallenger, .total = &GMS::timeAttackMileTotalChallengers,
     .solo = &kHalfMile, .opponent = Opponent::Last, .startsWithClick = true,
     .tokens = &GMS::timeAttackMilePrize, .medal = kGold,
     .stepText = "EventCompleteTimeAttackMileMainText",
     .endText = "EventCompleteTimeAttackMileCompletedMainText",
     .report = Report::TimeAttackMileChallengeDone, .isOver = &ResultsSolo::timeAttackMileCompleted},
    {.name = "AccelerationAttack", .isChosen = &Map::menuAccelerationAttack, .zone = kChallenge, .icon = "gauge",
     .explanation = AboutAccelerationAttack,
     .counter = &GMS::accelerationAttackCurrentChallenger, .total = &GMS::accelerationAttackTotalChallengers,
     .solo = &kTo100, .opponent = Opponent::Last,
     .tokens = &GMS::accelerationAttackPrize, .medal = kGold,
     .stepText = "EventCompleteAccelerationAttackMainText",
     .endText = "EventCompleteAccelerationAttackCompletedMainText",
     .report = Report::AccelerationAttackChallengeDone, .isOver = &ResultsSolo::accelerationAttackCompleted},
    {.name = "SpeedAttack", .isChosen = &Map::menuSpeedAttack, .zone = kChallenge, .icon = "wind",
     .explanation = AboutSpeedAttack,
     .counter = &GMS::speedAttackCurrentChallenger, .total = &GMS::speedAttackTotalChallengers,
     .solo = &kTopSpeed, .opponent = Opponent::Last,
     .tokens = &GMS::speedAttackPrize, .medal = kGold,
     .stepText = "EventCompleteSpeedAttackMainText", .endText = "EventCompleteSpeedAttackCompletedMainText",
     .report = Report::SpeedAttackChallengeDone, .isOver = &ResultsSolo::speedAttackCompleted},

    {.name = "GhostAttack", .isChosen = &Map::menuGhostAttack, .zone = kChallenge, .icon = "ghost",
     .text = "GhostAttackPanelMainText",
     .counter = &GMS::ghostAttackCurrentChallenger, .total = &GMS::ghostAttackTotalChallengers,
     .strip = MapEvent::kOnlineStrip, .rating = 3, .opponent = Opponent::Ghost,
     .prize = &GhostAttackPanel::randomReward, .tokens = &GMS::ghostAttackPrize, .medal = kSilver,
     .stepText = "EventCompleteGhostAttackMainText", .endText = "EventCompleteGhostAttackCompletedMainText",
     .totalDone = &GMS::totalGhostDone, .isOver = &Results::ghostAttackCompleted,
     .isOnline = true,
     .rest = MapEvent::Rest{GMS::ghostAttackDone, Time::ghost, GMS::ghostAttackTimeInterval,
                            &Push::ScheduleLocalGhostNotification, 6},
     .showInterstitial = &GhostAttackPanel::showInterstitial, .loadsAd = true},
    {.name = "CosmeticAttack", .isChosen = &Map::menuCosmeticAttack, .zone = kChallenge, .icon = "palette",
     .text = "CosmeticAttackPanelMainText", .shortTitle = [](int) { return Tr("Cosmetic"); },
     .counter = &GMS::cosmeticAttackCurrentChallenger, .total = &GMS::cosmeticAttackTotalChallengers,
     .strip = MapEvent::kOnlineStrip, .rating = 3,
     .drawAnew = CosmeticAttackPanel::RandomizeCosmeticRequirements,
     .refusal = [] { return Tr("CosmeticRequirementMainText"); },
     .tokens = &GMS::cosmeticAttackPrize, .medal = kGold,
     .stepText = "EventCompleteCosmeticAttackMainText",
     .endText = "EventCompleteCosmeticAttackCompletedMainText",
     .totalDone = &GMS::totalCosmeticDone, .isOver = &Results::cosmeticAttackCompleted,
     .isOnline = true,
     .rest = MapEvent::Rest{GMS::cosmeticAttackDone, Time::cosmetic, GMS::cosmeticAttackTimeInterval,
                            &Push::ScheduleLocalCosmeticNotification, 6},
     .showInterstitial = &CosmeticAttackPanel::showInterstitial, .loadsAd = true},
    {.name = "TuneAttack", .isChosen = &Map::menuTuneAttack, .zone = kChallenge, .icon = "specs",
     .text = "TuneAttackPanelMainText", .shortTitle = [](int) { return Tr("Tune"); },
     .counter = &GMS::tuneAttackCurrentChallenger, .total = &GMS::tuneAttackTotalChallengers,
     .strip = MapEvent::kOnlineStrip, .rating = 3,
     .look = Look<Design::tuneAttackLastComputerDesign, Design::tuneDesign>,
     .drawAnew = TuneAttackPanel::RandomizeTuneRequirements,
     .refusal = [] { return Tr("TuneRequirementMainText"); },
     .tokens = &GMS::tuneAttackPrize, .medal = kGold,
     .stepText = "EventCompleteTuneAttackMainText", .endText = "EventCompleteTuneAttackCompletedMainText",
     .totalDone = &GMS::totalTuneDone, .isOver = &Results::tuneAttackCompleted,
     .isOnline = true,
     .rest = MapEvent::Rest{GMS::tuneAttackDone, Time::tune, GMS::tuneAttackTimeInterval,
                            &Push::ScheduleLocalTuneNotification, 7},
     .doneText = "Completed",
     .showInterstitial = &TuneAttackPanel::showInterstitial, .loadsAd = true},
    {.name = "ManualAttack", .isChosen = &Map::menuManualAttack, .zone = kChallenge, .icon = "transmission",
     .text = "ManualAttackPanelMainText",
     .counter = &GMS::manualAttackCurrentChallenger, .total = &GMS::manualAttackTotalChallengers,
     .strip = MapEvent::kOnlineStrip, .opponent = Opponent::Last, .refusal = WantsManualGearbox,
     .tokens = &GMS::manualAttackPrize, .medal = kGold,
     .stepText = "EventCompleteManualAttackMainText", .endText = "EventCompleteManualAttackCompletedMainText",
     .isCounted = false},

    {.name = "Multiplayer", .isChosen = &Map::menuMultiPlayer, .zone = "Online", .icon = "person",
     .text = "MultiplayerPanelMainText",
     .opponent = Opponent::Last,
     .isOnline = true, .isMultiplayer = true,
     .isOpen = &GMS::multiplayerAvailable, .closedText = [] { return "<uppercase>" + Tr("NotAvailable"); }},
    {.name = "NewChallenger", .isChosen = &Map::menuChallenger, .zone = kChallenge, .icon = "versus",
     .prize = &NewChallengerPanel::randomReward, .stepText = "EventCompleteNewChallengerMainText",
     .book = &EventResult::NewChallenger,
     .forfeit = [] { Map::menuChallenger = GMS::openNewChallenger = false; },
     .forfeitText = "QuitNewChallengerMainText"},
};
// clang-format on
}  // namespace

std::vector<MapEvent>& MapEvent::All() { return mapEvents; }

const MapEvent& MapEvent::Named(std::string_view name) {
  for (auto& event : All())
    if (event.name == name) return event;
  throw std::out_of_range("there is no event " + std::string(name));
}

const MapEvent* MapEvent::Chosen() {
  for (auto& event : All())
    if (*event.isChosen) return &event;
  return nullptr;
}

const MapEvent& MapEvent::Entered() {
  if (auto* event = Chosen()) return *event;
  throw std::logic_error("no event of the map is chosen");
}

const LentCar* MapEvent::CarLent() {
  auto* event = Chosen();
  return event ? event->lentCar : nullptr;
}

int* MapEvent::Next() const { return counters ? &(*counters)[GMS::currentStage] : counter; }
bool MapEvent::IsLast() const { return total && *Next() == *total; }
int MapEvent::Challenger(int tier) const { return counters ? (*counters)[tier] : counter ? *counter : 0; }

float MapEvent::Progress(int tier) const { return total ? float(Challenger(tier) - 1) / float(*total) : 0.f; }

bool MapEvent::IsComplete(int tier) const {
  if (IsDone()) return true;
  if (opensTiers) return GMS::stage > tier;
  return total && Challenger(tier) > *total;
}

bool MapEvent::CanEnter(int tier) const {
  bool isAhead = opensTiers && GMS::stage < tier;  // The tier was bought ahead of the career.
  return IsOpen() && !isAhead && !IsComplete(tier);
}

bool MapEvent::IsOffline() const {
  return isMultiplayer ? !MyLobbyManager::HasNetwork() : isOnline && !GMS::internetConnection;
}

std::string MapEvent::Title() const { return Tr(name); }
std::string MapEvent::ShortTitle(int tier) const { return shortTitle ? shortTitle(tier) : Title(); }
std::string MapEvent::Explanation() const { return explanation ? explanation() : Tr(text); }
}  // namespace game
