#pragma once
#include "engine/storage/picture.h"

namespace game {
struct ImageHelpers {
  // Returns `top` blended over `bottom`, with straight alpha. Throws std::logic_error if their sizes differ.
  static engine::Picture AlphaBlend(const engine::Picture& bottom, const engine::Picture& top);
};
}  // namespace game
