#include "engine/graphics/renderer.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <map>
#include <sstream>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/effects.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/shader.h"
#include "engine/graphics/view.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"

namespace engine {
namespace {
struct State {
  Renderer::Mode mode = Renderer::kNone;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  int openings = 0, width = 1280, height = 720;
  glm::ivec2 windowedSize{0};        // In pixels, from before the switch to full screen.
  bool isLeavingFullScreen = false;  // The window hasn't got that size back yet.
  bool wasNeverSmall = false;        // It was opened in full screen.
  bool wasMaximized = false;         // Before the switch to full screen.
  float scale = 1;
  bool still = true;  // This frame is a single screenshot.
  long lastFrame = -2;
  bool isNewScene = false;  // It has not been drawn yet.
  View view;
  int quality = kBestQuality;
  Renderer::ShaderTier tier = Renderer::kStandard;
  Effects effects{view.figures};
  gpu::Target screen, scene, resolved, finished;
  Renderer::Figures figures;
  std::map<std::string, std::vector<std::string>> warming;  // The materials of a collection that still wait.
};
State& Get() {
  static auto& state = *new State;  // Never freed, so that it outlives everything that draws.
  return state;
}

// The middle of the desktop for a window of that size, or for a smaller one of the same shape if it wouldn't
// fit. Some window managers put the title bar above the place that is asked for, others below it.
SDL_Rect FitToDesktop(int width, int height) {
  constexpr int kTitleBar = 40;
  SDL_Rect room{0, 0, width, height + 2 * kTitleBar};
  SDL_GetDisplayUsableBounds(0, &room);
  float scale = std::min({1.f, float(room.w) / float(width), float(room.h - 2 * kTitleBar) / float(height)});
  int w = int(float(width) * scale), h = int(float(height) * scale);
  return {room.x + (room.w - w) / 2, room.y + (room.h - h) / 2, w, h};
}

// Keys go by what is written on them, except on layouts without Latin letters, such as the Greek one: there
// P is where other layouts have it.
std::string KeyName(const SDL_Keysym& key) {
  if (key.sym == SDLK_AC_BACK) return "Escape";
  if (key.sym == SDLK_KP_ENTER) return "Return";
  bool isForeign = key.sym > 0x7f && !(key.sym & SDLK_SCANCODE_MASK);
  return isForeign ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
}

bool IsFullScreen(SDL_Window* window) { return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN; }

// Draws all cameras of one target at `scale` times its size, then the effects over them. Cameras without
// effects come last and stay sharp.
void DrawCameras(const std::vector<Camera*>& cameras, const gpu::Target& picture, float scale) {
  constexpr float kLeastScale = 0.3f, kSmallScale = 0.8f;
  auto& s = Get();
  auto& preset = kQualityPresets[s.quality];
  bool effects = std::any_of(cameras.begin(), cameras.end(), [](auto* camera) { return camera->effects; });
  scale = effects ? std::max(scale, kLeastScale) : 1;
  int samples = ScreenEffects::antialiasing && (!gpu::software || s.still) ? preset.samples : 0;
  bool smooth = effects && ScreenEffects::antialiasing && !samples;
  bool copy = effects && (smooth || Effects::NeedCopy());
  int width = int(float(picture.width) * scale), height = int(float(picture.height) * scale);

  // A small view gets its effects before it is enlarged; otherwise their pass enlarges it on the way.
  const gpu::Target* finished = &picture;
  if (scale < kSmallScale) {
    s.finished.Make(width, height, 0, true);
    finished = &s.finished;
  } else if (scale < 1) {
    copy = true;
  }
  const gpu::Target* drawn = finished;
  if (copy || samples) {
    s.scene.Make(width, height, samples, true);
    drawn = &s.scene;
  }
  drawn->Use();
  bool isOverlay = !cameras.empty() && cameras[0]->target && !cameras[0]->clearColor;
  glClearColor(0, 0, 0, isOverlay ? 0 : 1);
  glClear(GL_COLOR_BUFFER_BIT);
  for (auto* camera : cameras)
    if (camera->effects == effects) s.view.Draw(*camera, *drawn, preset);
  if (samples) {
    if (copy) s.resolved.Make(width, height, 0, true);
    auto& flat = copy ? s.resolved : *finished;
    drawn->CopyTo(flat, true, copy && Effects::NeedDepth());
    drawn = &flat;
  }
  if (effects) s.effects.Apply(*drawn, *finished, *cameras[0], smooth);
  if (finished != &picture) s.effects.Enlarge(*finished, picture);
  for (auto* camera : cameras)
    if (camera->effects == effects) s.view.DrawWorldCanvases(*camera, picture);
  for (auto* camera : cameras) {
    if (camera->effects == effects) continue;
    s.view.Draw(*camera, picture, preset);
    s.view.DrawWorldCanvases(*camera, picture);
  }
}

// A driver makes the machine code of a shader when it first draws, which can take half a second. So the first
// frame of a scene, while the loading screen still stands, is preceded by all that may turn up later, drawn
// in a single pixel.
void Rehearse(const std::vector<Camera*>& cameras, float scale) {
  auto& s = Get();
  if (cameras.empty() || !std::exchange(s.isNewScene, false)) return;
  s.view.NewScene();
  glEnable(GL_SCISSOR_TEST);
  glScissor(0, 0, 1, 1);
  s.view.isRehearsal = true;
  Effects::Rehearse([&] { DrawCameras(cameras, s.screen, scale); });
  s.view.isRehearsal = false;
  glDisable(GL_SCISSOR_TEST);
}

Picture Read(const gpu::Target& target, bool withAlpha = false) {
  Picture picture{target.width, target.height, {}};
  picture.pixels.resize(size_t(target.width) * target.height * 4);
  glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, target.width, target.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    auto* pixel = &picture.pixels[i];
    if (!withAlpha) pixel[3] = 255;
    // The GPU holds premultiplied colours, and a Picture holds straight ones.
    if (int alpha = pixel[3]; alpha > 0 && alpha < 255)
      for (int c = 0; c < 3; ++c) pixel[c] = uint8_t(std::min(pixel[c] * 255 / alpha, 255));
  }
  return picture;
}
}  // namespace

