#pragma once
#include <initializer_list>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/math.h"

namespace game {
struct IsHeard;

// A value that the game keeps of a player. Everything about it is one row of the list in stored_fields.cpp,
// which serves the preferences and the saved game alike.
struct Stored {
  // The fields of a group are written to the preferences together.
  enum Group {
    kNowhere,  // It has no preference.
    kMain,     // Written at each change of screen.
    kViews,    // How the cameras stand.
    kChoices,  // What the player has set or chosen last.
    kLanguage,
    kMaintenance,  // The oil level.
    kCurrency,
    kLevel,
    kCarSelected,
    kCarsBought,
    kStore,  // The items bought in the body shop.
    kChampionship,
    kMvPoints,
    kMvPointBonus,
    kEventProgress,
    kShowInterstitial,
    kRequirementsSeen,
    kTierPurchases,
    kDailySale,
    kWeekEndSale,
    kLimitedOffer,
    kStarterPack,
    kMegaSale,
    kFreeRewards,
    kFirstPurchase,
    kPerks,
    kPrivacyPolicy,
    kPlayTime,
    kPlayerGroup,
    kRecords,  // The best of all cars, and which car it was.
    kVersion104,
    kVersion108,
    kVersion109,
    kHomeTutorial,
    kMapTutorial,
    kFound,  // The controls and screens that the player has used.
    kMecano,
    kTuneTutorial,
    kGarageTutorial,
    kBodyShopTutorial,
    kRaceTutorial,
    kStory,  // The manager's later dialogs.

    // Of each car.
    kPaint,
    kDecals,
    kChassis,
    kWheels,
    kSpoiler,
    kSpoilerPosition,
    kPaidRange,
    kBuild,
    kKits,
    kTune,
    kLaunchLimit,
    kCarRecords,
    kNitro
  };
  using Value = std::variant<std::monostate, int, float, bool, std::string, engine::Color, std::vector<bool>,
                             std::vector<float>>;

  Group group;
  std::string key;   // its preference
  std::string name;  // in the saved game; empty if that doesn't carry it
  // The variable that holds it in the running game.
  std::variant<int*, float*, bool*, std::string*, engine::Color*, std::span<bool>, std::span<float>,
               const IsHeard*>
      place;
  Value initial;       // in the saved game
  double least, most;  // What play can produce; for a text, its length.
  float since;         // The first version whose saved games restore it; the others leave it as it is.
  int car;             // 0 also stands for everything that belongs to no car.

  bool Fits(const Value& value) const;
  Value Now() const;
  void Set(const Value& value) const;  // The value must fit.
  // The saved game restores it only if the player owns the car. Records are also driven in borrowed ones.
  bool NeedsCar() const { return car > 1 && group != kCarRecords; }

  static constexpr float kNever = 1e9f;         // As `since`: the field is saved but never restored.
  static constexpr double kLargestCount = 2e9;  // This leaves room to add to it.
  static constexpr double kLargestReal = 1e9, kLongestText = 4096;

  static const std::vector<Stored>& InSavedGame();  // in the order in which they are written
  static const std::vector<Stored>& OnlyHere();     // The preferences have them, the saved game doesn't.

  // Writes a group, with what is still owed to its numbers.
  static void Save(Group group, int car = 0);
  // Every key is read by itself: one that is missing or unreadable leaves its field as it is. Returns whether
  // any of them is stored.
  static bool Load(Group group, int car = 0);
  static void LoadAllBut(std::span<const Group> groups);

 private:
  void Save() const;
  bool Load() const;
};
}  // namespace game
