#pragma once
#include <string>
#include <vector>

#include "game/state/numbered.h"

namespace game {
class Requirements;
struct CarLogos;
struct CarLook;

// One of the seven things that the body shop sells. Each has a displayed number and an installed one. A
// number may have a requirement; once that is met it is unlocked for medals, and then installed for tokens.
struct ShopItem {
  enum Kind { kPaint, kComplete, kHood, kSide, kChassis, kWheels, kSpoiler, kKinds };
  static const ShopItem all[kKinds];
  static constexpr int silverMedalCost = 3, installTokenCost = 5;

  const char* name;  // Part of the keys of its texts.
  int first;         // The lowest number. -1 is the player's own picture, and 0 is none.
  const int& last;
  Owned& owned;
  Requirements* earned;  // Null for a chassis, which comes with its car.
  int& (*number)(CarLook&);
  bool (*isSame)(const CarLook&, const CarLook&);  // Ignores differences that can't be seen.
  void (*copy)(CarLook& to, const CarLook& from);
  void (*strip)(CarLook&, const CarLook& factory);  // Restores the factory look.
  void (*save)(const CarLogos&);

  // A layer's first decal stands out from what it lies on, until the player picks its colour.
  static void TintDecals();
  static float Tenths(float value);  // Sliders are compared in tenths, with halves rounded to even.
  // Names each difference between the wheels of two looks.
  static std::vector<const char*> BasicCheckForWheels(const CarLook& a, const CarLook& b);

  int Index() const { return int(this - all); }  // For paint and decals it is also the picture's slot.
  std::string Title() const;
  int Shown() const;
  int Installed() const;
  bool IsInstalled() const;  // Compares colours, finish and position too.
  bool IsOwned() const;
  bool HasRequirement() const;  // False once the item is owned.
  bool IsAvailable() const;     // Its requirement is met, or it has none.
  std::string Requirement() const;
  int MedalCost() const;  // The price of unlocking the displayed item; 0 if it is owned or locked.
  int TokenCost() const;  // The price of installing it; 0 if it is unchanged or not owned.

  void Browse(int by) const;
  void Reset() const;       // Displays the installed state again.
  void Default() const;     // Displays the factory state.
  bool HasDefault() const;  // Whether the page offers Default.
  bool Unlock() const;      // Pays the medals. Returns false if there are too few.
  void Install() const;

  bool IsNews() const;       // Its requirement is met, and the player has not seen it since.
  void Seen() const;         // Marks the item as seen, so it no longer counts as new.
  std::string Note() const;  // Returns the status line under the item's number, or "".
};

}  // namespace game
