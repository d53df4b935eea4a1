#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
// Music and crowd along a strip: one piece at the start, another at the finish line that the car drives into
// and that stays with the player through the results into the next scene.
class Music3D : public engine::Behaviour {
 public:
  inline static engine::Ref<Music3D> inst;
  engine::Wired<engine::SoundSource> startMusic{this, "startMusic"}, endMusic{this, "MusicFinish"};
  engine::Wired<engine::SoundSource> audienceSound{this, "audienceSound"};
  float distance = 402;  // Metres to the finish line.
  float positionZ = 0;   // The player's car.

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;

 private:
  engine::Sequence Wait();
  bool IsInResults() const;
  bool onlyOnce = false;  // GameMusic has taken a piece along.
  float spatial = 0;      // How much both pieces come from their places while the race runs.
  engine::Ref<engine::Object> camResultsTransform;
};
}  // namespace game
