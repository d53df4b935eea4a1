#include "game/online/schema/meta.h"

#include <algorithm>
#include <stdexcept>

#include "game/online/schema/events.h"
#include "game/online/schema/states.h"

namespace game {

size_t NetMeta::IndexOf(std::string_view property) const {
  auto found = std::ranges::find(properties, property, &NetProperty::name);
  if (found == properties.end()) throw std::out_of_range("no property " + NetAssets::Combine(name, property));
  return size_t(found - properties.begin());
}

void NetEnvironment::EnvironmentSetup() {
  factories = {&LobbyCommand_Meta::Instance(),        &LobbyCountdown_Meta::Instance(),
               &LobbyPlayerKick_Meta::Instance(),     &LoadLevel_Meta::Instance(),
               &StartTimerCountDown_Meta::Instance(), &RaceFinishCountDown_Meta::Instance(),
               &EndTimerCountDown_Meta::Instance(),   &CarReliableEvent_Meta::Instance(),
               &PlayerCarSetUp_Meta::Instance(),      &LobbyPlayerInfoState_Meta::Instance()};
}

}  // namespace game
