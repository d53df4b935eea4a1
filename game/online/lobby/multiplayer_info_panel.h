#pragma once
#include <functional>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The connection notice of online play. There is no queue: a new message replaces the one that is shown.
class MultiplayerInfoPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<MultiplayerInfoPanel> inst;

  static void Display(const std::string& info, const std::string& buttonInfo,
                      std::function<void()> buttonClbk, bool showbutton);
  static void CloseInfo();
  static bool IsShown() { return inst && inst->mainPanel->activeSelf(); }
  static void StopAutoConnect();

  void Press();
  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::Wired<engine::Object> mainPanel{this, "InfoMainPanel"}, buttonPanel{this, "singleButton"};
  engine::Wired<engine::Text> infoText{this, "infoText"}, buttonText{this, "singleButton"};
  std::function<void()> action;
};

}  // namespace game
