#include "game/online/my_lobby_player_list.h"

#include "game/bodyshop/car_style.h"
#include "game/online/network.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

namespace game {
namespace {}  // namespace

void MyLobbyPlayerList::TellOwn(bool isReady) {
  int car = GMS::carSelected;
  own = {};
  own.Ready = isReady;
  own.Name = GMS::playerName;
  own.ProfileName = GMS::playerProfileName;
  own.Level = GMS::level;
  own.Points = GMS::mvPoints;
  own.CarNumber = car;
  own.Potential = int(engine::RoundHalfEven(GMS::potential));
  own.Power = int(GMS::carHp);
  own.PowerRpm = int(GMS::carPowerRpm);
  own.Weight = CarStyle::carWeight;
  own.QuarterMile = GMS::lastQuarterMileSelectedForMultiplayer;
  if (CarUpgrades::Has(car)) {
    auto& record = CarUpgrades::Of(car);
    own.ElapseTime = record.record;
    own.ElapseTimeMile = record.recordMile;
    own.TrapSpeed = int(engine::RoundHalfEven(record.recordTrapSpeed));
    own.TrapSpeedMile = int(engine::RoundHalfEven(record.recordMileTrapSpeed));
  }
  ++changes;
  Network::Send(own);
}

void MyLobbyPlayerList::Change(const LobbyPlayerInfoState& told) {
  other = told;
  isOtherThere = true;
  ++changes;
}

void MyLobbyPlayerList::RemoveOther() {
  other = {};
  isOtherThere = false;
  ++changes;
}

}  // namespace game
