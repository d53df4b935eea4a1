#pragma once
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace game {
// Something to win: an amount of one kind.
struct Reward {
  enum Category { kMoney, kTokens, kMechanicTune, kTireGrip, kShiftTime, kBronze, kSilver, kGold };

  int category = kMoney, amount = 0;
  int size = 0;  // The reward index, which chooses its picture.

  static Reward Of(int category, int size);  // Takes the amount from the table of `Rewards`.
  static Reward Draw(int first, int last);   // Draws a large prize of one of these categories.
  static const Reward kEventDone;            // Every attack pays this.

  bool IsMedal() const { return category >= kBronze; }
  std::string Icon() const;  // Returns the name of its icon.
  std::string Text() const;  // Icon and amount; the colour tag is left open.
  std::string Name() const;
  std::string NamedText() const;                  // Returns Text() followed by the name.
  int& Wallet() const;                            // Returns the player's balance of this kind.
  void Collect(const std::string& reason) const;  // Credits the amount.
};

// The amounts that events and the store give, by category and size.
struct Rewards {
  static constexpr int maxCategory = Reward::kGold + 1, maxReward = 5, maxMoneySprite = 10;
  // A picture of a reward is a pile of equal icons, never more than are won. Money has eleven of them, and
  // every other category five.
  struct Pile {
    const char* icon;
    int count;
  };
  static const std::vector<Pile> bronzeImageList;
  static int CategoryOf(const int& wallet);
  static int RewardValue(int category, int reward);  // Returns 0 outside the table.
  static void CollectReward(int category, int amount, const std::string& reason);
  static int RewardSprite(int category, int reward);  // Returns an index into bronzeImageList.
  static std::string SpriteString(int category);
  static engine::Color RewardFontColor(int category);
};
}  // namespace game
