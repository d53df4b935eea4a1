#include "game/race/results/results_detail_panel.h"

#include "game/hub/shared/colors_and_sprites.h"
#include "game/online/race/multiplayer_results.h"
#include "game/online/race/multiplayer_wait_script.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/gear_change_slider.h"
#include "game/race/results/results.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(ResultsDetailPanel, ToggleDetails, ShowGraph)

namespace {
// Says how much more than usual a factor pays.
std::string PercentageTitle(const std::string& key, float factor) {
  auto title = Tr(key);
  int percent = int(engine::RoundHalfEven((factor - 1) * 100));
  if (percent < 1) return title;
  return title + GMS::ColorToHexForRichText(ColorsAndSprites::specColors[2]) + " (+" +
         std::to_string(percent) + " %)</color>";
}
}  // namespace

void ResultsDetailPanel::ToggleDetails() { ResultsScreen::inCharge->ToggleDetails(); }

void ResultsDetailPanel::ButtonSound() { GameSounds::EntrySound(); }

void ResultsDetailPanel::ShowGraph(int number) {
  ButtonSound();
  object().GetInChildren<GearChangeSlider>()->ShowGraph(number);
}

void ResultsDetailPanel::Enabled() {
  object().rectangle->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
}

void ResultsDetailPanel::Refreshed() { GMS::isMultiPlayer ? RefreshMVPoints() : ShowRace(); }

void ResultsDetailPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition,
                      ResultsScreen::inCharge->showMoreDetails, true, GMS::upDownPanelSpeed);
  waitText->text = GMS::isMultiPlayer ? MultiplayerWaitScript::BottomLine() : "";
}

// Text fields beyond the last row are left empty.
void ResultsDetailPanel::Show(const std::vector<Row>& rows, Texts& titles, Texts& values) {
  for (size_t i = 0; i < titles.size(); ++i) {
    titles[i]->text = i < rows.size() ? rows[i].title : "";
    values[i]->text = i < rows.size() ? rows[i].value : "";
  }
}

void ResultsDetailPanel::ShowRace() {
  auto& race = *Results::inst;
  auto& bonus = race.bonus;
  auto part = [](const std::string& title, int money) { return Row{title, Results::EarnedText(money)}; };
  std::vector<Row> parts{part(Tr("Launch"), bonus.launch),
                         part(Tr("ShiftBonus"), bonus.shift),
                         part(Tr("ProjectCar"), bonus.playerCar),
                         part(Tr("Manual"), bonus.manual),
                         part(Tr("Nitro") + " " + Tr("NitroSaved"), bonus.nitro),
                         part(Tr("Distance"), int(bonus.distance)),
                         part(Tr("Time"), int(bonus.time)),
                         part(Tr("DualWin"), bonus.duo)};
  Show(parts, titles, values);

  Show({RefreshBonusTotal(race), RefreshMoneyTotal(race), RefreshTotalXp(race)}, totalTitles, totalValues);
}

ResultsDetailPanel::Row ResultsDetailPanel::RefreshBonusTotal(const Results& race) {
  return {PercentageTitle("Bonus", race.bonusCurrencyMultiplicator * race.doubleBonusGain),
          Results::EarnedText(race.BonusTotal())};
}

ResultsDetailPanel::Row ResultsDetailPanel::RefreshMoneyTotal(const Results& race) {
  return {PercentageTitle("Money", race.bonusCurrencyMultiplicator), Results::EarnedText(race.MoneyTotal())};
}

ResultsDetailPanel::Row ResultsDetailPanel::RefreshTotalXp(const Results& race) {
  return {PercentageTitle("ExperienceText", race.bonusXpMultiplicator * race.doubleXpGain), race.XpText()};
}

void ResultsDetailPanel::RefreshMVPoints() {
  const Row experience{Tr("ExperienceText"), GMS::ColorToHexForRichText(ColorsAndSprites::xpColor) + "--"};
  if (GMS::lanMode) {  // A private race pays nothing.
    Show({{Tr("Launch"), "--"}, {Tr("ShiftBonus"), "--"}}, titles, values);
    Show({{Tr("Bonus"), "--"}, {Tr("Money"), "--"}, experience}, totalTitles, totalValues);
    return;
  }
  using Online = MultiplayerResults;
  auto points = [](int number) {
    return GMS::ColorToHexForRichText(ColorsAndSprites::mvPointColor) + "<sprite=points>" +
           std::to_string(number);
  };
  Show({{Tr("Time"), points(Online::inst->mvPointsGain2)},
        {Tr("Distance"), points(Online::inst->mvPointsGain)}},
       titles, values);
  Show({{Tr("Bonus"), points(Online::mvPointsCombined)},
        {PercentageTitle("ParticipationText", GMS::mvPointsGainBonus),
         points(Online::multplayerGainsPointsCombinedWithBonus)},
        experience},
       totalTitles, totalValues);
}

}  // namespace game
