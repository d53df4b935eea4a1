#pragma once
#include "engine/core/behaviour.h"
#include "game/hub/shared/effect_manager.h"

namespace game {

// Plays the entrance effects of a screen's panels: of its open page, of the menu at the left and of its tabs.
// The panels are made from UI/parts/Forming.
class UI_PanelControlScript : public engine::Behaviour {
 public:
  inline static bool canStartEffect = false;  // The screen is ready for them.

  int Order() const override { return -1; }  // A panel is hidden in the frame in which it opens.
  void Frame() override;
  void Disabled() override { canStartEffect = false; }

 private:
  static constexpr int kClosed = -1;
  struct Entry {
    engine::Wired<EffectManager> effect;
    int shown = kClosed;  // Which of its pages is open.
  };
  Entry panelEffectArray[3] = {{{this, "SubMenuPanel", false}},
                               {{this, "SubSelectionPage", false}},
                               {{this, "MainSelectionPanel", false}}};
  bool isReady = false;

  static int OpenPage();
};

}  // namespace game
