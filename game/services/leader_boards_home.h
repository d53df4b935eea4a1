#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace game {
// The player's results and records: a tab of the menu at the left.
class LeaderBoardsHome : public engine::Behaviour {
 public:
  inline static engine::Ref<LeaderBoardsHome> inst;

  void ShowLeaderboards();
  void ShowAchievements();

  void Created() override;
  void Enabled() override;  // Refreshes everything, since results, units or language may have changed.
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  engine::Wired<engine::Object> cars{this, "cars"}, carRecords{this, "carRecords"};
  float updateTimer = 0;
  void ShowTotals();
  void ShowRecords();
  void ShowCars();
};
}  // namespace game
