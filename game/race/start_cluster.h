#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Controls and gauges of the player's car.
class StartCluster : public engine::Behaviour {
 public:
  inline static engine::Ref<StartCluster> inst;

  void Accelerate();
  void Compression();
  void GearUp();
  void GearDown();
  void Nitro();

  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::Wired<engine::Text> speedText{this, "speedText"}, gearText{this, "gearText"};
  engine::Wired<engine::Image> revImage{this, "revImage"};
};

}  // namespace game
