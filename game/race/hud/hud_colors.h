#pragma once
#include "engine/core/math.h"

namespace game {
// What the read-outs of a race say with colour.
struct HudColors {
  using Color = engine::Color;
  static constexpr Color white = Color::Hex(0xF4F5F7);   // on, at rest
  static constexpr Color accent = Color::Hex(0x00CAFF);  // the player's, or the moment to act
  static constexpr Color muted = Color::Hex(0x9AA3B2);
  static constexpr Color dim = Color::Hex(0x7C828C);    // off
  static constexpr Color amber = Color::Hex(0xFFB02E);  // a word of warning
  static constexpr Color red = Color::Hex(0xFF5247);    // false start, over the limit
};
}  // namespace game
