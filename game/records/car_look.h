#pragma once
#include <array>
#include <string>

#include "game/models/paint_job.h"
#include "game/state/settings.h"

namespace game {

// A car's look, split into the groups that the body shop installs and stores separately. Patterns and decals
// go by number: 0 is none, and -1 is the player's own picture.

struct PaintColors {
  engine::Color carColor, secondaryColor;  // The second colour shows at grazing angles.
  bool canUseSecondaryColor = true;
  float secondaryColorPower = 0.7f, secondaryColorOpacity = 1;
  bool operator==(const PaintColors&) const = default;
};

struct PaintLook : PaintColors {
  bool canUseMetallicPaint = true;
  float metallicValue = 0, smoothnessValue = 1, coatSmoothnessValue = 0.5f;
  int carPaintLogoNumber = 0;  // A pattern replaces the colours.
  std::string carPaintCustomImagePath = Settings::defaultCustomImagePath;
  bool operator==(const PaintLook&) const = default;
};

struct DecalLook {
  int logoNumber = 0;
  bool canColor = true;  // False if the decal has colours of its own.
  engine::Color logoColor;
  float xValue = 0, yValue = 0, sValue = 1;  // Position and scale; a smaller S enlarges the image.
  bool canUseMetallicPaint = false;
  float metallicValue = 0, smoothnessValue = 1;
  std::string customImagePath = Settings::defaultCustomImagePath;
  bool operator==(const DecalLook&) const = default;
};

struct WheelLook {
  int wheelNumber = 1;
  engine::Color caliperColor{1, 0, 0}, wheelColor{0.15f, 0.15f, 0.15f};
  bool canUseWheelsMetallicPaint = false;
  float wheelMetallicValue = 0.25f, wheelSmoothnessValue = 0.5f;
  bool operator==(const WheelLook&) const = default;
};

struct SpoilerLook {
  int spoilerNumber = 0;
  bool carToSpoilerPaint = true;  // It wears the body's paint instead of the values below.
  engine::Color spoilerColor;
  bool canUseSpoilerMetallicPaint = false;
  float spoilerMetallicValue = 0, spoilerSmoothnessValue = 1;
  bool operator==(const SpoilerLook&) const = default;
};

// The offset from the model's own position in metres, and the relative size.
struct SpoilerPosition {
  float spoilerOffSetZValue = 0, spoilerOffSetYValue = 0, spoilerScaleValue = 0;
  bool operator==(const SpoilerPosition&) const = default;
};

struct CarLook : PaintLook, WheelLook, SpoilerLook, SpoilerPosition {
  std::array<DecalLook, PaintJob::kLayers> decals;
  int chassisNumber = 0;  // The project car's body.
  bool operator==(const CarLook&) const = default;

  PaintJob Body() const;
  PaintJob Spoiler() const;
  static CarLook Factory(int car);  // The car's default look.
};

}  // namespace game
