#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/camera.h"
#include "engine/graphics/mesh.h"
#include "engine/graphics/screen_effects.h"
#include "engine/storage/picture.h"

namespace engine {
// The same code draws into a window, off screen and, in tests, not at all.
class Renderer {
 public:
  enum Mode { kWindow, kOffscreen, kNone };
  static bool Open(Mode mode, int width = 1280, int height = 720, const std::string& title = "");
  static void Close();
  static Mode CurrentMode();
  static std::string Card();  // Name of the GPU; empty if there is none.
  static void Draw();         // cameras by depth, then the canvases; presents the frame in a window
  static Picture ReadBack();  // Returns the frame drawn last.
  static Picture ReadBack(const Texture& target);
  static bool PumpEvents();              // the window's input goes to Input; false: it was closed
  static void Upload(const Mesh& mesh);  // ahead of the first use
  static void WarmUp(const std::string& collection);  // shaders of a collection, a few per frame
  static bool IsWarm(const std::string& collection);

  static glm::ivec2 ScreenSize();  // in pixels, without the black bars
  static int RefreshRate();        // Of the display; 60 if it is not known.
  static void SetVerticalSync(bool isOn);
  static void SetFullScreen(bool isOn);
  static void SetResolutionScale(float scale);  // of the 3D view on the screen; textures keep their size
  static float ResolutionScale();
  static void SetQuality(int level);  // picks one of the presets of quality_preset.h, 0 low to 3 high
  static int Quality();
  enum ShaderTier { kDiffuse, kBump, kStandard };  // TIER in the shaders
  static void SetShaderTier(ShaderTier tier);
  static ShaderTier CurrentShaderTier();
  // Seconds that the GPU needs for about as much shading as one frame of a race at the highest quality.
  static float TimeTestFrame();

  struct Figures {
    int drawCalls = 0, triangles = 0;
    long pixels = 0;       // The area of the 3D views and their reflections.
    long effectReads = 0;  // Texture reads of the full-screen effects.
    size_t textureBytes = 0, meshBytes = 0;
    float submitSeconds = 0, presentSeconds = 0;  // spent on issuing the frame, and on waiting for the GPU
  };
  static const Figures& LastFrame();
};
}  // namespace engine
