/*
 * Fills a page with the player's totals and best results and a card for each car that has raced.
 * Refreshed rebuilds everything, cards included; after that Frame renews the time played once a
 * second and, during a drive, the records and the cards already there. The page and the cards both
 * pack their results into a Records value, so one function formats them alike. Labels are found by
 * name, a line's name plus Value or Title, so the names here and in the layout must agree.
 */
#include "game/services/leader_boards_home.h"

#include "engine/core/clock.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_set_up.h"
#include "game/car/car_timer.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/records/car_upgrades.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
using engine::Object, engine::Text;
BEHAVIOUR(LeaderBoardsHome, ShowLeaderboards, ShowAchievements, ShowEveryPlay)
BEHAVIOUR(LeaderBoardsIndividualRecords)

namespace {
constexpr const char* kNothing = "--";
constexpr float kRefreshTime = 1;  // seconds

// Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
std::string Whole(float value) { return std::to_string(int(engine::RoundHalfEven(value))); }

// A speed of 0 means that there is no record yet.
std::string Speed(float kph) { return kph > 0 ? Whole(kph * GMS::speedConversion) : kNothing; }

// A record that still has its initial value is shown as a placeholder.
std::string Time(float time, float none) { return time < none ? GMS::Format(time) : kNothing; }

std::string TimeAndSpeed(float time, float none, float kph) {
  return time < none ? GMS::Format(time) + " @ " + Speed(kph) : kNothing;
}

void Show(Object& panel, const std::string& line, const std::string& value) {
  // The label is used without a check, so a new line needs its label in the layout first.
  engine::FindNear(panel, line + "Value")->Get<Text>()->text = value;
}

void ShowTitle(Object& panel, const std::string& line, const std::string& title, const std::string& unit) {
  engine::FindNear(panel, line + "Title")->Get<Text>()->text =
      title + "\n<size=16>" + GMS::SpecUnitString(unit);
}

// Callers fill this by position and every member is a float, so a wrong order would compile
// unnoticed. The mile members are shown on the line for 804 m or half a mile. The value that
// stands for no reaction time travels along, because the page and the cards take it from different
// constants.
struct Records {
  float quarter, quarterSpeed, mile, mileSpeed, reaction, noReaction, to100, speed;
};

void Show(Object& panel, const Records& best) {
  auto mile = [](const char* part) { return part + Tr("mile"); };
  ShowTitle(panel, "quarter", GMS::kph ? "402 m" : mile("1/4 "), "s @ " + GMS::speedText);
  ShowTitle(panel, "half", GMS::kph ? "804 m" : mile("1/2 "), "s @ " + GMS::speedText);
  ShowTitle(panel, "reaction", Tr("Reaction"), "s");
  ShowTitle(panel, "acceleration", GMS::generalAccelerationText, "s");
  ShowTitle(panel, "topSpeed", Tr("MaxSpeed"), GMS::speedText);
  // The trap speed is shown only along with a time; without one the whole line is a placeholder.
  Show(panel, "quarter", TimeAndSpeed(best.quarter, CarUpgrades::kNoRecord, best.quarterSpeed));
  Show(panel, "half", TimeAndSpeed(best.mile, CarUpgrades::kNoRecordMile, best.mileSpeed));
  Show(panel, "reaction", Time(best.reaction, best.noReaction));
  Show(panel, "acceleration", Time(best.to100, CarUpgrades::kNoRecordTo100));
  Show(panel, "topSpeed", Speed(best.speed));
}
}  // namespace

void LeaderBoardsHome::Created() {
  inst = this;
  // Lines for events beyond the player's highest stage are hidden. With a maxStage of 6 the first
  // two stay and tuneAttack goes.
  for (auto& [line, tier] : {std::pair{"ghostAttack", 6}, {"cosmeticAttack", 6}, {"tuneAttack", 7}})
    if (GMS::maxStage < tier) engine::FindNear(object(), std::string(line) + "Line")->SetActive(false);
}

void LeaderBoardsHome::Refreshed() {
  ShowTotals();
  ShowRecords();
  ShowCars();
  // With the timer at 0, the next Frame updates at once instead of a second later.
  updateTimer = 0;
}

void LeaderBoardsHome::Frame() {
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = kRefreshTime;
  Show(object(), "maxTimePlayed", GMS::FormatHours(GMS::totalTimePlayed));
  if (!GMS::drive) return;  // There, records fall while the page is open.
  ShowRecords();
  // This renews existing cards only. A car that sets its first record gets its card at the next
  // full refresh.
  for (auto& card : cars->GetAllInChildren<LeaderBoardsIndividualRecords>(false)) card->Refreshed();
}