bool Renderer::Open(Mode mode, int width, int height, const std::string& title) {
  auto& s = Get();
  [[maybe_unused]] static const bool isHooked =
      (Scenes::OnLoaded([](auto&) { Get().isNewScene = true; }, 0), true);
  if (s.mode != kNone) Close();
  s.width = width, s.height = height;
  if (mode == kNone) return true;
  if (mode == kOffscreen) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);      // A hint would lose against a driver that is set there.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Nobody reads events here, so signals must act at once.
  }
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    Log::Error(std::string("No picture: ") + SDL_GetError());
    return false;
  }
  // SDL falls back to these when it reaches no display.
  std::string driver = SDL_GetCurrentVideoDriver();
  if (mode == kWindow && (driver == "offscreen" || driver == "dummy")) {
    Log::Error("No window: there is no display that can be reached");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // A click that activates the window counts, too.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // The desktop keeps its own effects.
  bool shown = mode == kWindow;
  SDL_Rect place = shown ? FitToDesktop(width, height) : SDL_Rect{0, 0, 64, 64};
  s.window = SDL_CreateWindow(
      title.c_str(), place.x, place.y, place.w, place.h,
      SDL_WINDOW_OPENGL | (shown ? SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0u));
  s.context = s.window ? SDL_GL_CreateContext(s.window) : nullptr;
  if (!s.context) {
    Log::Error(std::string("No picture: ") + SDL_GetError());
    if (s.window) SDL_DestroyWindow(s.window);
    s.window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  if (shown) SDL_GL_SetSwapInterval(1);
  // A closed terminal ends the game in good order, unless it was started to outlive that terminal.
  if (shown && std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  s.mode = mode;
  gpu::context = ++s.openings;
  gpu::meshBytes = gpu::textureBytes = 0;
  std::string card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  gpu::software = card.find("llvmpipe") != card.npos || card.find("softpipe") != card.npos ||
                  card.find("SwiftShader") != card.npos;
  return true;
}

void Renderer::SetIcon(Picture icon) {
  if (Get().mode != kWindow) return;
  auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels.data(), icon.width, icon.height, 32,
                                                     icon.width * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(Get().window, surface);
  SDL_FreeSurface(surface);
}

void Renderer::Close() {
  auto& s = Get();
  if (s.mode == kNone) return;
  s.view.Forget();
  s.effects.Forget();
  for (auto* target : {&s.screen, &s.scene, &s.resolved, &s.finished}) target->Drop();
  Shader::Forget();
  gpu::ForgetBindings();
  gpu::context = 0;
  SDL_GL_DeleteContext(s.context);
  SDL_DestroyWindow(s.window);
  s.window = nullptr, s.context = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  s.mode = kNone;
}

Renderer::Mode Renderer::CurrentMode() { return Get().mode; }

std::string Renderer::Card() {
  return Get().mode == kNone ? "" : reinterpret_cast<const char*>(glGetString(GL_RENDERER));
}

void Renderer::Draw() {
  auto& s = Get();
  if (s.mode == kNone) return;
  auto lap = [last = std::chrono::steady_clock::now()]() mutable {
    auto before = std::exchange(last, std::chrono::steady_clock::now());
    return std::chrono::duration<float>(last - before).count();
  };
  s.still = Clock::frameCount - std::exchange(s.lastFrame, Clock::frameCount) > 1;
  int w = s.width, h = s.height;
  if (s.mode == kWindow) {
    SDL_ShowWindow(s.window);  // With the first frame, when it is known whether it fills the screen.
    SDL_GL_GetDrawableSize(s.window, &w, &h);
  }
  if (w <= 0 || h <= 0) return;
  s.screen.Make(w, h, 0, true);
  s.view.Collect(BuildInterface({w, h}));

  std::vector<Camera*> cameras;
  for (auto* camera : Camera::All()) {
    if (!camera->silhouettes && camera->activeAndEnabled()) cameras.push_back(camera);
    // A mask may have been due in one of the frames that were not drawn before a screenshot.
    if (camera->silhouettes && camera->target && (camera->activeAndEnabled() || s.still))
      s.view.DrawSilhouettes(*camera, gpu::Upload(*camera->target).target);
  }
  std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->depth < b->depth; });
  // Cameras that draw into textures come first, because others show those textures.
  for (size_t i = 0; i < cameras.size(); ++i) {
    if (!cameras[i] || !cameras[i]->target) continue;
    auto target = cameras[i]->target;
    std::vector<Camera*> together;
    for (size_t k = i; k < cameras.size(); ++k)
      if (cameras[k] && cameras[k]->target == target) together.push_back(std::exchange(cameras[k], nullptr));
    auto& handle = gpu::Upload(*target);
    DrawCameras(together, handle.target, 1);
    if (!target->mipmaps) continue;
    gpu::Edit(handle.texture);
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  std::erase(cameras, nullptr);
  float scale = s.scale * kQualityPresets[s.quality].resolution;
  Rehearse(cameras, scale);
  DrawCameras(cameras, s.screen, scale);

  // The interface is drawn over everything. Targets have their first row at the top.
  s.screen.Use();
  Mat4 canvas = glm::scale(Mat4(1), Vec3(Vec2(2, -2) / Canvas::Around({w, h}), 1)) *
                glm::translate(Mat4(1), Vec3(Canvas::kSize * -0.5f, 0));
  s.view.DrawScreenCanvases(canvas);
  s.figures = s.view.figures;
  s.figures.meshBytes = gpu::meshBytes;
  s.figures.textureBytes = gpu::textureBytes;
  s.figures.submitSeconds = lap();

  if (s.mode == kWindow) {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, s.screen.frame);
    // While the player makes the window larger, it has grown since the drawing began.
    int shownWidth, shownHeight;
    SDL_PumpEvents();
    SDL_GL_GetDrawableSize(s.window, &shownWidth, &shownHeight);
    bool hasGrown = shownWidth != w || shownHeight != h;
    glBlitFramebuffer(0, 0, w, h, 0, shownHeight, shownWidth, 0, GL_COLOR_BUFFER_BIT,
                      hasGrown ? GL_LINEAR : GL_NEAREST);
    SDL_GL_SwapWindow(s.window);
  } else {
    glFinish();  // Without a swap the driver would keep queueing frames, and all that they use.
  }
  s.figures.presentSeconds = lap();
}

