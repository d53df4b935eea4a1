#pragma once
#include <array>
#include <string>

#include "game/models/paint_job.h"
#include "game/state/settings.h"

namespace game {

// How a car looks, in the parts that the body shop installs and stores by themselves. Patterns and decals are
// numbers: 0 none, -1 a picture of the player's own.

struct PaintColors {
  engine::Color carColor, secondaryColor;  // the second one shows where the body turns away
  bool canUseSecondaryColor = true;
  float secondaryColorPower = 0.7f, secondaryColorOpacity = 1;
  bool operator==(const PaintColors&) const = default;
};

struct PaintLook : PaintColors {
  bool canUseMetallicPaint = true;
  float metallicValue = 0, smoothnessValue = 1, coatSmoothnessValue = 0.5f;
  int carPaintLogoNumber = 0;  // a pattern in place of the colours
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
  bool carToSpoilerPaint = true;  // painted like the body; otherwise:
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
  int chassisNumber = 0;  // the body that the project car wears
  bool operator==(const CarLook&) const = default;

  PaintJob Body() const;
  PaintJob Spoiler() const;
  static CarLook Factory(int car);  // as it is delivered
};

}  // namespace game
