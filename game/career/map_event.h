#pragma once
#include <span>
#include <string>
#include <string_view>

#include "game/state/numbered.h"

namespace game {
class EventChoice;
struct Cooldown;
struct Reward;

// An event of the career. The map, the event's panel and its line on the zone's label all read this row.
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
  const PerTier<int>* counters = nullptr;
  const int *counter = nullptr, *total = nullptr;
  int* tokens = nullptr;  // Its prize in GMS, if it is an attack that pays tokens.

  // Where it is raced: the tier's strip, one drawn from all that are open, the online one, or alone.
  enum Strip { kAnyStrip, kTierStrip, kOnlineStrip, kSolo } strip = kAnyStrip;
  int rating = 0;  // Its difficulty as the panel shows it; 0: the cars decide.

  // What a won race brings, and what the manager says to it. Without a prize only the last race pays.
  const Reward* prize = nullptr;
  int medal = -1;                // of the last race
  const bool* isOver = nullptr;  // It stays chosen until this is true; null ends it at once.
  const char *stepText = "", *endText = "", *endTitle = "EventCompleted";

  bool hasStakes = false;   // The chosen stake decides on the opponent. The map's lesson leads here.
  bool opensTiers = false;  // It is won once, when the career is at its tier, and opens the next one.
  bool isOnline = false;    // It needs a connection, and has a cooldown once it is done.
  bool isMultiplayer = false;
  const bool* isOpen = nullptr;           // Some are closed at times,
  std::string (*closedText)() = nullptr;  // and this says why.
  const bool* isDone = nullptr;
  const char* doneText = "Complete";
  const Cooldown* cooldown = nullptr;
  bool* showInterstitial = nullptr;  // The ad that follows it has been shown.
  bool loadsAd = false;              // That ad is loaded while the player races.

  // Its line and its button.
  const int* iconNumber = nullptr;
  bool isQuiet = false;      // It shows no percentage, and makes no sound while it is closed.
  bool clicksFirst = false;  // It also sounds like a button when it is offline.

  static std::span<const MapEvent> All();
  static const MapEvent& Named(std::string_view name);
  static const MapEvent* Chosen();   // Returns null if none is chosen.
  static const MapEvent& Entered();  // The chosen one, where there has to be one.

  int Challenger(int tier) const;  // Returns 0 for events without challengers.
  float Progress(int tier) const;  // 0..1
  bool IsComplete(int tier) const;
  bool CanEnter(int tier) const;
  bool IsOpen() const { return !isOpen || *isOpen; }
  bool IsOffline() const;  // It needs a connection, and there is none.
  std::string Title() const;
  std::string ShortTitle(int tier) const;
  std::string Explanation() const;
};
}  // namespace game
