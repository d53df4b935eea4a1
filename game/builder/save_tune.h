#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"

namespace game {

// The builder's account of what has changed since the build was paid last, and the dialog that settles it.
// Nothing is charged: the prices tell what counts as a change.
class SaveTune : public engine::Behaviour {
 public:
  inline static engine::Ref<SaveTune> inst;

  // By Build::Number, as it was paid last. It stays when the player takes the car for a test.
  inline static std::array<float, Build::kCount> start{};
  static void TakeStart();
  static bool IsStartKnown() { return start[Build::kBore] > 0; }

  inline static std::array<float, CreateCar::kSections> cost{};
  inline static float totalTuneCost = 0;
  static constexpr float kCounts = 1;  // A cost above this counts as a change.
  void TotalCost();
  static float Cost(int value);  // Returns the cost of that value's change.
  // The sum of all steps after `start` up to `current`: the first costs that much, the second twice that ...
  static float Accumulation(int maxNumberOfUpgrades, int start, int current, int cost);

  void OpenSaveTune();
  void AcceptNewTune();
  void CancelNewTune();  // If the player is leaving, this drops the changes.
  void CloseOnlySaveTune();
  void CancelSaveTune();  // the back key: the player stays, so that no change is lost
  void InAppSaveTune();

  void Created() override;
  void Frame() override;
  void Destroyed() override;

 private:
  engine::Wired<engine::Animator> dialog{this, "SaveTuneDialog"};
  engine::Wired<engine::Text> cancelText{this, "SaveTuneCancel"};
  engine::WiredList<engine::Text> titles{this, "changeTitle"}, before{this, "changeBefore"},
      changes{this, "change"};
  engine::Wired<engine::Object> closeOnlyButton{this, "SaveTuneClose"};
  void NewTunePaid();
  void CancelForTutorial();
  void ShowChanges();
  void Close();
};

}  // namespace game
