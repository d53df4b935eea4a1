#pragma once
#include "game/career/menu_template_panel.h"

namespace game {

// The online race on the world map: for ranked points against anybody, or a private one against a friend.
class MultiplayerPanel : public MenuTemplatePanel {
 public:
  void ChangedMode(bool isLanMode);
  void ChangedDistance(bool isQuarterMile);

 private:
  engine::Wired<engine::Image> worldRankedImage{this, "WorldRankedButton"}, lanImage{this, "PrivateButton"};
  engine::Wired<engine::Image> quarterMileImage{this, "OnlineQuarterMileButton"},
      mileImage{this, "OnlineMileButton"};
  engine::Wired<engine::Text> quarterMileText{this, "OnlineQuarterMileButton"},
      mileText{this, "OnlineMileButton"};
  engine::Wired<engine::Text> modeText{this, "onlineModeText"}, difficultyText{this, "difficultyText"};

  void Progress() override;
  void Start() override;
  Requirement Required() override;
  void Refresh();
};

}  // namespace game