Picture Renderer::ReadBack() {
  auto& s = Get();
  return s.mode == kNone || !s.screen.frame ? Picture{} : Read(s.screen);
}

Picture Renderer::ReadBack(const Texture& target, bool withAlpha) {
  auto& s = Get();
  if (s.mode == kNone || !target.target) return {};
  return Read(gpu::Upload(target).target, withAlpha);
}

bool Renderer::PumpEvents() {
  auto& s = Get();
  if (s.mode != kWindow) return true;
  bool open = true;
  SDL_Event e;
  int width, height;
  SDL_GetWindowSize(s.window, &width, &height);
  auto place = [window = Vec2(std::max(width, 1), std::max(height, 1))](float x, float y) {
    // Converts from window pixels to canvas units.
    return (Vec2(x, y) / window - 0.5f) * Canvas::Around(window) + Canvas::kSize * 0.5f;
  };
  if (auto copied = Input::TakeCopied()) SDL_SetClipboardText(copied->c_str());
  while (SDL_PollEvent(&e)) switch (e.type) {
      case SDL_QUIT:
        open = false;
        break;
      case SDL_KEYDOWN: {
        std::string key = KeyName(e.key.keysym);
        Input::FeedKey(key, true, e.key.repeat);
        if (e.key.keysym.mod & (key == "V" ? KMOD_CTRL : key == "Insert" ? KMOD_SHIFT : 0)) {
          char* pasted = SDL_GetClipboardText();
          Input::FeedText(pasted);
          SDL_free(pasted);
        }
        break;
      }
      case SDL_KEYUP:
        Input::FeedKey(KeyName(e.key.keysym), false);
        break;
      case SDL_TEXTINPUT:
        Input::FeedText(e.text.text);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (e.button.button == SDL_BUTTON_MIDDLE)
          Input::FeedKey("Middle Mouse", e.type == SDL_MOUSEBUTTONDOWN);
        if (e.button.which != SDL_TOUCH_MOUSEID && e.button.button == SDL_BUTTON_LEFT)
          Input::FeedTouch(0, place(float(e.button.x), float(e.button.y)),
                           e.type == SDL_MOUSEBUTTONDOWN ? Touch::kBegan : Touch::kEnded);
        break;
      case SDL_MOUSEMOTION:
        Input::FeedMouseMovement(Vec2(e.motion.xrel, e.motion.yrel));
        if (e.motion.which != SDL_TOUCH_MOUSEID && e.motion.state & SDL_BUTTON_LMASK)
          Input::FeedTouch(0, place(float(e.motion.x), float(e.motion.y)), Touch::kMoved);
        break;
      case SDL_MOUSEWHEEL: {
        int x, y;
        SDL_GetMouseState(&x, &y);
        Input::FeedWheel(place(float(x), float(y)), float(e.wheel.y));
        break;
      }
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP:
        Input::FeedTouch(int(e.tfinger.fingerId % 1000) + 1,
                         place(e.tfinger.x * float(width), e.tfinger.y * float(height)),
                         e.type == SDL_FINGERDOWN ? Touch::kBegan
                         : e.type == SDL_FINGERUP ? Touch::kEnded
                                                  : Touch::kMoved);
        break;
      case SDL_WINDOWEVENT:
        switch (e.window.event) {
          case SDL_WINDOWEVENT_CLOSE:
            open = false;
            break;
          case SDL_WINDOWEVENT_FOCUS_LOST:
            Input::LetGo();
            World::Focus(false);
            break;
          case SDL_WINDOWEVENT_FOCUS_GAINED:
            World::Focus(true);
            break;
          case SDL_WINDOWEVENT_SIZE_CHANGED:
            s.isLeavingFullScreen = false;
            break;
          case SDL_WINDOWEVENT_MINIMIZED:
            World::Pause(true);
            break;
          case SDL_WINDOWEVENT_RESTORED:
            World::Pause(false);
            break;
          default:
            break;
        }
        break;
      default:
        break;
    }
  return open;
}

