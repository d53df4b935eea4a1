#pragma once
#include <array>
#include <string>

namespace game {
// Engines are recorded at a few speeds, under load and coasting: loops that EngineSound blends and bends to
// what the engine does. Their names are "engine8-load2": cylinders, load or coast, which speed.
struct EngineLoops {
  static constexpr std::array<float, 4> kSpeeds{950, 2300, 4200, 6800};  // rpm
  static constexpr int kTwoOctavesUp =
      kSpeeds.size();  // one more speed, four times the first: the opponent's high layers
  static constexpr std::array<int, 6> kCylinders{4, 6, 8, 10, 12, 16};
  static constexpr int kHighRevving = 9;  // eight cylinders that fire by turns, left and right

  static int Kind(int cylinders, float maxRpm);
  static std::array<float, 4> Mix(float rpm);  // how much of each speed's loop is heard
  static std::string Name(int kind, bool isLoaded, int speed);
};
}  // namespace game
