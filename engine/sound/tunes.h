#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/sound/patches.h"

namespace engine::synth {
// Music described by text; content/sounds/music.txt explains the format. A piece is rendered from its
// beginning, bar by bar, until `take` has enough.
struct Piece {
  float seconds;
  std::function<void(const std::function<bool(const Stereo&)>& take)> play;
};
std::map<std::string, Piece> ReadTunes(const std::string& text, const std::map<std::string, Patch>& drums);
}  // namespace engine::synth
