#pragma once
#include "game/career/menu_template_panel.h"

namespace game {

// The online race on the world map: for ranked points against anybody, or a private one against a friend.
class MultiplayerPanel : public MenuTemplatePanel {
 public:
  inline static engine::Ref<MultiplayerPanel> inst;

  void LanMode();
  void WorldModeRanked();
  void ChangedDistance(bool isQuarterMile);
  void RefreshBonusText();
  void GoRace() override { GoRaceMultiplayer(); }
  void GoRaceMultiplayer();
  void CloseMultiplayer() { Close(); }

  void Created() override { inst = this; }
  void Enabled() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Image> worldRankedImage{this, "WorldRankedButton"}, lanImage{this, "PrivateButton"};
  engine::Wired<engine::Image> quarterMileImage{this, "OnlineQuarterMileButton"},
      mileImage{this, "OnlineMileButton"};
  engine::Wired<engine::Text> quarterMileText{this, "OnlineQuarterMileButton"},
      mileText{this, "OnlineMileButton"};
  engine::Wired<engine::Text> modeText{this, "onlineModeText"}, difficultyText{this, "difficultyText"},
      rankMatchSpecialText{this, "rankMatchSpecialText"};
  int maintenanceSubscription = 0, lastRegion = -1;

  void Progress() override;
  Requirement Required() override;
  void ChangedMode(bool isLanMode);
  static void ChangeRegion(int region);
  static void CheckRequirement();
  static void EnterRace();
};

}  // namespace game
