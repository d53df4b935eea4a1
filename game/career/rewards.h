#pragma once
#include <string>
#include <vector>

namespace game {
// Something to win: an amount of one kind.
struct Reward {
  enum Category { kMoney, kTokens, kMechanicTune, kTireGrip, kShiftTime, kBronze, kSilver, kGold };

  int category = kMoney, amount = 0;

  static Reward Of(int category, int size);  // Takes the amount from the table of `Rewards`.
  static Reward Draw(int first, int last);   // Draws a large prize of one of these categories.
  static const Reward kEventDone;            // what every challenge pays

  bool IsMedal() const { return category >= kBronze; }
  std::string Icon() const;  // the name of its icon
  std::string Text() const;  // Icon and amount; the colour tag is left open.
  std::string Name() const;
  std::string NamedText() const;  // the same, followed by its name
  int Pile() const;               // How many icons the popup piles up, 1 to 5.
  int& Wallet() const;            // where the player keeps this kind
  void Collect() const;           // Credits the amount without saving.
};

// The amounts that events and the store give, by category and size.
struct Rewards {
  static constexpr int maxCategory = Reward::kGold + 1, maxReward = 5;
  static int RewardValue(int category, int reward);  // Returns 0 outside the table.
  static void CollectReward(int category, int amount);
  static std::string SpriteString(int category);
};
}  // namespace game
