#pragma once
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace engine {
// A program from content/shaders/NAME.glsl:
//   #include "light.glsl"                  anywhere
//   uniform float _Glossiness = 0.5;       a property and its value for materials that don't set it
//   varying vec3 vPlace;                   out of the vertex stage, into the fragment stage
//   #vertex ... #fragment ...              what stands before them belongs to both
// "NAME:WORD=3:OTHER" is the same file with WORD and OTHER defined.
class Shader {
 public:
  struct Uniform {
    std::string name;
    unsigned type = 0;
    int location = -1, count = 1, unit = -1;
    std::vector<float> standard;  // The default value from the shader file.
    std::vector<float> current;   // The value last sent to the program.
  };
  std::string name;
  unsigned program = 0;  // It is compiled on first use.
  std::vector<Uniform> uniforms;
  bool hasParts = false;  // It draws several parts of a mesh at once; see surface.glsl.

  // Optional features, compiled as variants, because a software renderer pays even for a branch not taken.
  enum Feature {
    kTextured = 1,
    kMirrored = 2,
    kMasts = 4,
    kPassing = 8,
    kDiffuseTier = 16,
    kBumpTier = 32,
    kUngraded = 64,
    kShaded = 128
  };
  Shader& With(unsigned features);  // Returns the variant with those features, as far as the file uses them.
  unsigned mentions = 0;            // The features that the file uses.
  Shader* variants[256] = {};

  // A faulty or missing shader is logged once and replaced by a conspicuous placeholder.
  static Shader& Named(const std::string& name);
  static void Forget();  // Call this when the GL context is closed.

  void Use();
  Uniform* Find(std::string_view name);
  void Set(std::string_view name, const float* values, int count);
  void Set(std::string_view name, float value) { Set(name, &value, 1); }
  void Set(std::string_view name, Vec4 value) { Set(name, &value.x, 4); }
  void Set(std::string_view name, const Mat4& value) { Set(name, &value[0][0], 16); }
  void Set(Uniform& uniform, const float* values, int count);

 private:
  void Prepare();
};
}  // namespace engine
