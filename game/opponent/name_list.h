#pragma once
#include <map>
#include <string>
#include <vector>

namespace game {
// Names for opponents, by tier.
struct NameList {
  inline static std::map<int, std::vector<std::string>> nameDictionnary;
  inline static std::vector<std::string> nameListRef;  // the tier's in use
};
}  // namespace game
