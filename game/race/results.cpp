#include "game/race/results.h"

#include "game/opponent/computer_controle_script.h"
#include "game/race/race.h"

namespace game {
BEHAVIOUR(Results, Next)

void Results::StartFunction() {
  isActive = Race::resultsPanelOn = true;
  ComputerControleScript::computerScript->carFinish = true;
}

void Results::Next() {}

}  // namespace game
