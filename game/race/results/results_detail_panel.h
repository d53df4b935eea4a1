#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Breaks down the payout of a race, or the ranked points of an online race, beside the telemetry graphs.
class ResultsDetailPanel : public engine::Behaviour {
 public:
  void ToggleDetails();  // closes it
  void ShowGraph(int number);
  static void ButtonSound();

  void Enabled() override;
  void Frame() override;

 private:
  struct Row {
    std::string title, value;
  };
  using Texts = engine::WiredList<engine::Text>;
  Texts titles{this, "detailTitle"}, values{this, "detailValue"};
  Texts totalTitles{this, "totalTitle"}, totalValues{this, "totalValue"};

  void ShowRace();
  void RefreshMVPoints();
  static void Show(const std::vector<Row>& rows, Texts& titles, Texts& values);
};

}  // namespace game
