#include "game/online/schema/registry.h"

#include <stdexcept>
#include <utility>

#include "game/records/car_upgrades.h"

namespace game {

int NetObjectTemplates::Car(int chassis) {
  constexpr std::array kIds{1, 2, 13, 20, 21, 22, 23, 24, 25, 26, 3,  4,  5,
                            6, 7, 8,  9,  10, 11, 12, 14, 15, 16, 17, 18, 19};
  constexpr int kListed = int(kIds.size());
  return chassis < kListed ? kIds.at(size_t(chassis)) : PlayerInfo + 1 + chassis - kListed;
}

std::optional<int> NetObjectTemplates::ChassisOf(int id) {
  for (int chassis = 0; chassis <= kCatalogueCars; ++chassis)
    if (Car(chassis) == id) return chassis;
  return {};
}

NetScenesInternal::Maps& NetScenesInternal::Registry() {
  static Maps maps;
  static bool isFilled = false;
  if (!std::exchange(isFilled, true))
    for (short id = 0; auto* name : NetScenes::AllScenes) NetScenes::AddScene(0, id++, name);
  return maps;
}

void NetScenes::AddScene(short prefix, short id, const std::string& name) {
  auto& [nameLookup, indexLookup] = Registry();
  int index = prefix << 16 | id;
  if (nameLookup.contains(name) || indexLookup.contains(index))
    throw std::invalid_argument("the scene " + name + " or its index is registered already");
  nameLookup[name] = index;
  indexLookup[index] = name;
}

std::optional<int> NetScenesInternal::GetSceneIndex(const std::string& name) {
  if (!Registry().nameLookup.contains(name)) return {};
  return Registry().nameLookup[name];
}

std::optional<std::string> NetScenesInternal::GetSceneName(int index) {
  if (!Registry().indexLookup.contains(index)) return {};
  return Registry().indexLookup[index];
}

}  // namespace game
