#pragma once
#include <map>
#include <string>

#include "engine/sound/synth.h"

namespace engine::synth {
// Sounds described by text; the format is told in content/sounds/effects.txt.
std::map<std::string, Patch> ReadPatches(const std::string& text);
}  // namespace engine::synth
