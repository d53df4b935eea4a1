#include "engine/program/program.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <thread>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

namespace engine {
namespace {
using Time = std::chrono::steady_clock;
const Time::time_point began = Time::now();
constexpr float kLongestFrame = 0.1f;  // After a hitch the game continues instead of jumping ahead.

double Since(Time::time_point start) { return std::chrono::duration<double>(Time::now() - start).count(); }

// In frames that are not drawn, a camera with a render target still renders once, since the game may read it.
void DrawForTheGame() {
  static std::vector<Ref<Camera>> known;
  std::vector<Ref<Camera>> now;
  for (auto* camera : Camera::All())
    if (camera->target && !camera->silhouettes && camera->activeAndEnabled()) now.push_back(camera);
  bool isNew = std::ranges::any_of(now, [](auto& c) { return std::ranges::find(known, c) == known.end(); });
  known = now;
  if (isNew) Renderer::Draw();
}

int MegabytesInUse() {
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word;)
    if (word == "VmRSS:" && status >> word) return std::stoi(word) / 1024;
  return 0;
}
}  // namespace

bool Program::Open(Renderer::Mode mode, int width, int height, const std::string& title) {
  // A software renderer allocates and frees many megabytes in every frame. If the allocator returned them to
  // the system each time, the page faults could take as long as the drawing.
#ifdef __GLIBC__
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
#endif
  if (!Renderer::Open(mode, width, height, title)) return false;
  if (mode == Renderer::kWindow) Sound::Open();
  Preferences::Open(Files::Data());
  return true;
}

bool Program::Frame(float seconds, bool draw) {
  Input::BeginFrame();
  World::Step(captureDeltaTime > 0 ? captureDeltaTime : seconds, draw ? Renderer::Draw : DrawForTheGame);
  Sound::Update();
  Preferences::Commit();
  return !World::quitRequested;
}

void Program::Close() {
  World::Quit();
  Preferences::Close();
  Sound::Close();
  Renderer::Close();
}

void Program::RunInWindow() {
  for (auto last = Time::now();;) {
    double shortest = 1.0 / std::max(Clock::targetFrameRate, 1);
    if (double left = shortest - Since(last); left > 0.001)
      std::this_thread::sleep_for(std::chrono::duration<double>(left));
    if (!Renderer::PumpEvents()) break;  // After the wait, so that the frame has the newest input.
    auto seconds = float(Since(last));
    last = Time::now();
    Sound::Suspend(World::isPaused);
    if (World::isPaused) continue;
    if (!Frame(std::min(seconds, kLongestFrame))) break;
  }
}

void Program::Bench(const std::string& scene, const std::function<bool()>& play) {
  constexpr int kSettle = 120, kIdleFrames = 1200, kMostPlayedFrames = 3600, kPictures = 20;
  constexpr float kFrame = 1 / 60.f;
  auto opened = Since(began);
  auto start = Time::now();
  Scenes::isSteady = true;
  Random::Seed(1);  // Every run gets the same opponent and the same camera.
  Scenes::Start(scene);
  double load = Since(start);
  Frame(kFrame);
  double firstPicture = Since(began);
  for (int i = 0; i < kSettle; ++i) Frame(kFrame, false);

  double slowest = 0;
  start = Time::now();
  int frames = 0;
  for (; play ? frames < kMostPlayedFrames && !play() : frames < kIdleFrames; ++frames) {
    auto frame = Time::now();
    Frame(kFrame, false);
    slowest = std::max(slowest, Since(frame));
  }
  double logic = Since(start) / std::max(frames, 1);
  Frame(kFrame);
  Renderer::Draw();  // The first frames compile the shaders.
  start = Time::now();
  auto cpuStart = std::clock();
  double quickest = 1e9;
  for (int i = 0; i < kPictures; ++i) {
    auto frame = Time::now();
    Renderer::Draw();  // Off screen, this waits for the GPU.
    quickest = std::min(quickest, Since(frame));
  }
  double drawing = Since(start) / kPictures;
  double cpu = double(std::clock() - cpuStart) / CLOCKS_PER_SEC / kPictures;
  auto& figures = Renderer::LastFrame();
  std::printf(
      "%s\n"
      "  logic          %8.3f ms a frame, slowest %.3f\n"
      "  drawing        %8.3f ms a frame, fastest %.3f\n"
      "  work           %8d draw calls, %d triangles, %ld pixels of 3D, %ld texture reads of effects\n"
      "  CPU time       %8.3f ms a frame for drawing, over all threads\n"
      "  scene load     %8.0f ms\n"
      "  first picture  %8.0f ms after the start, %.0f of them to open the program\n"
      "  memory         %8d MB, %zu MB textures, %zu MB meshes\n",
      scene.c_str(), logic * 1e3, slowest * 1e3, drawing * 1e3, quickest * 1e3, figures.drawCalls,
      figures.triangles, figures.pixels, figures.effectReads, cpu * 1e3, load * 1e3, firstPicture * 1e3,
      opened * 1e3, MegabytesInUse(), figures.textureBytes >> 20, figures.meshBytes >> 20);
}
}  // namespace engine
