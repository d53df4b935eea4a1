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
  static void SetIcon(Picture icon);  // The desktop shows it for the window.
  static void Close();
  static Mode CurrentMode();
  static std::string Card();  // Name of the GPU; empty if there is none.
  static void Draw();         // Draws the cameras by depth, then the canvases, and presents the frame.
  static Picture ReadBack();  // Returns the frame drawn last.
  static Picture ReadBack(const Texture& target, bool withAlpha = false);
  static bool PumpEvents();  // Feeds the window's events to Input; false once it is closed.
  static void WarmUp(const std::string& collection);  // Queues its materials; IsWarm() draws one per call.
  static bool IsWarm(const std::string& collection);

  static glm::ivec2 ScreenSize();  // In pixels.
  static int RefreshRate();        // Of the display; 60 if it is not known.
  static void SetVerticalSync(bool isOn);
  static void SetFullScreen(bool isOn);
  static void SetResolutionScale(float scale);  // Scales the 3D view on the screen, but not camera textures.
  static float ResolutionScale();
  static void SetQuality(int level);  // Picks a preset of quality_preset.h, from 0 to kBestQuality.
  static int Quality();
  enum ShaderTier { kDiffuse, kBump, kStandard };  // The shaders get it as TIER.
  static void SetShaderTier(ShaderTier tier);
  static ShaderTier CurrentShaderTier();
  // Seconds that the GPU needs for about as much shading as one frame of a race at the highest quality.
  static float TimeTestFrame();

  struct Figures {
    int drawCalls = 0, triangles = 0;
    long pixels = 0;       // The area of the 3D views and their reflections.
    long effectReads = 0;  // Texture reads of the full-screen effects.
    size_t textureBytes = 0, meshBytes = 0;
    float submitSeconds = 0, presentSeconds = 0;  // Issuing the frame, and waiting for the GPU.
  };
  static const Figures& LastFrame();
};
}  // namespace engine