void LeaderBoardsHome::ShowTotals() {
  // Wins and losses are both shown against their sum: 30 wins and 10 losses read 30 / 40 and 10 /
  // 40.
  std::string ofAll = " / " + std::to_string(GMS::wins + GMS::loses);
  auto amount = [](engine::Color color, const char* sprite, const std::string& value) {
    return GMS::ColorToHexForRichText(color) + "<sprite=" + sprite + ">" + value;
  };
  using Palette = ColorsAndSprites;
  // The first of each pair is the line's name, to which Show adds Value.
  const std::pair<const char*, std::string> lines[] = {
      {"wins", std::to_string(GMS::wins) + ofAll},
      {"loses", std::to_string(GMS::loses) + ofAll},
      {"winningStreak", std::to_string(GMS::recordWinningStreak)},
      {"tournament", std::to_string(GMS::tournamentWins)},
      {"daily", std::to_string(GMS::totalDailyDone)},
      {"carAttack", std::to_string(GMS::totalCarAttackDone)},
      {"weekEnd", std::to_string(GMS::totalWeekEndDone)},
      {"ghostAttack", std::to_string(GMS::totalGhostDone)},
      {"cosmeticAttack", std::to_string(GMS::totalCosmeticDone)},
      {"tuneAttack", std::to_string(GMS::totalTuneDone)},
      {"maxMoney", amount(Palette::rewardFontColor[0], "money", GMS::CurrencyFormat(GMS::maxMoney))},
      {"maxToken", amount(Palette::rewardFontColor[1], "tokens", GMS::CurrencyFormat(GMS::maxToken))},
      {"maxMvPoint", amount(Palette::mvPointColor, "points", std::to_string(GMS::maxMvPoints))},
      {"maxExperience", GMS::ColorToHexForRichText(Palette::xpColor) + Whole(GMS::xp)}};
  for (auto& [line, value] : lines) Show(object(), line, value);
  // These titles have no unit below them, so they are set here by their full names and not through
  // ShowTitle.
  for (auto& [line, what] :
       {std::pair{"maxTokenTitle", "TokensNoCapText"}, {"maxMvPointTitle", "MVPointsText"}})
    engine::FindNear(object(), line)->Get<Text>()->text = Tr("MaxMVPointsTitleText") + " " + Tr(what);
  ShowTitle(object(), "maxExperience", Tr("ExperienceText"), "xp");
  ShowTitle(object(), "maxTimePlayed", Tr("MaxTimePlayedTitleText"), "h:m:s");
}

void LeaderBoardsHome::ShowRecords() {
  // The order must follow the members of Records.
  Show(object(), {CarTimer::recordTime, CarTimer::recordTrapSpeed, CarTimer::recordTimeMile,
                  CarTimer::recordTrapSpeedMile, CarTimerReaction::reactionRecord,
                  CarTimerReaction::kNoRecord, CarTimerTo100::recordTo100, CarControleScript::speedRecord});
}

// Only cars that have raced get a card.
void LeaderBoardsHome::ShowCars() {
  while (!carRecords->Children().empty()) carRecords->Children().back()->DestroyNow();
  // Both ends count: 0 is the player's own car, the others are the catalogue's. The old cards were
  // destroyed at once and not at the end of the frame, so the list holds only new ones when it is
  // tested below.
  for (int number = 0; number <= kCatalogueCars; ++number)
    if (CarUpgrades::Of(number).recordSpeed > 0)
      engine::Templates::Create("UI/SubSelection/CarRecords", carRecords.Get())->name =
          LeaderBoardsIndividualRecords::CardName(number);
  // Without any card the whole section disappears, heading included.
  GMS::SetActiveSafe(cars, !carRecords->Children().empty());
}

void LeaderBoardsHome::ShowLeaderboards() {
  GameSounds::EntrySound();
  if (GMS::internetConnection)
    MV2AchievementsAndLeaderboards::ShowLeaderboards();
  else
    InstantiatePanel::connectionPanel.Show();
}

void LeaderBoardsHome::ShowAchievements() {
  GameSounds::EntrySound();
  if (GMS::internetConnection)
    MV2AchievementsAndLeaderboards::ShowAchievements();
  else
    InstantiatePanel::connectionPanel.Show();
}

// The name is what ties a card to its car: ShowCars writes it and Records reads it back. Car 0
// gives PlayerCarPanel, car 12 gives Car12Panel.
std::string LeaderBoardsIndividualRecords::CardName(int carNumber) {
  return carNumber == 0 ? "PlayerCarPanel" : "Car" + std::to_string(carNumber) + "Panel";
}

void LeaderBoardsIndividualRecords::Records() {
  // Each possible name is compared, so no number has to be parsed out of the text. A name that
  // fits no car leaves carNumber as it was.
  for (int number = 0; number <= kCatalogueCars; ++number)
    if (object().name == CardName(number)) carNumber = number;
  auto& car = CarUpgrades::Of(carNumber);
  carNameText->text = CarSetUp::CarName(carNumber);
  carImage->texture = engine::Texture::LoadIfThere("ChassisImages/Car" + std::to_string(carNumber));
  // A car without a picture gets no image at all, rather than an empty one.
  carImage->enabled = carImage->texture != nullptr;
  Show(object(), {car.record, car.recordTrapSpeed, car.recordMile, car.recordMileTrapSpeed,
                  car.recordReaction, CarUpgrades::kNoRecordReaction, car.recordTo100, car.recordSpeed});
}
}  // namespace game
