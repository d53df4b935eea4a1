#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"

namespace game {

// Names for opponents, by tier: the text has one on each line and a "/" between two tiers.
class NameList : public engine::Behaviour {
 public:
  inline static std::map<int, std::vector<std::string>> nameDictionnary;
  inline static std::vector<std::string> nameListRef;  // The names of the current tier.
  engine::Setting<std::string> nameTextAsset{this, "nameTextAsset"};

  static void ParseText(const std::string& text);

  void Created() override;

 private:
  static void AddToDictionnary(int tier, const std::string& tierNames);  // Drops blank lines and repeats.
};

}  // namespace game
