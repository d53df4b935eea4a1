#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace platform {
// A unit of one of the billboard services. It shows one of the game's own posters once its service runs.
class Poster : public engine::Behaviour {
 public:
  void Turn(int by);
  void Frame() override;

 private:
  engine::Setting<int> service{this, "service", 1}, posters{this, "posters", 1};
  engine::Wired<engine::Object> face{this, "posterFace"};
  engine::Wired<engine::Image> picture{this, "posterPicture"};
  engine::Wired<engine::Text> slogan{this, "posterSlogan"};
  inline static int lastNumber = 0;  // Each new unit takes the next poster.
  int number = 0;
};
}  // namespace platform
