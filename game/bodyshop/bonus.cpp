#include "game/bodyshop/bonus.h"

#include "game/career/requirement_script.h"
#include "game/state/economy.h"

namespace game {
namespace {
constexpr int kPerTier = 2;
int Of(int item, bool isEarned) { return isEarned ? Economy::ItemTier(item) * kPerTier : 0; }
}  // namespace

int Bonus::CarPaintMoneyBonus(int item) {
  return Of(item, RequirementScript::CheckIfCarPaintNeedRequirement(item));
}
int Bonus::CompleteXpBonus(int item) {
  return Of(item, RequirementScript::CheckIfCompleteNeedRequirement(item));
}
int Bonus::HoodXpBonus(int item) { return Of(item, RequirementScript::CheckIfHoodNeedRequirement(item)); }
int Bonus::SideXpBonus(int item) { return Of(item, RequirementScript::CheckIfSideNeedRequirement(item)); }
int Bonus::TotalXPBonus(int complete, int hood, int side) {
  return CompleteXpBonus(complete) + HoodXpBonus(hood) + SideXpBonus(side);
}

}  // namespace game
