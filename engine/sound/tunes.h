#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/sound/patches.h"

namespace engine::synth {
// Music described by text; the format is told in content/sounds/music.txt. Each piece plays from its
// beginning: it hands on bar after bar until `take` has enough.
struct Piece {
  float seconds;
  std::function<void(const std::function<bool(const Stereo&)>& take)> play;
};
std::map<std::string, Piece> ReadTunes(const std::string& text, const std::map<std::string, Patch>& drums);
}  // namespace engine::synth
