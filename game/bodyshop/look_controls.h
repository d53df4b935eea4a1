#pragma once
#include <optional>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

// Controls that set one value of the look on show in the body shop. The scene names the value; when something
// else changes it, they show that, too.
namespace game {

// field="smoothness" min="0" max="1"; with from="5" the slider stands at 5 minus the value.
// A mark shows where `zero` is.
class LookSlider : public engine::Behaviour {
 public:
  engine::Setting<std::string> field{this, "field"};
  engine::Setting<float> from{this, "from"}, zero{this, "zero"};
  void Change(float place);
  void Created() override;
  void Frame() override;

 private:
  float& (*value)() = nullptr;
  engine::Ref<engine::Slider> slider;
  Wired<engine::Text> valueText{this, "sliderValue"};
  Wired<engine::Rectangle> zeroMark{this, "sliderZero"};
  float Turned(float x) const { return from > 0 ? from - x : x; }
};

class LookSwitch : public engine::Behaviour {
 public:
  engine::Setting<std::string> field{this, "field"};
  void Change(bool isOn);
  void Created() override;
  void Frame() override;

 private:
  bool& (*value)() = nullptr;
};

// A colour by its hue, its saturation and its brightness, and a row of colours that the player keeps.
class ColorPickerControl : public engine::Behaviour {
 public:
  engine::Setting<std::string> field{this, "field"};
  void PickShade();  // where the finger is in the box
  void PickHue(float place);
  void PresetSelect(int preset);
  void ReplacePresetColor();  // the chosen preset becomes the colour on show

  void Created() override;
  void Frame() override;

 private:
  Wired<engine::Control> shades{this, "shades"};
  Wired<engine::Image> pureColor{this, "pureColor"};
  Wired<engine::Rectangle> cursor{this, "shadeCursor"};
  Wired<engine::Slider> hues{this, "hues"};
  engine::WiredList<engine::Image> presets{this, "presets"};
  Wired<engine::Rectangle> presetSelectionImage{this, "presetSelectionImage"};
  Wired<engine::Object> createPresetImage{this, "createPresetImage"};

  engine::Color& (*value)() = nullptr;
  std::optional<engine::Color> last;              // as it was shown last
  float hue = 0, saturation = 0, brightness = 0;  // 0..1
  int presetNumberSelected = -1;
  std::vector<engine::Color> defaultColorPreset;  // as the scene has them
  std::string presetKey;                          // of those on show

  void Set(engine::Color color);
  void Pick();
  void LoadPresets();
};

}  // namespace game
