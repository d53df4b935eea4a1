#pragma once
#include "engine/core/behaviour.h"
#include "game/state/numbered.h"

namespace game {

// A look that an event keeps.
struct CarDesign {
  bool copyDone = false;  // it holds one
};

// The look of the opponent's car. Designs are numbers; some events keep theirs until its driver is beaten.
class ComputerDesign : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerDesign> inst;

  inline static PerTier<int> tournamentLastComputerDesign{}, tierLastComputerDesign{},
      ladderLastComputerDesign{};  // 0: none yet
  inline static int mvLastComputerDesign = 0, tuneAttackLastComputerDesign = 0,
                    carAttackLastComputerDesign = 0;
  inline static PerTier<CarDesign> tournamentDesign, tierDesign, ladderDesign;
  inline static CarDesign mvDesign, tuneDesign, carAttackDesign;

  static int RandomizeDesign();
  static void ResetDesign(PerTier<int>& designs);  // of the current tier
  static void ResetDesign(int& design) { design = 0; }
  void RefreshComputerDesign();  // dresses the car that was just made

  void Created() override { inst = this; }
};

}  // namespace game
