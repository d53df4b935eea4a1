#pragma once
#include <string>
#include <vector>

#include "engine/sound/synth.h"

// The little language in which sounds and music are written.
namespace engine::synth {
using Words = std::vector<std::string>;
// "440", "a4", "3x" (times the pitch), "2..5" (by chance)
float Number(const std::string& text, float pitch, Noise& chance);
}  // namespace engine::synth
