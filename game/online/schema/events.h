#pragma once
#include <sstream>
#include <variant>

#include "game/online/schema/properties.h"

// The one-off messages of online play.
namespace game {

enum class NetTargets { kEveryone = 2, kOthers = 4, kOnlyController = 7 };
enum class NetDelivery { kUnreliable = 0, kReliableOrdered = 2 };

struct NetRoute {
  NetTargets targets = NetTargets::kEveryone;
  NetDelivery delivery = NetDelivery::kReliableOrdered;
  bool isHostOnly = false;  // A guest who sends it is ignored.
};

#define MV_NO_PROPERTIES(P)
#define MV_COUNTDOWN(P) P(int, Time)
#define MV_LOAD_LEVEL(P) P(bool, Ready)
#define MV_CAR_RESULT(P) P(bool, CarFinish) P(bool, FalseStart) P(float, CarTimer) P(float, CarProgression)

// The whole seconds that are left of one of the host's countdowns.
template <int kId>
struct CountdownEvent {
  static constexpr int kTypeId = kId;
  static constexpr NetRoute kRoute{.isHostOnly = true};
  MV_PROPERTIES(CountdownEvent, MV_COUNTDOWN)
};
using LobbyCountdown = CountdownEvent<2>;  // Nobody sends it; it keeps its id taken.
using StartTimerCountDown = CountdownEvent<5>;
using RaceFinishCountDown = CountdownEvent<6>;
using EndTimerCountDown = CountdownEvent<7>;

// The host removes the challenger from the room.
struct LobbyPlayerKick {
  static constexpr int kTypeId = 3;
  static constexpr NetRoute kRoute{NetTargets::kOnlyController, NetDelivery::kUnreliable, true};
  MV_PROPERTIES(LobbyPlayerKick, MV_NO_PROPERTIES)
};

// Each device sends it when it sees both cards ready.
struct LoadLevel {
  static constexpr int kTypeId = 4;
  static constexpr NetRoute kRoute{};
  MV_PROPERTIES(LoadLevel, MV_LOAD_LEVEL)
};

// A car has finished, or it won't any more.
struct CarReliableEvent {
  static constexpr int kTypeId = 8;
  static constexpr NetRoute kRoute{NetTargets::kOthers};
  MV_PROPERTIES(CarReliableEvent, MV_CAR_RESULT)
  void Tame();
};

using NetEvent = std::variant<LobbyCountdown, LobbyPlayerKick, LoadLevel, StartTimerCountDown,
                              RaceFinishCountDown, EndTimerCountDown, CarReliableEvent>;

// For the log, as in "[LoadLevel Ready=True]".
template <class Event>
std::string EventText(const Event& event) {
  std::ostringstream text;
  text << '[' << NetTypeOf<Event>().name;
  Event::Each([&]<class T>(const char* name, T Event::*property) {
    text << ' ' << name << '=';
    if constexpr (std::is_same_v<T, bool>)
      text << (event.*property ? "True" : "False");
    else
      text << event.*property;
  });
  return text.str() + ']';
}

}  // namespace game
