#include "game/career/objectif_panel.h"

#include <algorithm>

#include "engine/core/random.h"
#include "engine/ui/widgets.h"
#include "game/career/reward_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(ObjectifPanel, ClaimPrize)

namespace {
struct Kind {
  const char* title;
  int maxCount, rewardCategory, reward;
};
// Rewards come from this table and not from the stored list, which may have been edited.
const Kind& KindOf(int id) {
  static constexpr Kind kKinds[] = {
      {"ObjectifTotalTitleText", 5, Reward::kGold, 0}, {"Objectif1TitleText", 2, Reward::kBronze, 1},
      {"Objectif2TitleText", 1, Reward::kBronze, 1},   {"Objectif3TitleText", 1, Reward::kBronze, 1},
      {"Objectif4TitleText", 1, Reward::kTokens, 3},   {"Objectif5TitleText", 6, Reward::kTokens, 3}};
  return kKinds[id >= 0 && id < ObjectifPanel::kIds ? id : 1];
}

Reward RewardOf(const Objectif& task) {
  auto& kind = KindOf(task.id);
  return Reward::Of(kind.rewardCategory, kind.reward);
}
}  // namespace

// ---------------------------------------------------------------- the list

Objectif ObjectifPanel::NewObjectif(int number) {
  auto& kind = KindOf(number);
  Objectif made;
  made.id = number;
  made.description = Tr(kind.title);
  made.maxCount = kind.maxCount;
  made.rewardCategory = kind.rewardCategory;
  made.reward = kind.reward;
  return made;
}

void ObjectifPanel::CreateObjectivesIfListDoesntExist() {
  std::vector<int> tasks;
  for (int id = 1; id < kIds; ++id)
    tasks.insert(tasks.begin() + engine::Random::Range(0, int(tasks.size()) + 1), id);
  objectifList.push_back(NewObjectif(kTotal));
  for (int id : tasks) objectifList.push_back(NewObjectif(id));
  GMS::SaveObjectifs();
}

int ObjectifPanel::CheckIfThereIsAnUnClaimedObjectif() {
  bool isWhole = objectifList.size() == kIds && objectifList[0].id == kTotal;
  for (int id = 0; id < kIds; ++id) isWhole &= std::ranges::count(objectifList, id, &Objectif::id) == 1;
  if (!isWhole) {
    objectifList.clear();
    CreateObjectivesIfListDoesntExist();
  }
  auto& total = objectifList[0];
  total.count = int(std::count_if(objectifList.begin() + 1, objectifList.end(),
                                  [](auto& task) { return task.hasBeenClaimed; }));
  for (auto& task : objectifList) {
    task.count = std::min(task.count, task.maxCount);
    task.isCompleted = task.count == task.maxCount;
  }
  unClaimedObjectif = int(std::ranges::count_if(objectifList, &Objectif::IsClaimable));
  if (auto menu = SubSelectionPanel::inst) menu->RefreshObjectifNotification();
  return unClaimedObjectif;
}

void ObjectifPanel::Changed() {
  CheckIfThereIsAnUnClaimedObjectif();
  GMS::SaveObjectifs();
}

void ObjectifPanel::AddToObjectifCount(int id) {
  for (auto& task : objectifList)
    if (task.id == id && id != kTotal) ++task.count;
  Changed();
}

// ---------------------------------------------------------------- the panel

void ObjectifPanel::Titles() {
  RefreshObjectifs();
  for (size_t i = 0; i < kIds; ++i)
    engine::FindNear(*rows[i], "Reward")->Get<engine::Text>()->text = RewardOf(objectifList[i]).Text();
}

void ObjectifPanel::RefreshObjectifs() {
  CheckIfThereIsAnUnClaimedObjectif();
  for (size_t i = 0; i < kIds; ++i) {
    auto& task = objectifList[i];
    auto part = [row = rows[i]](const char* name) { return engine::FindNear(*row, name); };
    std::string text = Tr(KindOf(task.id).title);
    auto count = " (" + std::to_string(task.count) + "/" + std::to_string(task.maxCount) + ")";
    part("Text")->Get<engine::Text>()->text =
        task.isCompleted ? GMS::SpecUnitString(text) : text + GMS::SpecUnitString(count);
    part("Reward")->SetActive(!task.isCompleted);
    part("Claim")->SetActive(task.IsClaimable());
    part("Done")->SetActive(task.isCompleted);
  }
}

void ObjectifPanel::ClaimPrize(int row) {
  auto& task = objectifList[size_t(row)];
  if (isClaimingPrize || !task.IsClaimable()) return;
  isClaimingPrize = true;
  RewardPanel::Owe({RewardOf(task)});
  task.hasBeenClaimed = true;
  if (task.id == kTotal) objectifList.clear();
  Changed();
  InstantiateParticles::inst->InstantiateShiftParticles(*engine::FindNear(*rows[size_t(row)], "Claim"),
                                                        ColorsAndSprites::resultsColors[3]);
  GameSounds::RefreshSound();
  Titles();
  RewardPanel::ShowReward([] {
    if (inst) inst->HasClaimedPrizeDone();
  });
}

void ObjectifPanel::HasClaimedPrizeDone() {
  isClaimingPrize = false;
  RefreshObjectifs();
}
}  // namespace game
