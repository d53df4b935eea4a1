#pragma once
#include "game/career/menu_template_panel.h"

namespace game {
// Twenty races for those who change gears themselves.
class ManualAttackPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, true}; }
  void Progress() override;
};
}  // namespace game
