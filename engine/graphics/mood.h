#pragma once
#include <string>

#include "engine/core/math.h"

namespace engine {
// The uniform block that all shaders share. content/shaders/frame.glsl has the same fields in the same order.
struct FrameBlock {
  Mat4 viewProjection{1};  // of places relative to the eye
  Vec4 eye{0}, screen{0};
  Vec4 sunAt{0, 1, 0, 0}, sun{0}, sky{0}, ground{0};
  Vec4 keyAt{0, 1, 0, 0}, key{0}, carSky{0}, carGround{0};
  Vec4 fog{0}, fogFar{0, 1, 0, 0};
  Vec4 mastLight{0}, masts{40, 8, 0, 0};
  Vec4 asphalt{0.07f}, verge{0.1f}, lines{0.65f}, wet{0};
  Vec4 zenith{0}, horizon{0}, low{0}, glow{0}, accent{1}, clouds{0};
  Vec4 tone{0};
  Vec4 bars[2]{Vec4(0), Vec4(0)};
  Vec4 lampAt[4]{}, lampLight[4]{}, lampTo[4]{};
};

// The lighting of a location, from content/moods.xml.
class Mood {
 public:
  FrameBlock light;
  bool indoors = false;
  std::string sky;  // The name of the sky's shader.
  static Mood& Named(const std::string& name);
  // Return the cube maps for reflections (blurrier with each mip level) and for the outdoor sky. They are
  // baked on first use, while `light` is the current uniform block.
  unsigned Surroundings();
  unsigned Dome();
  void SetTone(Vec4 curve);  // The sky is baked again when the tone curve changes.

 private:
  void Bake();
  unsigned surroundings = 0, dome = 0;
  int context = 0;
};
}  // namespace engine
