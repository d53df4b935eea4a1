#include "game/bodyshop/bonus.h"

#include "game/career/requirement_script.h"
#include "game/state/economy.h"

namespace game {
namespace {
int Of(int item, bool isEarned) { return isEarned ? Economy::ItemTier(item) * Bonus::bonusPerTier : 0; }
}  // namespace

int Bonus::CarPaintMoneyBonus(int item) { return Of(item, RequirementScript::carPaint.Needs(item)); }
int Bonus::CompleteXpBonus(int item) { return Of(item, RequirementScript::complete.Needs(item)); }
int Bonus::HoodXpBonus(int item) { return Of(item, RequirementScript::hood.Needs(item)); }
int Bonus::SideXpBonus(int item) { return Of(item, RequirementScript::side.Needs(item)); }
int Bonus::TotalXPBonus(int complete, int hood, int side) {
  return CompleteXpBonus(complete) + HoodXpBonus(hood) + SideXpBonus(side);
}

}  // namespace game
