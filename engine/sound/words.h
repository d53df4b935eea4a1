#pragma once
#include <string>
#include <vector>

#include "engine/sound/synth.h"

// Parses the text format of sounds and music.
namespace engine::synth {
using Words = std::vector<std::string>;
// "440", "a4", "3x" (times the pitch) or "2..5" (random in that range).
float Number(const std::string& text, float pitch, Noise& chance);
}  // namespace engine::synth
