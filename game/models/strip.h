#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace engine {
class MeshRenderer;
}

namespace game {
// A race strip ("Strips/Strip1" .. "Strips/Strip7"): start line at z = 0, lanes at x = -1.8 and 1.8. It has
// the start tower's lamps and the time boards over the lanes; the finish stands where the race ends.
class Strip : public engine::Behaviour {
 public:
  inline static engine::Ref<Strip> inst;
  enum Lamp { kPreStage, kStage, kAmber0, kAmber1, kAmber2, kGreen, kRed, kLamps };

  // Lane 0 is the left one ("StartPosition2"), lane 1 the right one ("StartPosition1").
  void Light(int lane, Lamp lamp, bool on);
  void ShowTime(int lane, const std::string& figures);  // Such as "11.342"; spaces stay dark.
  void SetDistance(float metres);                       // The default is GMS::distance.

  void Created() override;
  void Started() override;

 private:
  friend class StripBuilder;
  void DrawTimes();
  engine::Ref<engine::MeshRenderer> ground, lamps;
  std::vector<engine::Ref<engine::Object>> glows;
  std::vector<engine::Ref<engine::MeshRenderer>> boards;
  engine::Ref<engine::Object> finish;
  engine::Color timeColors[2];
  std::string times[2] = {"00.000", "00.000"};
  bool distanceGiven = false;
};
}  // namespace game
