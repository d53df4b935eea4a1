#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
class Results;

// Breaks down the payout of a race, or the ranked points of an online race, beside the telemetry graphs.
class ResultsDetailPanel : public engine::Behaviour {
 public:
  void ToggleDetails();
  void ShowGraph(int number);
  static void ButtonSound();

  void Enabled() override;
  void Refreshed() override;
  void Frame() override;

 private:
  struct Row {
    std::string title, value;
  };
  using Texts = engine::WiredList<engine::Text>;
  Texts titles{this, "detailTitle"}, values{this, "detailValue"};
  engine::Wired<engine::Text> waitText{this, "detailsWaitText"};  // The panel covers the one in the results.
  Texts totalTitles{this, "totalTitle"}, totalValues{this, "totalValue"};

  void ShowRace();
  static Row RefreshBonusTotal(const Results& race);
  static Row RefreshMoneyTotal(const Results& race);
  static Row RefreshTotalXp(const Results& race);
  void RefreshMVPoints();
  static void Show(const std::vector<Row>& rows, Texts& titles, Texts& values);
};

}  // namespace game
