#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "game/career/rewards.h"

namespace game {
// A small task between races, with its reward.
struct Objectif {
  int id = 0;
  bool isCompleted = false, hasBeenClaimed = false;
  std::string description;
  int count = 0, maxCount = 1;
  int rewardCategory = 0, reward = 0;

  bool IsClaimable() const { return isCompleted && !hasBeenClaimed; }
};

// The objectives, which are counted whether or not the panel exists. The first one counts the others, and
// claiming it renews the list.
class ObjectifPanel : public engine::Behaviour {
 public:
  enum Id { kTotal, kRedeem, kDaily, kAd, kTournament, kHardRace, kIds };
  inline static constexpr int maxNumberOfObjectif = kIds;
  inline static engine::Ref<ObjectifPanel> inst;
  inline static std::vector<Objectif> objectifList;
  inline static int unClaimedObjectif = 0;

  static Objectif NewObjectif(int number);
  static void CreateObjectivesIfListDoesntExist();
  static void AddToObjectifCount(int id);          // Counts one step of that task.
  static int CheckIfThereIsAnUnClaimedObjectif();  // Recounts, and replaces a damaged list.

  void ClaimPrize(int row);
  void HasClaimedPrizeDone();
  void Titles();  // Refreshes the rows and writes their rewards.
  void RefreshObjectifs();
  void Created() override { inst = this; }
  void Refreshed() override { Titles(); }

 private:
  engine::WiredList<engine::Object> rows{this, "Objectives"};
  bool isClaimingPrize = false;
  static void Changed();
};
}  // namespace game
