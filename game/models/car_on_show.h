#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace game {
// A car that is only displayed, on a stage, in a gallery or beside a road.
//   <object behaviour="CarOnShow" car="5" wheels="10" spoiler="3" color="#2060C0"/>
class CarOnShow : public engine::Behaviour {
 public:
  engine::Setting<int> car{this, "car", 1}, wheels{this, "wheels", 1}, spoiler{this, "spoiler", 0};
  engine::Setting<bool> livery{this, "livery"};  // Uses the player's livery and ignores the other settings.
  engine::Setting<engine::Color> color{this, "color", {-1, 0, 0}};  // By default, the design's own colour.
  engine::Setting<engine::Color> secondColor{this, "secondColor", {-1, 0, 0}};
  engine::Setting<engine::Color> rim{this, "rim", {0.62f, 0.62f, 0.65f}};
  engine::Setting<float> metallic{this, "metallic", -1};
  engine::Setting<int> paint{this, "paint", 0}, complete{this, "complete", 0}, hood{this, "hood", 0},
      side{this, "side", 0};
  engine::Setting<engine::Color> decalColor{this, "decalColor"};
  engine::Setting<std::string> plate{this, "plate", "MV2"};
  void Created() override;
};
}  // namespace game
