#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The world map. One menu flag is set: the event being entered.
class MainMenu : public engine::Behaviour {
 public:
  inline static bool menuRace = false, menuLadder = false, menuTournament = false, menuTier = false,
                     menuMV = false, menuChallenger = false, menuDaily = false, menuWeekEnd = false,
                     menuCarAttack = false, menuCosmeticAttack = false, menuGhostAttack = false,
                     menuTuneAttack = false, menuManualAttack = false, menuTimeAttack = false,
                     menuTimeAttackMile = false, menuAccelerationAttack = false, menuSpeedAttack = false;
  inline static bool menuMultiPlayer = false;
  static bool IsAnEventChosen() {
    return menuRace || menuLadder || menuTournament || menuTier || menuMV || menuChallenger || menuDaily ||
           menuWeekEnd || menuCarAttack || menuCosmeticAttack || menuGhostAttack || menuTuneAttack ||
           menuManualAttack || menuTimeAttack || menuTimeAttackMile || menuAccelerationAttack ||
           menuSpeedAttack || menuMultiPlayer;
  }
  // Against a time or a speed, alone on the strip.
  static bool IsSoloChallenge() {
    return menuTimeAttack || menuTimeAttackMile || menuAccelerationAttack || menuSpeedAttack;
  }
  inline static int totalUpgradesAvailable = 0;
  inline static bool bodyshopFirstTime = false, garageCreateCarFirstTime = false, garageFirstTime = false,
                     testDriveFirstTime = false;  // hints shown
};

}  // namespace game
