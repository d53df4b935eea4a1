#include <chrono>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "engine/program/program.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/presentation/instantiate_particles.h"
#include "game/state/gms.h"
#include "game/state/splash.h"

// Cameras and capture tools for developers. The scene CameraGallery has them all.
namespace game {
namespace {
using namespace engine;

// A free camera: the left half of the screen moves it, the right half turns it.
struct CamMoveForward : Behaviour {
  Wired<Object> yaw{this, "Rotate Camera X"}, pitch{this, "Rotate Camera Y"};

  void Frame() override {
    constexpr float kSpeed = 60;  // m/s
    for (auto& touch : Input::Touches()) {
      Vec2 side = glm::sign(touch.position - Canvas::kSize / 2.f);
      if (side.x < 0)
        object().SetPosition(object().Position() - object().Forward() * side.y * kSpeed * Clock::deltaTime);
      if (side.x <= 0) continue;
      yaw->localRotation *= Euler({0, touch.delta.x, 0});
      pitch->localRotation *= Euler({touch.delta.y, 0, 0});
    }
  }
};
BEHAVIOUR(CamMoveForward)

// Holds the scene's damping for the cameras that follow a car.
struct SmoothFollow : Behaviour {
  inline static Ref<SmoothFollow> inst;
  Setting<float> rotationDamping{this, "rotationDamping", 3.f};
  void Created() override { inst = this; }
};
BEHAVIOUR(SmoothFollow)

// Follows its target from behind and above, with damped yaw and height.
struct DotProduct : Behaviour {
  Wired<Object> target{this, "target"};
  Setting<float> distance{this, "distance", 10.f}, height{this, "height", 5.f};
  Setting<float> heightDamping{this, "heightDamping", 2.f}, rotationDamping{this, "rotationDamping", 3.f};

  void LateFrame() override {
    if (!target) return;
    if (CarControleScript::carScript && SmoothFollow::inst)
      rotationDamping = *SmoothFollow::inst->rotationDamping;
    float yaw = EulerAngles(object().Rotation()).y;
    yaw += std::remainder(EulerAngles(target->Rotation()).y - yaw, 360.f) *
           Clamp01(rotationDamping * Clock::deltaTime);
    Vec3 position = target->Position() - Euler({0, yaw, 0}) * Vec3(0, 0, distance);
    position.y = Lerp(object().Position().y, target->Position().y + height, heightDamping * Clock::deltaTime);
    object().SetPosition(position);
    object().LookAt(target->Position());
  }
};
BEHAVIOUR(DotProduct)

// A billboard whose forward axis points away from the camera.
struct FaceCam : Behaviour {
  Wired<Object> camera{this, "Camera"};
  void Frame() override {
    object().SetRotation(GMS::QuaternionSafeLookRotation(object().Position() - camera->Position()));
  }
};
BEHAVIOUR(FaceCam)

// A billboard that eases towards the camera about the vertical axis only.
struct FaceCamera : Behaviour {
  Wired<Object> camera{this, "Main Camera"};
  void Frame() override {
    auto wanted = GMS::QuaternionSafeLookRotation((camera->Position() - object().Position()) * Vec3(1, 0, 1));
    object().SetRotation(glm::slerp(object().Rotation(), wanted, Clamp01(Clock::deltaTime * 20)));
  }
};
BEHAVIOUR(FaceCamera)

// Renders one frame of its camera: into a render target at the space key, or into a plain texture at a
// button.
struct CarRenderTextureTest : Behaviour {
  Wired<Image> rawImage{this, "RawImage"};
  std::shared_ptr<Texture> myRenderTexture = Texture::Target(256, 256);

