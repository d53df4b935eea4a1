#pragma once
#include "engine/ui/costs.h"
#include "game/garage/garage_stage.h"

namespace game {

// The garage's check-out dialog, which also tracks the pending changes. Only kits cost money.
class SaveTuneRegularCar : public engine::Behaviour {
 public:
  using TuneValues = GarageStage::PerPart<float>;
  inline static engine::Ref<SaveTuneRegularCar> inst;

  inline static TuneValues tuneCost{};  // How far each value has moved; above 1 it counts as changed.
  inline static int tuneOnlyTotalCost = 0;
  static int TotalTuneCost();                  // Returns the price of all browsed kits.
  bool IsChange(int part, float value) const;  // A trace beside the installed value is none.

  TuneValues startTune{}, defaultTune{};  // The installed and the factory values.
  bool startChecking = false;             // The car's record has filled them in.

  void PayNewTuneNow();
  void AcceptPayNow();
  void CancelNewTune();
  void CloseOnlySaveTune();
  void RefreshPrices();

  void Created() override { inst = this; }
  void Destroyed() override;

 private:
  engine::Wired<engine::Animator> dialog{this, "SaveTuneDialog"};
  engine::Wired<engine::Costs> cancelButton{this, "SaveTuneCancel"};
  engine::Wired<engine::Text> acceptButtonText{this, "SaveTuneAccept"}, cancelText{this, "SaveTuneCancel"};
  engine::Wired<engine::Text> titleText{this, "SaveTuneTitle"}, mainText{this, "SaveTuneMainText"};
  engine::Wired<engine::Object> closeOnlyButton{this, "SaveTuneClose"};
  engine::WiredList<engine::Text> difTexts{this, "SaveTuneDifText"};
  void ShowChanges();
  void NewTunePaid();
};

}  // namespace game
