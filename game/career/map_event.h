#pragma once
#include <span>
#include <string>
#include <string_view>

#include "game/state/numbered.h"

namespace game {
class EventChoice;
struct Cooldown;

// An event of the career. The map, the event's panel and its line on the zone's label all read this row.
struct MapEvent {
  const char* name;       // For most events it is also the text key of the title.
  EventChoice* isChosen;  // Its name in MainMenu.
  const char* text;       // The text key of its explanation.
  const char* zone;       // The text key of its zone; "Tier" for the events that every tier has.
  const char* icon;
  // The next challenger, from 1, and how many there are.
  const PerTier<int>* counters = nullptr;
  const int *counter = nullptr, *total = nullptr;
  // An online event needs a connection and has a cooldown once it is done.
  bool isOnline = false;
  const bool* isDone = nullptr;
  bool* showInterstitial = nullptr;  // The ad that follows it has been shown.
  const Cooldown* cooldown = nullptr;

  static std::span<const MapEvent> All();
  static const MapEvent& Named(std::string_view name);
  static const MapEvent* Chosen();  // Returns null if none is chosen.

  int Challenger(int tier) const;  // Returns 0 for events without challengers.
  float Progress(int tier) const;  // 0..1
  bool IsComplete(int tier) const;
  bool CanEnter(int tier) const;
  bool IsOffline() const;   // It needs a connection, and there is none.
  int* TokenPrize() const;  // Returns its prize in GMS, or null if it is not an attack that pays tokens.
  std::string Title() const;
  std::string ShortTitle(int tier) const;  // It fits a line of its zone.
  std::string Explanation() const;
};
}  // namespace game