  Sequence WaitAFrame(std::shared_ptr<Texture> target) {
    auto cam = object().Get<engine::Camera>();
    cam->target = target;
    cam->enabled = true;
    co_await GMS::frameDelay;
    cam->enabled = false;
    cam->target = nullptr;
  }
  Sequence SnapShot() {
    auto target = Texture::Target(256, 256);
    co_await WaitAFrame(target);
    if (auto picture = Renderer::ReadBack(*target); !picture.pixels.empty())
      rawImage->texture = Texture::FromPixels(picture.width, picture.height, picture.pixels.data(), false);
  }
  void Frame() override {
    if (!Input::KeyDown("Space")) return;
    rawImage->texture = myRenderTexture;
    Run(WaitAFrame(myRenderTexture));
  }
};
BEHAVIOUR(CarRenderTextureTest, SnapShot)

// Empty behaviours that mark a camera's start, a car's cube map and a surface for a movie.
struct CameraStart : Behaviour {};
BEHAVIOUR(CameraStart)
struct CarCubeMap : Behaviour {};
BEHAVIOUR(CarCubeMap)
struct PlayMovieTexture : Behaviour {};
BEHAVIOUR(PlayMovieTexture)

// Renders at a fixed rate of real time while the game advances by a fixed step, to capture frames evenly.
struct GenLockedRecorder : Behaviour {
  Wired<engine::Camera> camera{this, "Camera"};
  Setting<int> Width{this, "Width", 640}, Height{this, "Height", 360};  // In pixels.
  Setting<double> GenlockRate{this, "GenlockRate", 24.0}, GameTimeRate{this, "GameTimeRate", 24.0};
  Setting<bool> Record{this, "Record"};                   // Every frame gets a fresh render target.
  Setting<int> SkipFirstFrames{this, "SkipFirstFrames"};  // The frame rate is unsteady at the start.
  const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
  long m_LastFakeGenLockCount = 0;
  int m_SkipFirstFrames = 0, frameRateBefore = 0;
  double m_CurrentGenlockRate = 0;

  void Enabled() override {
    Renderer::SetVerticalSync(false);
    frameRateBefore = std::exchange(Clock::targetFrameRate, 9999);
    m_SkipFirstFrames = SkipFirstFrames;
    Run(RecordFrame());
  }
  void Disabled() override {
    Renderer::SetVerticalSync(true);
    Clock::targetFrameRate = frameRateBefore;
    Program::captureDeltaTime = 0;
  }
  Sequence RecordFrame() {
    for (;;) {
      co_await GMS::frameDelay;
      auto& target = camera->target;
      bool fits = target && target->width == Width && target->height == Height;
      if (!fits || (Record && m_SkipFirstFrames == 0)) target = Texture::Target(Width, Height, false);
      if (m_SkipFirstFrames > 0) --m_SkipFirstFrames;
      WaitForNextGenLock();
      Program::captureDeltaTime = float(1 / GameTimeRate);
    }
  }

  double Now() const {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  }
  void Warn(const std::string& what) const {
    if (m_SkipFirstFrames == 0) Log::Warning(what + " (at " + Decimals(float(Now()), 3) + ")");
  }
  void WaitForNextGenLock() {
    if (GenlockRate != m_CurrentGenlockRate) {
      GenlockRate = m_CurrentGenlockRate = std::max(*GenlockRate, 1.0);
      m_LastFakeGenLockCount = 0;
    }
    double due = double(m_LastFakeGenLockCount + 1) / m_CurrentGenlockRate;
    if (Now() > due) {
      if (m_LastFakeGenLockCount > 0) Warn("Frame drop: Rendering too slow");
      m_LastFakeGenLockCount = std::lround(Now() * m_CurrentGenlockRate);
      return;
    }
    std::this_thread::sleep_for(std::chrono::duration<double>(due - Now() - 0.01));
    while (Now() < due) continue;  // Sleeping is too coarse for the last milliseconds.
    ++m_LastFakeGenLockCount;
    double ticksLate = (Now() - due) * m_CurrentGenlockRate;
    if (ticksLate > 1) {
      m_LastFakeGenLockCount = std::lround(Now() * m_CurrentGenlockRate);
      Warn("Frame drop: Waiting for GenLock too slow");
    } else if (ticksLate > 0.1) {
      Warn("Waited " + Decimals(float(ticksLate * 100), 0) + "% past next GenLock");
    }
  }
};
BEHAVIOUR(GenLockedRecorder)

// Switches one child of "Exhibits" on at a time.
struct CameraGallery : Behaviour {
  WiredList<Object> exhibits{this, "Exhibits"};
  void Show(int number) {
    for (int i = 0; i < int(exhibits.size()); ++i) exhibits[i]->SetActive(i == number);
  }
  void CameraCheck() { GMS::cameraCheck = !GMS::cameraCheck; }
  void Keyboard(bool isOn) { Splash::keyboardControls = isOn, Splash::touchControls = !isOn; }
  void Boost() { InstantiateParticles::inst->InstantiateBoostParticles(object().Find("Tools/Boost")); }
  void Points() { InstantiateParticles::inst->InstantiateMVParticles(object().Find("Tools/Points")); }
  void Destroyed() override { Keyboard(false); }
};
BEHAVIOUR(CameraGallery, Show, CameraCheck, Keyboard, Boost, Points)
}  // namespace
}  // namespace game
