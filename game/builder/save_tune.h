#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/ui/costs.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"

namespace game {

// Tracks the changes to the installed build, and runs the dialog that keeps or drops them. Nothing is
// charged; the prices only decide what counts as a change.
class SaveTune : public engine::Behaviour {
 public:
  inline static engine::Ref<SaveTune> inst;

  inline static std::array<float, CreateCar::kSections> cost{};
  inline static float totalTuneCost = 0;
  static constexpr float kCounts = 1;  // A cost above this counts as a change.
  void TotalCost();
  static float Cost(int value);  // Returns the cost of that value's change.
  // Returns the sum of the steps after `start` up to `current`, where step n costs n times `cost`.
  static float Accumulation(int maxNumberOfUpgrades, int start, int current, int cost);

  void OpenSaveTune();
  void AcceptNewTune();
  void CancelNewTune();  // If the player is leaving, this drops the changes.
  void CloseOnlySaveTune();
  void CancelSaveTune();  // The back key. If the player is leaving, the changes wait for the next visit.
  void InAppSaveTune();

  void Created() override { inst = this; }
  void Frame() override;
  void Destroyed() override;

 private:
  engine::Wired<engine::Animator> dialog{this, "SaveTuneDialog"};
  engine::Wired<engine::Text> cancelText{this, "SaveTuneCancel"};
  engine::Wired<engine::Costs> cancelButton{this, "SaveTuneCancel"};
  engine::Wired<engine::Object> closeOnlyButton{this, "SaveTuneClose"};
  static void LogHeightPrice();
  void NewTunePaid();
  void ShowChanges();
  void Close();
};

}  // namespace game
