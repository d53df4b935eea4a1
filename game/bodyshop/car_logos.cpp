#include "game/bodyshop/car_logos.h"

#include "engine/graphics/camera.h"
#include "game/models/design.h"

namespace game {
void CarLogos::AddTo(engine::Object& carObject, int car) {
  auto body = carObject.Find("CarBodyWithWheels/CarBody");
  if (!body) return;
  Design design = DesignOf(PlanOf(car));
  auto& paint = body->Get<engine::MeshRenderer>()->OwnMaterial();
  paint.colors["_MainColor"] = design.paint;
  paint.colors["_SecondaryColor"] = design.secondPaint;
  paint.floats["_FresnelPower"] = 0.7f;
  paint.floats["_Metallic"] = design.metallic;
}
}  // namespace game
