#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// A button for one of the mechanic's boosts. It is offered during the intro, and the boost lasts for one
// race.
class RaceBoost : public engine::Behaviour {
 public:
  enum TypeOfBoost { torque, grip, shift };
  engine::Setting<TypeOfBoost> typeOfBoost{this, "typeOfBoost"};
  bool boostUsed = false;

  void RaceBoostButton();

  void Started() override;
  void Frame() override;

 protected:
  engine::Wired<engine::Text> boostCountText{this, "boostCountText"}, bonusText{this, "bonusText"};

  std::string BoostCountText() const;
  virtual void GetBoost();
  virtual void Deactivate();
  virtual bool IsAwaitedByTutorial() const;

 private:
  engine::Wired<engine::Object> panelToHideTheRest{this, "panelToHideTheRest", false};
  engine::Wired<engine::Image> boostEffect{this, "boostEffect"};

  static bool CheckifWeCanGiveBoost() { return true; }  // Boosts are unlimited.
  void GiveBoost() const;
  void LeaveTutorialStep();
};

}  // namespace game
