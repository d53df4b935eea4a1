#include "game/records/car_look.h"

#include <algorithm>

namespace game {
namespace {

using engine::Color;

struct Coat {
  Color main, second;
  float power, opacity, metallic;
  bool isMetallic = true;
};
constexpr Coat kCoats[] = {
    {{0.55f, 0.55f, 0.55f}, {0.151f, 0.151f, 0.151f}, 0.7f, 1, 0.2f, false},  // the project car
    {{0.941f, 0.941f, 0.941f}, {0.17f, 0.17f, 0.17f}, 0.7f, 0.6f, 0.1f},      // 1
    {{0.167f, 0.223f, 0.3f}, {0.024f, 0.078f, 0.15f}, 0.7f, 0.838f, 0.1f},
    {{0.849f, 0.052f, 0.052f}, {0.406f, 0, 0}, 0.7f, 0.65f, 0, false},
    {{0.236f, 0.236f, 0.236f}, {0, 0, 0}, 0.7f, 1, 0, false},
    {{0, 0.42f, 1}, {0, 0.04f, 0.5f}, 0.5f, 1, 0.1f},
    {{0.709f, 0, 0}, {0.03f, 0, 0.391f}, 0.7f, 1, 0.15f},  // 6
    {{0.6f, 0.496f, 0.374f}, {0.4f, 0.248f, 0.16f}, 0.7f, 1, 0},
    {{0, 0.582f, 0.699f}, {0, 0.135f, 0.15f}, 0.7f, 1, 0.2f},
    {{0.941f, 0.941f, 0.941f}, {0.17f, 0.17f, 0.17f}, 0.7f, 0.96f, 0.1f},
    {{0.94f, 0.94f, 0.94f}, {0.17f, 0.17f, 0.17f}, 0.7f, 1, 0.1f},
    {{0.203f, 0.261f, 0.349f}, {0.105f, 0.144f, 0.199f}, 0.7f, 0.957f, 0.5f},  // 11
    {{0, 0.42f, 1}, {0, 0.04f, 0.5f}, 0.5f, 1, 0.1f},
    {{0.234f, 0.234f, 0.234f}, {0, 0, 0}, 0.7f, 1, 0.6f},
    {{1, 0.667f, 0}, {1, 0.767f, 0}, 0.5f, 1, 0.3f},
    {{0.794f, 0.479f, 0.479f}, {0.255f, 0, 0}, 0.9f, 1, 0, false},
    {{0.8f, 0, 0}, {0.368f, 0, 0}, 0.7f, 0.65f, 0.2f},  // 16
    {{0.94f, 0.94f, 0.94f}, {0.17f, 0.17f, 0.17f}, 0.7f, 1, 0.1f},
    {{0.75f, 0, 0}, {0.6f, 0, 0}, 0.7f, 0.9f, 0.2f},
    {{0.922f, 0.974f, 1}, {1, 1, 1}, 0.7f, 0.6f, 0.3f},
    {{0.358f, 0.358f, 0.358f}, {0.179f, 0.179f, 0.179f}, 0.6f, 1, 0.4f},
    {{0.8f, 0, 0}, {0.368f, 0, 0}, 0.7f, 1, 0.2f},  // 21
    {{1, 0.468f, 0}, {0.57f, 0.216f, 0}, 0.5f, 1, 0},
    {{0.765f, 0.228f, 0.228f}, {0, 0.507f, 0.8f}, 0.5f, 1, 0.2f},
    {{0.094f, 0.933f, 0.103f}, {0, 0.736f, 0.16f}, 0.7f, 1, 0.7f},
    {{0.406f, 0.406f, 0.406f}, {0.264f, 0.264f, 0.264f}, 0.5f, 1, 0.2f},
    {{0.406f, 0.406f, 0.406f}, {0.264f, 0.264f, 0.264f}, 0.5f, 1, 0.2f},  // 26
};

}  // namespace

CarLook CarLook::Factory(int car) {
  const Coat& coat = kCoats[car < int(std::size(kCoats)) ? car : 1];  // Later cars are painted like car 1.
  CarLook look;
  look.carColor = look.spoilerColor = coat.main;
  look.secondaryColor = coat.second;
  look.secondaryColorPower = coat.power;
  look.secondaryColorOpacity = coat.opacity;
  look.canUseMetallicPaint = coat.isMetallic;
  look.metallicValue = look.spoilerMetallicValue = coat.metallic;
  return look;
}

PaintJob CarLook::Body() const {
  PaintJob job;
  job.main = carColor;
  job.second = canUseSecondaryColor ? Lerp(carColor, secondaryColor, secondaryColorOpacity) : carColor;
  job.power = canUseSecondaryColor ? secondaryColorPower : 0;
  job.metallic = canUseMetallicPaint ? metallicValue : 0;
  job.smoothness = smoothnessValue;
  job.coat = coatSmoothnessValue;
  job.pattern = carPaintLogoNumber;
  job.ownPicture = carPaintCustomImagePath;
  for (int layer = 0; layer < PaintJob::kLayers; ++layer) {
    const DecalLook& from = decals[layer];
    PaintJob::Decal& to = job.decals[layer];
    to.number = from.logoNumber;
    to.ownPicture = from.customImagePath;
    to.color = from.canColor ? from.logoColor : Color();
    to.metallic = from.canUseMetallicPaint ? from.metallicValue : 0;
    to.smoothness = from.smoothnessValue;
    to.scale = from.sValue;
    engine::Vec2 shift(-from.xValue, from.yValue);
    float centering = (1 - from.sValue) * 0.5f;  // A decal is scaled about its middle.
    to.offset = centering + (layer == PaintJob::kSide ? -shift : shift);
  }
  return job;
}

PaintJob CarLook::Spoiler() const {
  PaintJob job;
  if (carToSpoilerPaint) {
    job = Body();
    job.decals = {};
  } else {
    job.main = job.second = spoilerColor;
    job.metallic = canUseSpoilerMetallicPaint ? spoilerMetallicValue : 0;
    job.smoothness = spoilerSmoothnessValue;
  }
  return job;
}

}  // namespace game
