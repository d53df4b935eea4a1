#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/camera.h"
#include "engine/graphics/mesh.h"
#include "engine/storage/picture.h"

namespace engine {
// Full-screen effects over the 3D view, under the interface.
struct ScreenEffects {
  inline static float bloom = 0.6f, vignette = 0.25f, grain = 0, saturation = 1, contrast = 1, exposure = 1;
  inline static float radialBlur = 0, blur = 0, chromaticAberration = 0, motionBlur = 0, depthOfField = 0;
  inline static float focusDistance = 8;
  inline static float speedLines = 0, rain = 0, pixelate = 0;
  inline static Color tint;
  inline static std::shared_ptr<Texture> blurMask;         // white: blurred, black: sharp
  inline static std::shared_ptr<Texture> vignettePicture;  // laid over the edges
};

// The same code draws into a window, off screen and, in tests, not at all.
class Renderer {
 public:
  enum Mode { kWindow, kOffscreen, kNone };
  static bool Open(Mode mode, int width = 1280, int height = 720, const std::string& title = "");
  static void Close();
  static Mode CurrentMode();
  static std::string Card();  // that draws; "": none
  static void Draw();         // cameras by depth, then the canvases; shows the picture in a window
  static Picture ReadBack();  // the picture drawn last
  static Picture ReadBack(const Texture& target);
  static bool PumpEvents();              // the window's input goes to Input; false: it was closed
  static void Upload(const Mesh& mesh);  // ahead of the first use
  static void WarmUp(const std::string& collection);  // shaders of a collection, a few per frame
  static bool IsWarm(const std::string& collection);
  static void SetResolutionScale(float scale);  // of the 3D view, 0.5..1
  static void SetQuality(int level);            // 0 low .. 3 high
  static int Quality();

  struct Figures {
    int drawCalls = 0, triangles = 0;
    size_t textureBytes = 0, meshBytes = 0;
  };
  static const Figures& LastFrame();
};
}  // namespace engine
