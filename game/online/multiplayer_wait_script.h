#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/online/messages.h"

namespace game {

// Keeps both devices of an online race in step. Nobody waits longer than twelve seconds for the other one: at
// the line, at the finish and in the results. The host counts; a guest counts along, for a host that has
// fallen silent.
class MultiplayerWaitScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MultiplayerWaitScript> inst;
  enum Phase { kStart, kRaceFinish, kEnd, kPhases };
  static bool IsOver(Phase phase);
  void Hear(const CountDown& told);

  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::Wired<engine::Text> mainText{this, "waitText"}, textBottom{this, "waitTextBottom"};
  engine::Wired<engine::Object> mainBack{this, "waitBack"};
  struct Count {
    float left = 12;  // s
    int told = 12;
    bool isOver = false;
  };
  std::array<Count, kPhases> counts;
  float waitTime = 0, unanswered = 0;  // s

  void CountFor(Phase phase, bool hasBegun, bool isDone);
  void End(Phase phase);
  void Show(const char* key, const char* whatFollows, Phase phase);
  void ShowPhase();
};

}  // namespace game
