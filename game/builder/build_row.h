#pragma once
#include <limits>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"
#include "game/wired.h"

namespace game {

// A value on a page of the builder, by its name in the table: its text, a slider between two arrows or three
// choices, or the lock of a stage that is still to be reached.
class BuildRow : public engine::Behaviour {
 public:
  engine::Setting<std::string> value{this, "value"};
  void Plus() { Step(1); }
  void Minus() { Step(-1); }
  void Slide(float to);
  void SlideEnded();
  void Choose(int choice);

  void Created() override;
  void Refreshed() override;
  void Frame() override;

 private:
  Wired<engine::Text> titleText{this, "buildTitle"}, valueText{this, "buildValue"},
      lockText{this, "buildLock"};
  Wired<engine::Object> controls{this, "buildControls"};
  Wired<engine::Slider> slider{this, "buildSlider", false};
  Wired<engine::Text> plus{this, "plusButton", false}, minus{this, "minusButton", false};
  engine::WiredList<engine::Image> choices{this, "buildChoices", false};

  int number = 0;
  float shown = std::numeric_limits<float>::quiet_NaN();
  void Step(int by);
  void LockPanel();
  void ShowHideArrows();
  void TopGearColors();
  void DriveWheelTypeSelection();
};

// The Default, Reset and Help buttons below a page's values.
class BuildPage : public engine::Behaviour {
 public:
  engine::Setting<int> section{this, "section"};
  void Frame() override;

 private:
  Wired<engine::Object> defaultPanel{this, "defaultPanel"};
  Wired<engine::Button> resetButton{this, "resetPanel"};
};

}  // namespace game
