#include "game/online/schema/registry.h"

#include <algorithm>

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

std::optional<int> NetScenes::GetSceneIndex(std::string_view name) {
  auto found = std::ranges::find(AllScenes, name);
  if (found == AllScenes.end()) return {};
  return int(found - AllScenes.begin());
}

std::optional<std::string> NetScenes::GetSceneName(int index) {
  if (index < 0 || index >= int(AllScenes.size())) return {};
  return AllScenes[size_t(index)];
}

}  // namespace game
