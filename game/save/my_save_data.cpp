#include "game/save/my_save_data.h"

#include <unordered_map>

namespace game {
int MySaveData::Find(const std::string& name) {
  static const auto numbers = [] {
    std::unordered_map<std::string, int> map;
    for (auto& field : Fields()) map.emplace(field.name, int(map.size()));
    return map;
  }();
  auto found = numbers.find(name);
  return found == numbers.end() ? -1 : found->second;
}

MySaveData::MySaveData() {
  values.reserve(Fields().size());
  for (auto& field : Fields()) values.push_back(field.initial);
}
}  // namespace game
