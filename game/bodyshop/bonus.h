#pragma once

namespace game {

// What a livery earns: patterns and decals that the player had to reach something for raise prizes, in
// percent.
struct Bonus {
  static int CarPaintMoneyBonus(int carPaintLogo);
  static int TotalXPBonus(int complete, int hood, int side);
  static int CompleteXpBonus(int completeLogo);
  static int HoodXpBonus(int hoodLogo);
  static int SideXpBonus(int sideLogo);
};

}  // namespace game
