#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/costs.h"
#include "engine/ui/widgets.h"

namespace game {

// The body shop's checkout dialog. It also opens when the player leaves with unpaid changes.
class SaveCustom : public engine::Behaviour {
 public:
  inline static engine::Ref<SaveCustom> inst;

  struct Cost {
    int tokens = 0, medals = 0;
    bool IsNothing() const { return tokens == 0 && medals == 0; }
    std::string Text() const;
  };
  static Cost CostOf(int item);  // Takes a ShopItem::Kind.
  static Cost TotalCost();

  void OpenSaveCustom();
  void AcceptNewCustom();
  void CancelSaveCustom();
  void CloseOnlySaveCustom();

  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::Wired<engine::Object> panel{this, "saveCustomPanel"}, closeOnlyButton{this, "SaveCustomClose"},
      leaveWarning{this, "SaveCustomWarning"};
  engine::Wired<engine::Animator> dialog{this, "SaveCustomDialog"};
  engine::Wired<engine::Costs> cancelButton{this, "SaveCustomCancel"};
  engine::Wired<engine::Text> acceptButtonText{this, "SaveCustomAccept"},
      cancelText{this, "SaveCustomCancel"}, lockedText{this, "SaveCustomLocked"};  // What isn't installed.
};

}  // namespace game
