#pragma once
#include <string>
#include <vector>

namespace game {
// Something to win: an amount of one kind.
struct Reward {
  enum Category {
    kMoney,
    kTokens,
    kMechanicTune,
    kTireGrip,
    kShiftTime,
    kBronze,
    kSilver,
    kGold,
    kCategories
  };
  static constexpr int kSizes = 5;  // small to huge

  int category = kMoney, amount = 0;

  static Reward Of(int category, int size);  // as events and the store give it
  static Reward Draw(int first, int last);   // a large one of those categories
  static const Reward kEventDone;            // what every challenge pays

  bool IsMedal() const { return category >= kBronze; }
  std::string Icon() const;  // the name of its icon
  std::string Text() const;  // sign and amount in its colour, which stays open
  std::string Name() const;
  std::string NamedText() const;  // the same, followed by its name
  int Pile() const;               // 1..5: how much of it there is to be seen
  int& Wallet() const;            // where the player keeps this kind
  void Collect() const;           // it is the player's; nothing is saved yet
};
}  // namespace game
