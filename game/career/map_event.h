#pragma once
#include <span>
#include <string>
#include <string_view>

#include "game/state/numbered.h"

namespace game {
struct Cooldown;

// An event of the career: one row for the map, its panel and its line on the label of its zone.
struct MapEvent {
  const char* name;  // also the key of its title
  bool* isChosen;    // MainMenu's flag
  const char* text;  // key of what its panel explains
  const char* zone;  // key; "Tier" for events that each tier has
  const char* icon;
  // The next challenger, from 1, and how many there are.
  const PerTier<int>* counters = nullptr;
  const int *counter = nullptr, *total = nullptr;
  // An online event needs a connection and has a cooldown once it is done.
  bool isOnline = false;
  const bool* isDone = nullptr;
  bool* showInterstitial = nullptr;  // the ad after it was shown
  const Cooldown* cooldown = nullptr;

  static std::span<const MapEvent> All();
  static const MapEvent& Named(std::string_view name);
  static const MapEvent* Chosen();  // null when there is none

  int Challenger(int tier) const;  // 0 for events without challengers
  float Progress(int tier) const;  // 0..1
  bool IsComplete(int tier) const;
  bool CanEnter(int tier) const;
  bool IsOffline() const;  // it needs the internet, and there is none
  std::string Title(int tier) const;
  std::string Explanation() const;
};
}  // namespace game
