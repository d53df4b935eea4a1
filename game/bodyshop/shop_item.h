#pragma once
#include <string>

#include "game/state/numbered.h"

namespace game {
class Requirements;
struct CarLogos;
struct CarLook;

// What the look of a car is put together from. Each item has a number on show and one that the selected car
// wears; it is earned, unlocked for medals and installed for tokens by itself.
struct ShopItem {
  enum Kind { kPaint, kComplete, kHood, kSide, kChassis, kWheels, kSpoiler, kKinds };
  static const ShopItem all[kKinds];
  static constexpr int kUnlockMedals = 3, kInstallTokens = 5;

  const char* name;  // in the keys of its texts
  int first;         // -1 is a picture of the player's own, 0 none
  const int& last;
  Owned& owned;
  Requirements* earned;  // null: it comes with its car
  int& (*number)(CarLook&);
  bool (*isSame)(const CarLook&, const CarLook&);  // no difference that counts
  void (*copy)(CarLook& to, const CarLook& from);
  void (*strip)(CarLook&, const CarLook& factory);  // to how it was delivered
  void (*save)(const CarLogos&);

  static float Tenths(float value);  // Sliders are compared like this; halves go to the even tenth.

  int Index() const { return int(this - all); }  // for paint and decals also the slot of the own picture
  int Shown() const;
  int Installed() const;
  bool IsInstalled() const;  // just as it is shown
  bool IsOwned() const;
  bool HasRequirement() const;  // it must be earned before it can be owned
  bool IsAvailable() const;     // nothing is left to be earned
  std::string Requirement() const;
  int MedalCost() const;  // to unlock what is shown
  int TokenCost() const;  // to install it

  void Browse(int by) const;
  void Reset() const;  // to what is installed
  void Default() const;
  bool HasDefault() const;  // there is something to strip
  bool Unlock() const;      // pays the medals; false without enough of them
  void Install() const;

  bool IsNews() const;       // it was earned, and the player sees it for the first time
  void Seen() const;         // he has now
  std::string Note() const;  // what will become of it; "" where that can be seen
};

}  // namespace game
