#include "game/garage/garage_exploded_parts_script.h"

#include <map>

#include "engine/core/clock.h"
#include "engine/graphics/renderables.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(GarageExplodedPartsScript)

namespace {
void ScaleModels(engine::Object& group, float scale, bool isVisible) {
  for (auto* model : group.Children()) {
    model->localScale = engine::Vec3(scale);
    model->Get<engine::MeshRenderer>()->enabled = isVisible;
  }
}
}  // namespace

void GarageExplodedPartsScript::Created() {
  const std::map<std::string, int> parts{{"EngineModelBoundingBox", CarPart::kEngine},
                                         {"TransmissionModel", CarPart::kTransmission},
                                         {"TireModel", CarPart::kTires},
                                         {"NitroModelBoundingBox", CarPart::kNitro}};
  for (auto* group : engine::FindNear(object(), "MainBoundingBox")->Children())
    if (group->name != "Ghost")
      groups.push_back({group, parts.contains(group->name) ? parts.at(group->name) : kAll});
}

void GarageExplodedPartsScript::Show(int part) {
  shown = part;
  for (auto& group : groups) ScaleModels(*group.object, 1, true);
}

void GarageExplodedPartsScript::LateFrame() {
  constexpr float kFollow = 36, kSmallest = 0.01f;
  float step = engine::Clock::deltaTime;
  for (auto& group : groups) {
    bool isLoose = group.part == kAll, isWanted = shown == kAll || shown == group.part;
    group.time = engine::Clamp01(group.time + (isWanted || isLoose ? step : -step));
    group.scale =
        engine::Lerp(group.scale, GMS::scaleCurve.Evaluate(group.time), engine::Clamp01(kFollow * step));
    // Loose models keep their size, but must not hide the part that is looked at.
    ScaleModels(*group.object, std::max(group.scale, kSmallest),
                group.scale > kSmallest && (isWanted || !isLoose));
  }
}

}  // namespace game
