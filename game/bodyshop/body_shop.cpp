#include "game/bodyshop/body_shop.h"

#include <cmath>

#include "game/bodyshop/car_logos.h"
#include "game/state/gms.h"

namespace game {
namespace {

// Sliders are told apart by tenths.
bool Same(float shown, float installed) {
  auto tenths = [](float value) { return std::nearbyint(double(value) * 10); };
  return tenths(shown) == tenths(installed);
}
bool Same(engine::Color a, engine::Color b) {
  engine::Vec4 d(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
  return glm::dot(d, d) < 1e-10f;
}
bool SameFinish(bool isMetallic, bool wasMetallic, float metallic, float hadMetallic, float smooth,
                float wasSmooth) {
  return isMetallic == wasMetallic && (!isMetallic || Same(metallic, hadMetallic)) && Same(smooth, wasSmooth);
}
const CarLogos& Installed() { return CarLogos::Of(GMS::carSelected); }

}  // namespace

void BodyShop::ShowDecal(int number) {
  const DecalLook& installed = Installed().decals[decals];
  const DecalLook place = number == installed.logoNumber ? installed : DecalLook{};
  DecalLook& now = shown.decals[decals];
  now.logoNumber = number;
  now.xValue = place.xValue, now.yValue = place.yValue, now.sValue = place.sValue;
  bool isColored = decals == PaintJob::kComplete && number >= 3 && number <= 9;
  now.canColor = !isColored && number != PaintJob::kOwnPicture;
}

bool BodyShop::IsDecalInstalled(PaintJob::Layer layer) {
  const DecalLook &now = shown.decals[layer], &installed = Installed().decals[layer];
  bool isOwn = now.logoNumber == PaintJob::kOwnPicture;
  if (isOwn && !PaintJob::OwnPicture(1 + layer, now.customImagePath)) return true;  // nothing to install
  if (now.logoNumber != installed.logoNumber) return false;
  if (now.logoNumber == 0) return true;
  if (isOwn ? now.customImagePath != installed.customImagePath
            : now.canColor && !Same(now.logoColor, installed.logoColor))
    return false;
  return Same(now.xValue, installed.xValue) && Same(now.yValue, installed.yValue) &&
         Same(now.sValue, installed.sValue) &&
         SameFinish(now.canUseMetallicPaint, installed.canUseMetallicPaint, now.metallicValue,
                    installed.metallicValue, now.smoothnessValue, installed.smoothnessValue);
}

bool BodyShop::IsSpoilerInstalled() {
  const CarLook &now = shown, &installed = Installed();
  if (now.spoilerNumber != installed.spoilerNumber) return false;
  if (now.spoilerNumber < 1) return true;
  return Same(now.spoilerOffSetZValue, installed.spoilerOffSetZValue) &&
         Same(now.spoilerOffSetYValue, installed.spoilerOffSetYValue) &&
         Same(now.spoilerScaleValue, installed.spoilerScaleValue) &&
         now.carToSpoilerPaint == installed.carToSpoilerPaint &&
         (now.carToSpoilerPaint ||
          (Same(now.spoilerColor, installed.spoilerColor) &&
           SameFinish(now.canUseSpoilerMetallicPaint, installed.canUseSpoilerMetallicPaint,
                      now.spoilerMetallicValue, installed.spoilerMetallicValue, now.spoilerSmoothnessValue,
                      installed.spoilerSmoothnessValue)));
}

}  // namespace game
