#include "game/career/objectif_panel.h"

#include <algorithm>

#include "engine/core/random.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
Objectif ObjectifPanel::NewObjectif(int number) {
  struct Kind {
    const char* title;
    int maxCount, rewardCategory, reward;
  };
  static constexpr Kind kKinds[] = {{"ObjectifTotalTitleText", 5, 7, 0}, {"Objectif1TitleText", 2, 5, 1},
                                    {"Objectif2TitleText", 1, 5, 1},     {"Objectif3TitleText", 1, 5, 1},
                                    {"Objectif4TitleText", 1, 1, 3},     {"Objectif5TitleText", 6, 1, 3}};
  auto& kind = kKinds[number >= 0 && number <= 5 ? number : 1];
  Objectif made;
  made.id = number;
  made.description = Localizatron::TranslateOrKey(kind.title);
  made.maxCount = kind.maxCount;
  made.rewardCategory = kind.rewardCategory;
  made.reward = kind.reward;
  return made;
}

void ObjectifPanel::CreateObjectivesIfListDoesntExist() {
  std::vector<int> tasks;
  for (int id = 1; id < maxNumberOfObjectif; ++id)
    tasks.insert(tasks.begin() + engine::Random::Range(0, int(tasks.size()) + 1), id);
  objectifList.push_back(NewObjectif(0));
  for (int id : tasks) objectifList.push_back(NewObjectif(id));
  GMS::SaveObjectifs();
}

void ObjectifPanel::AddToObjectifCount(int id) {
  for (auto& task : objectifList) {
    if (task.id == id && id != 0) task.count = std::min(task.count + 1, task.maxCount);
    task.isCompleted = task.count >= task.maxCount;
  }
  GMS::SaveObjectifs();
}
}  // namespace game
