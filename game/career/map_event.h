#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/career/rewards.h"
#include "game/opponent/opponent.h"
#include "game/race/results/event_result.h"
#include "game/state/numbered.h"

namespace game {
class EventChoice;
class MV2PushNotifications;
struct Cooldown;
struct KeptLook;
struct LentCar;
struct SoloChallenge;

// An event of the career. All that tells one event from another stands in its row.
struct MapEvent {
  const char* name;       // For most events it is also the text key of the title.
  EventChoice* isChosen;  // Its name in MainMenu.
  const char* zone;       // The text key of its zone; "Tier" for the events that every tier has.
  const char* icon;
  const char* text = "";  // The text key of its explanation.

  // These replace the plain texts.
  std::string (*shortTitle)(int tier) = nullptr;  // It fits a line of its zone.
  std::string (*explanation)() = nullptr;

  // The next challenger, from 1, and how many there are.
  PerTier<int>* counters = nullptr;
  int* counter = nullptr;
  const int* total = nullptr;

  // The race: on any open strip, on the tier's own or on the one of online races.
  enum Strip { kAnyStrip, kTierStrip, kOnlineStrip } strip = kAnyStrip;
  const SoloChallenge* solo = nullptr;  // The player races alone, against a time or a speed.
  int rating = 0;                       // Its difficulty as the panel shows it; 0: the cars decide.
  Opponent (*opponent)() = Opponent::Twin;
  KeptLook (*look)() = nullptr;
  void (*drawAnew)() = nullptr;  // A won race asks for another opponent or another task.
  const LentCar* lentCar = nullptr;
  std::string (*refusal)() = nullptr;  // Why a car can't take part; null: its potential doesn't fit.
  bool startsWithClick = false;        // GO sounds like any other button.

  // What a won race brings, and what the manager says to it. Without a prize only the last one has a popup.
  const int* money = nullptr;
  const Reward* prize = &Reward::kEventDone;
  int* tokens = nullptr;  // Its name in GMS, if the prize is tokens.
  int medal = -1;         // of the last race
  const char *stepText = "", *endText = "", *endTitle = "EventCompleted";
  void (EventResult::*book)(bool won) = &EventResult::Step;
  bool isCounted = true;                 // in the statistics; it also brings experience
  void (*report)(int number) = nullptr;  // Tells the analytics of the popup's tier or challenger.
  int* totalDone = nullptr;              // How often the player came to its end.
  bool* isOver = nullptr;                // It stays chosen until this is true; null ends it after each race.

  // What it costs to give up a race. One that costs nothing can be repeated when it is lost.
  void (*forfeit)() = nullptr;
  const char* forfeitText = "QuitRaceMainText";

  bool hasStakes = false;   // The chosen stake decides on the opponent. The map's lesson leads here.
  bool opensTiers = false;  // It is won once, when the career is at its tier, and opens the next one.
  bool isOnline = false;    // It needs a connection, and has a cooldown once it is done.
  bool isMultiplayer = false;
  const bool* isOpen = nullptr;           // Some are closed at times,
  std::string (*closedText)() = nullptr;  // and this says why.

  // Once it is done it stays closed for `length` seconds, and then begins anew.
  struct Rest {
    bool& isDone;
    Cooldown& cooldown;
    const int& length;
    void (MV2PushNotifications::*remind)() = nullptr;  // when it is open again
    int firstTier = 1;                                 // The cooldown stands still without this tier.
  };
  std::optional<Rest> rest;
  const bool* isDone = nullptr;  // The same for one that the calendar opens again.
  const char* doneText = "Complete";
  bool* showInterstitial = nullptr;  // The ad that follows it has been shown.
  bool loadsAd = false;              // That ad is loaded while the player races.

  // Its line and its button.
  const int* iconNumber = nullptr;
  bool isQuiet = false;      // It shows no percentage, and makes no sound while it is closed.
  bool clicksFirst = false;  // It also sounds like a button when it is offline.

  static std::vector<MapEvent>& All();
  static const MapEvent& Named(std::string_view name);
  static const MapEvent* Chosen();   // Returns null if none is chosen.
  static const MapEvent& Entered();  // The chosen one, where there has to be one.
  static const LentCar* CarLent();   // by the chosen one; null: none

  int* Next() const;               // The counter, here of the current tier; null without challengers.
  bool IsLast() const;             // The last challenger is next.
  int Challenger(int tier) const;  // Returns 0 for events without challengers.
  float Progress(int tier) const;  // 0..1
  bool IsDone() const { return rest ? rest->isDone : isDone && *isDone; }
  bool IsComplete(int tier) const;
  bool CanEnter(int tier) const;
  bool IsOpen() const { return !isOpen || *isOpen; }
  bool IsOffline() const;  // It needs a connection, and there is none.
  std::string Title() const;
  std::string ShortTitle(int tier) const;
  std::string Explanation() const;
};
}  // namespace game
