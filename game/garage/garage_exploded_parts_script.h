#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "game/car/part.h"

namespace game {

// The exploded view of the garage and the builder. Everything grows in the first second; then the models of
// the part that is looked at stay while the others shrink away. Attach it to the mechanical model.
class GarageExplodedPartsScript : public engine::Behaviour {
 public:
  static constexpr int kAll = -1;

  // Takes a CarPart or kAll. Until the frame is drawn the models are at full size, for the camera to measure.
  void Show(int part);

  void Created() override;
  void LateFrame() override;

 private:
  struct Group {
    engine::Ref<engine::Object> object;
    int part;  // kAll for the seats, the suspension and whatever else belongs to no part
    float time = 0, scale = 0;
  };
  std::vector<Group> groups;
  int shown = kAll;
};

}  // namespace game
