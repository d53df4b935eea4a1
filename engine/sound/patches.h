#pragma once
#include <map>
#include <string>

#include "engine/sound/synth.h"

namespace engine::synth {
// Sounds described by text; content/sounds/effects.txt explains the format.
std::map<std::string, Patch> ReadPatches(const std::string& text);
}  // namespace engine::synth
