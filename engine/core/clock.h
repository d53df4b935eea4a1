#pragma once

namespace engine {
// The frame clock. Tests and tours give the frame times themselves.
struct Clock {
  inline static double time = 0;  // scaled, at the start of this frame
  inline static double unscaledTime = 0;
  // The scaled length of this frame; to what runs in a pause, the unscaled one (Object::runsInPause).
  inline static float deltaTime = 0;
  inline static float unscaledDeltaTime = 0;
  // It is 0 in a pause; frames, the interface and end-of-frame waits go on.
  inline static float timeScale = 1;
  inline static constexpr float fixedDeltaTime = 0.02f;
  inline static long frameCount = 0;
  inline static int targetFrameRate = 60;
};
}  // namespace engine
