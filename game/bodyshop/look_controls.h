#pragma once
#include <optional>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

// Controls that each edit one value of the body shop's look. The scene names the value in `field`. They read
// it back in every frame, so they also show changes made elsewhere.
namespace game {

// With `maxScaleSlider` the slider is reversed, and stands at that number minus the value. A mark shows the
// position `zero`, from which the read-out counts.
class LookSlider : public engine::Behaviour {
 public:
  engine::Setting<std::string> field{this, "field"};
  engine::Setting<float> maxScaleSlider{this, "maxScaleSlider"}, zero{this, "zero"};
  void Change(float position);
  void Created() override;
  void Frame() override;

 private:
  float& (*value)() = nullptr;
  engine::Ref<engine::Slider> slider;
  engine::Vec2 placeBefore{0};  // The decal's: who tries another size and drags back finds it there again.
  Wired<engine::Text> valueText{this, "sliderValue"};
  Wired<engine::Rectangle> zeroMark{this, "sliderZero"};
  float Reversed(float x) const { return maxScaleSlider > 0 ? maxScaleSlider - x : x; }
};

class LookSwitch : public engine::Behaviour {
 public:
  engine::Setting<std::string> field{this, "field"};
  engine::Setting<std::string> amount{this, "amount"};  // The number that counts only while it is on.
  void Change(bool isOn);
  void Created() override;
  void Frame() override;

 private:
  bool& (*value)() = nullptr;
};

// A box for saturation and brightness, and a slider for the hue.
class ColorPickerControl : public engine::Behaviour {
 public:
  enum Channel { kRed, kGreen, kBlue, kAlpha, kHue, kSaturation, kBrightness, kChannels };
  engine::Setting<std::string> field{this, "field"};

  // All channels run from 0 to 1. Only hue, saturation and brightness change the car; the others just move
  // the picker.
  void AssignColor(int channel, float amount);
  void AssignColorByPreset(engine::Color preset);
  engine::Color CurrentColor() const { return current; }
  void PickShade();  // Reads the finger's position in the box.
  void PickHue(float position);

  void Created() override;
  void Frame() override;

 private:
  Wired<engine::Control> shades{this, "shades"};
  Wired<engine::Image> pureColor{this, "pureColor"};
  Wired<engine::Rectangle> cursor{this, "shadeCursor"};
  Wired<engine::Slider> hues{this, "hues"};

  engine::Color& (*value)() = nullptr;
  std::optional<engine::Color> last;  // The look's colour when the picker last read or wrote it.
  engine::Color current;
  float hue = 0, saturation = 0, brightness = 0;

  void RGBChanged();
  void HSVChanged();
};

// The swatches of the picker above it in the tree. The player can store colours in them. Each part of the car
// has its own set, which all cars share.
class ColorPickerPresets : public engine::Behaviour {
 public:
  void PresetSelect(int preset);
  void DisableSelectionImage() { presetNumberSelected = -1; }
  void ReplacePresetColor();  // Stores the picker's colour in the selected swatch.
  // These two change the swatches without storing them.
  void CreatePresetButton();  // Shows the first hidden swatch, in the picker's colour.
  void DefaultColorPreset();  // Restores the scene's colours.

  void Created() override;
  void Frame() override;

 private:
  WiredList<engine::Image> presets{this, "presets"};
  Wired<engine::Object> presetSelectionImage{this, "presetSelectionImage"},
      createPresetImage{this, "createPresetImage"};

  engine::Ref<ColorPickerControl> picker;
  int presetNumberSelected = -1;
  std::vector<engine::Color> defaultColorPreset;
  std::string presetKey;  // The preference key of the displayed set.

  void LoadColorArray();
  void RefreshColorArray();
};

}  // namespace game
