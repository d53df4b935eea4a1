#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Asks a player who has raced a lot and is winning for a rating in the store: once in a run, on the map.
class MV2Rate : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2Rate> inst;
  static bool IsTimeToAsk();
  void Created() override;

 private:
  inline static bool onlyOnce = false;
  void OnSceneLoaded();
  engine::Sequence RequestRating();
};

class RatePanel : public engine::Behaviour {
 public:
  void Rate();
  void Later();

 private:
  void Close();
};
}  // namespace game
