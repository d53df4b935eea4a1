#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// Offers mechanic boosts where there is a shop: after a losing streak, or when the top bar opens it.
class MechanicTunePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<MechanicTunePanel> inst;

  void Open();
  void AcceptMechanicTune();
  void CancelMechanicTune();

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;

 private:
  engine::Wired<engine::Animator> anim{this, "MechanicTunePanel"};
  engine::Wired<engine::Text> countDownText{this, "MechanicTuneCountText"},
      descriptionText{this, "MechanicTuneDescriptionText"};
  engine::Wired<engine::Object> acceptButton{this, "AcceptMechanicTune"};
};
}  // namespace game
