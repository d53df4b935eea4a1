#include "game/opponent/computer_controle_script.h"

#include "game/car/strip_run.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ComputerControleScript)

void ComputerControleScript::Created() {
  computerScript = this;
  static_cast<Drivetrain&>(*this) = StripRun::Prepare(GMS::computerSelected);
}

void ComputerControleScript::Frame() { Evaluate(0); }

}  // namespace game
