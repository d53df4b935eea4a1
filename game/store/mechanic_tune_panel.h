#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// Offers mechanic boosts where there is a shop: after a losing streak, or when the top bar sets
// GMS::openMechanicTune.
class MechanicTunePanel : public engine::Behaviour {
 public:
  void AcceptMechanicTune();
  void CancelMechanicTune();

  void Started() override;
  void Frame() override;
  void Destroyed() override { CancelMechanicTune(); }

 private:
  engine::Wired<engine::Animator> anim{this, "MechanicTunePanel"};
  engine::Wired<engine::Text> countDownText{this, "MechanicTuneCountText"},
      descriptionText{this, "MechanicTuneDescriptionText"};
  engine::Wired<engine::Object> acceptButton{this, "AcceptMechanicTune"};
};
}  // namespace game
