#pragma once
#include <functional>
#include <string>

#include "engine/core/behaviour.h"

namespace engine {
// What a control in a scene file calls: press="NextMode", "GarageStage.NextMode" or "SelectPart(2)". The
// behaviour is looked for when the event comes: on the control's object, outward from there, then anywhere. A
// value in brackets wins over the one that comes with the event (a slider's, a toggle's).
struct Handlers {
  static std::function<void(const Value&)> Resolve(Object& from, const std::string& expression);
};
}  // namespace engine
