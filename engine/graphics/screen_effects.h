#pragma once
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/listed.h"
#include "engine/graphics/material.h"

// Full-screen effects over the 3D view, under the interface. Effects draws them all in as few passes as it
// can.
namespace engine {
// The effects that every scene has.
struct ScreenEffects {
  enum Tonemapper { kNeutral, kAces };
  inline static bool colorGrading = true;  // Without it, light is shown as it is and bright parts clip.
  inline static Tonemapper tonemapper = kAces;
  inline static bool antialiasing = true;
  inline static float bloom = 0.6f, exposure = 1;
  inline static float focusDistance = 8;  // What is this far from the camera stays sharp in Blur_8Samples.
};

// The settings of an effect that a scene adds to its profile by the effect's menu entry:
//   <effect menu="Brenvolt/Pixelate" _Pixelate="0.2" on="false"/>
class ScreenEffect : public Listed<ScreenEffect> {
 public:
  struct Parameter {
    const char* property;  // Its name in the shader and in scene files.
    const char* label;
    std::variant<float*, Color*, std::shared_ptr<Texture>*> value;
    float max = 1;  // A number ranges from 0 to this; 0 means that it has no range.
  };
  std::string menu;
  bool active = true;
  virtual std::vector<Parameter> Parameters() = 0;

  // Returns the effect of that kind that is to be drawn, or null.
  template <class T>
  static T* Active() {
    for (auto* effect : All())
      if (auto* found = dynamic_cast<T*>(effect); found && found->active && found->activeAndEnabled())
        return found;
    return nullptr;
  }
};

struct MaskedBlur : ScreenEffect {
  float _BlurDistance = 0.2f;
  std::shared_ptr<Texture> _Mask;  // White is blurred and black stays sharp.
  std::vector<Parameter> Parameters() override;
};

// Blurs the whole view evenly.
struct Blur_4Samples : MaskedBlur {};

// Blurs what lies before and behind the focus distance.
struct Blur_8Samples : MaskedBlur {
  float streaming = 0;  // This share of the blur streams away from the middle, as on a road at speed.
};

struct Pixelate : ScreenEffect {
  float _Pixelate = 0;
  std::vector<Parameter> Parameters() override;
};

struct Vignette : ScreenEffect {
  std::shared_ptr<Texture> _Vignette;  // It is laid over the view by its alpha.
  std::vector<Parameter> Parameters() override;
};

// Drops and mist on the lens.
struct Rain : ScreenEffect {
  std::shared_ptr<Texture> _DistortTexture;  // One drop: refraction in red and green, highlights in blue.
  float _DistortIntensity = 0.05f;
  std::shared_ptr<Texture> _Condensation;  // Its red channel says where the lens mists up.
  float _CondensationIntensity = 0.1f;
  std::shared_ptr<Texture> _RainMask;  // Drops land only where it is white.
  float _Speed = 0.4f;
  float wetness = 1;  // The weather scales the drops and the mist with this.
  std::vector<Parameter> Parameters() override;
};

struct Grayscale : ScreenEffect {
  float blend = 0.5f;
  std::vector<Parameter> Parameters() override;
};

struct SpeedLines : ScreenEffect {
  Color _Color;
  std::shared_ptr<Texture>
      _FlipbookSprite;  // Each frame has one value for each of 256 lines around the view.
  float _Columns = 4, _Rows = 8;
  float _Speed = 5;  // Rows of the flipbook per second.
  std::vector<Parameter> Parameters() override;
};
}  // namespace engine
