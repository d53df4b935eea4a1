#include "game/opponent/name_list.h"

#include <algorithm>
#include <sstream>

#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace game {
BEHAVIOUR(NameList)

void NameList::Created() {
  if (!nameDictionnary.empty()) return;
  auto text = engine::Files::Read(engine::Files::Content(nameTextAsset));
  if (!text) engine::Log::Error("no names for opponents in " + *nameTextAsset);
  ParseText(text.value_or(""));
}

void NameList::ParseText(const std::string& text) {
  int tier = 1;
  for (size_t from = 0; from <= text.size(); ++tier) {
    size_t end = std::min(text.find('/', from), text.size());
    AddToDictionnary(tier, text.substr(from, end - from));
    from = end + 1;
  }
}

void NameList::AddToDictionnary(int tier, const std::string& tierNames) {
  auto& names = nameDictionnary[tier];
  std::istringstream lines(tierNames);
  for (std::string name; std::getline(lines, name);) {
    bool isBlank = name.find_first_not_of(" \t\r\v\f") == name.npos;
    if (!isBlank && std::ranges::find(names, name) == names.end()) names.push_back(name);
  }
}

}  // namespace game
