#pragma once

namespace game {

// Patterns and decals that have an unlock requirement raise the prizes of a race. All values are percentages.
struct Bonus {
  static constexpr int bonusPerTier = 2;
  static int CarPaintMoneyBonus(int carPaintLogo);
  static int TotalXPBonus(int complete, int hood, int side);
  static int CompleteXpBonus(int completeLogo);
  static int HoodXpBonus(int hoodLogo);
  static int SideXpBonus(int sideLogo);
};

}  // namespace game