void Renderer::WarmUp(const std::string& collection) {
  if (Get().mode == kNone) return;
  auto& waiting = Get().warming[collection];
  auto all = Files::Read(Files::Content("shaders/" + collection + ".txt"));
  if (!all) Log::ErrorOnce("Shader collection missing: " + collection);
  std::istringstream names(all.value_or(""));
  for (std::string name; names >> name;) waiting.push_back(name);
}

bool Renderer::IsWarm(const std::string& collection) {
  auto& waiting = Get().warming[collection];
  if (!waiting.empty() && Get().mode != kNone) {  // This is called once a frame.
    Get().screen.Use();
    Get().view.Rehearse(*Material::Named(waiting.back()));
    waiting.pop_back();
  }
  return waiting.empty() || Get().mode == kNone;
}

glm::ivec2 Renderer::ScreenSize() {
  auto& s = Get();
  glm::ivec2 size(s.width, s.height);
  if (s.mode != kWindow) return size;
  SDL_GL_GetDrawableSize(s.window, &size.x, &size.y);
  // The window manager resizes the window only some frames after it was asked to.
  if (SDL_DisplayMode desktop;
      IsFullScreen(s.window) && SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(s.window), &desktop) == 0)
    size = glm::max(size, {desktop.w, desktop.h});
  if (s.isLeavingFullScreen) size = s.windowedSize;
  return glm::max(size, 1);
}

