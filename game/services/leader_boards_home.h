#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// The player's results and records: a tab of the menu at the left.
class LeaderBoardsHome : public engine::Behaviour {
 public:
  inline static engine::Ref<LeaderBoardsHome> inst;

  void ShowLeaderboards();
  void ShowAchievements();
  void ShowEveryPlay() {}  // The game has no service for replays.

  void Created() override;
  void Refreshed() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  engine::Wired<engine::Object> cars{this, "cars"}, carRecords{this, "carRecords"};
  float updateTimer = 0;
  void ShowTotals();
  void ShowRecords();
  void ShowCars();
};

// The card with one car's records. The name of its object says which: "PlayerCarPanel" or "Car1Panel" and up.
class LeaderBoardsIndividualRecords : public engine::Behaviour {
 public:
  static std::string CardName(int carNumber);
  void Refreshed() override { Records(); }

 private:
  int carNumber = 0;
  engine::Wired<engine::Image> carImage{this, "carImage"};
  engine::Wired<engine::Text> carNameText{this, "recordCarName"};
  void Records();
};
}  // namespace game
