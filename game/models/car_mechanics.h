#pragma once
#include <map>

#include "engine/core/behaviour.h"
#include "game/models/mechanics.h"

namespace game {

// The mechanical parts of the player's car inside a ghost of its body. Each part is an object below
// "MainBoundingBox" with one renderer and its origin in its middle, named as in content/Cars/mechanics.txt.
class CarMechanics : public engine::Behaviour {
 public:
  void Created() override;
  void Frame() override;

 private:
  void Show();
  int car = 0;
  std::vector<engine::Object*> objects;  // Of the groups and parts, in the order of the file.
  Drive drive;
  struct Built {
    std::vector<Mechanism> groups;
    std::vector<std::shared_ptr<engine::Mesh>> meshes;  // Of all their parts.
  };
  std::map<Drive, Built> built;  // Going back to earlier wheels takes no time.
};

}  // namespace game
