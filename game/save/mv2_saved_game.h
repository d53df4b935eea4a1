#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Games saved in the cloud.
class MV2SavedGame : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2SavedGame> inst;
  void CheckForSavedGames() {}
};
}  // namespace game