int Renderer::RefreshRate() {
  auto& s = Get();
  SDL_DisplayMode display{};
  if (s.mode == kWindow) SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(s.window), &display);
  return display.refresh_rate > 0 ? display.refresh_rate : 60;
}

void Renderer::SetVerticalSync(bool isOn) {
  if (CurrentMode() != kNone) SDL_GL_SetSwapInterval(isOn);
}

void Renderer::SetFullScreen(bool isOn) {
  auto& s = Get();
  if (s.mode != kWindow || isOn == IsFullScreen(s.window)) return;
  if (isOn) {
    s.windowedSize = ScreenSize();
    s.wasMaximized = SDL_GetWindowFlags(s.window) & SDL_WINDOW_MAXIMIZED;
  }
  s.isLeavingFullScreen = !isOn;
  auto put = [&](bool hasBorder, SDL_Rect at) {
    SDL_SetWindowBordered(s.window, SDL_bool(hasBorder));
    SDL_SetWindowSize(s.window, at.w, at.h);
    SDL_SetWindowPosition(s.window, at.x, at.y);
  };
  // SDL fills the screen only with a window that is shown. A new one would appear in its small size first.
  SDL_Rect display;
  if (isOn && SDL_GetWindowFlags(s.window) & SDL_WINDOW_HIDDEN &&
      SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(s.window), &display) == 0) {
    put(false, display);
    s.wasNeverSmall = true;
  }
  SDL_SetWindowFullscreen(s.window, isOn ? Uint32(SDL_WINDOW_FULLSCREEN_DESKTOP) : 0u);
  if (!isOn && std::exchange(s.wasNeverSmall, false)) put(true, FitToDesktop(s.width, s.height));
  if (!isOn && s.wasMaximized) SDL_MaximizeWindow(s.window);
}

float Renderer::TimeTestFrame() {
  // Only a quarter of the frame is drawn, so that a slow machine doesn't wait long.
  constexpr int kShare = 4;
  if (Get().mode == kNone) return 0;
  auto size = glm::max(ScreenSize() / 2, 1);
  gpu::Target target;
  target.Make(size.x, size.y, 0, false);
  target.Use();
  Shader& shader = Shader::Named("rating");
  shader.Use();
  gpu::Bind(shader.Find("uNoise")->unit, Pictures::Noise().get());
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDisable(GL_BLEND);
  std::chrono::duration<float> took{};
  for (int pass = 0; pass < 2; ++pass) {  // The first pass compiles the shader.
    auto start = std::chrono::steady_clock::now();
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glFinish();
    took = std::chrono::steady_clock::now() - start;
  }
  target.Drop();
  return took.count() * kShare;
}

void Renderer::SetResolutionScale(float scale) { Get().scale = std::clamp(scale, 0.1f, 1.f); }
float Renderer::ResolutionScale() { return Get().scale; }
void Renderer::SetShaderTier(ShaderTier tier) { Get().tier = tier; }
Renderer::ShaderTier Renderer::CurrentShaderTier() { return Get().tier; }
void Renderer::SetQuality(int level) { Get().quality = std::clamp(level, 0, kBestQuality); }
int Renderer::Quality() { return Get().quality; }
const Renderer::Figures& Renderer::LastFrame() { return Get().figures; }
}  // namespace engine
