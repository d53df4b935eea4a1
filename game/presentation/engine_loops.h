#pragma once
#include <array>
#include <string>

namespace game {
// Generated engine loops at a few speeds, under load and coasting, which EngineSound blends and pitches.
// They have names like "engine8-load2": the cylinders, "load" or "coast", and the index of the speed.
struct EngineLoops {
  static constexpr float kSeconds = 1.3f;
  // In rpm. Whole cycles of four strokes fill a loop, so that the speeds agree in pitch where they are
  // blended.
  static constexpr std::array<float, 4> kSpeeds{10 * 120 / kSeconds, 25 * 120 / kSeconds, 46 * 120 / kSeconds,
                                                74 * 120 / kSeconds};
  // The opponent's high layers use one more speed, which is four times the first.
  static constexpr int kTwoOctavesUp = kSpeeds.size();
  static constexpr std::array<int, 6> kCylinders{4, 6, 8, 10, 12, 16};
  static constexpr int kHighRevving = 9;  // A V8 whose left and right banks fire in turn.

  static int Kind(int cylinders, float maxRpm);
  static std::array<float, 4> Mix(float rpm);  // Returns the volume of each speed's loop.
  // A moment of that speed's loop, in seconds, at which a cycle begins. Loops that are blended start at one
  // and stay in step; otherwise they would cancel each other out.
  static float AnyCycle(int speed);
  static std::string Name(int kind, bool isLoaded, int speed);
  static std::string Starter(int kind);  // The sound of an engine of that kind being started.
};
}  // namespace game
