#pragma once
#include <string>
#include <vector>

namespace game {
// A small task between races, with its reward.
struct Objectif {
  int id = 0;
  bool isCompleted = false, hasBeenClaimed = false;
  std::string description;
  int count = 0, maxCount = 1;
  int rewardCategory = 0, reward = 0;
};

struct ObjectifPanel {
  inline static int maxNumberOfObjectif = 6;
  inline static std::vector<Objectif> objectifList;  // the first one counts the others

  static Objectif NewObjectif(int number);
  static void CreateObjectivesIfListDoesntExist();
  static void AddToObjectifCount(int id);  // one step further
};
}  // namespace game
