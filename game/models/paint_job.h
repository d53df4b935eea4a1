#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/material.h"

namespace game {
// What the body of a car wears: its paint, and three layers of decals over it.
struct PaintJob {
  engine::Color main, second;  // The second colour shows at grazing angles.
  float power = 0;             // of the second colour
  float metallic = 0, smoothness = 0.98f, coat = 0.5f;
  static constexpr int kOwnPicture = -1;  // instead of a number: a picture of the player's own
  int pattern = 0;                        // "Decals/CarPaint/CarPaint" + number instead of colours
  std::string ownPicture;                 // its file

  enum Layer { kComplete, kHood, kSide, kLayers };
  struct Decal {
    int number = 0;  // "Decals/Hood/Hood" + number
    engine::Color color;
    float metallic = 0, smoothness = 0.98f;
    engine::Vec2 offset{0};
    float scale = 1;
    std::string ownPicture;
  };
  std::array<Decal, kLayers> decals;

  void Put(engine::Material& body) const;  // Sets everything, the next two included.
  void RefreshTextures(engine::Material& body) const;
  void LogoPlacement(engine::Material& body) const;
  // Slot 0 is the pattern and 1 + layer a decal. Returns null if the file can't be read.
  static std::shared_ptr<engine::Texture> OwnPicture(int slot, const std::string& file);
  static void SetOwnPicture(int slot, const std::string& file, std::shared_ptr<engine::Texture> picture);
  static void ForgetOwnPicture(int slot);  // The next use reads the file again.
  static PaintJob Stock(int car);          // The paint that the car's model comes with.
  static bool HasStripes(int car);         // Whether the factory paints black ones on its hood.
  // The colours of a pattern ("CarPaint") or decal ("Complete").
  static std::vector<engine::Color> ColorsOf(const std::string& kind, int number);
};
}  // namespace game
