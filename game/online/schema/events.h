#pragma once
#include <sstream>
#include <variant>

#include "game/online/schema/meta.h"
#include "game/online/schema/route.h"

// The one-off messages of online play.
namespace game {

template <class Event>
struct EventListener {
  virtual void OnEvent(const Event& event) = 0;

 protected:
  ~EventListener() = default;
};

template <class Event>
Pooled<Event> CreateEvent(const NetRoute& route) {
  auto event = NetEnvironment::Create<Event>();
  if (event) event->route = route;
  return event;
}

// Returns a text for the log, such as "[LoadLevel Ready=True]".
template <class Event>
std::string EventText(const Event& event) {
  std::ostringstream text;
  text << '[' << NetAssets::ToString<Event>();
  Event::Each([&]<class T>(const char* name, T Event::*property) {
    text << ' ' << name << '=';
    if constexpr (std::is_same_v<T, bool>)
      text << (event.*property ? "True" : "False");
    else
      text << event.*property;
  });
  return text.str() + ']';
}

// Create takes the arguments of any NetRoute. The host ignores a host-only event that comes from his guest.
#define MV_EVENT(Class, id, isHostOnly, LIST)                                                          \
  static constexpr int kTypeId = id;                                                                   \
  static constexpr bool kIsHostOnly = isHostOnly;                                                      \
  using Listener = EventListener<Class>;                                                               \
  MV_PROPERTIES(Class, LIST)                                                                           \
  NetRoute route;                                                                                      \
  static Pooled<Class> Create(const auto&... where) { return CreateEvent<Class>(NetRoute(where...)); } \
  std::string ToString() const { return EventText(*this); }

#define MV_COUNTDOWN(P) P(int, Time)
#define MV_LOAD_LEVEL(P) P(bool, Ready)
#define MV_CAR_RESULT(P) P(bool, CarFinish) P(bool, FalseStart) P(float, CarTimer) P(float, CarProgression)

// The whole seconds that are left of one of the host's countdowns.
template <int kId>
struct CountdownEvent {
  MV_EVENT(CountdownEvent, kId, true, MV_COUNTDOWN)
};
using LobbyCountdown = CountdownEvent<2>;  // Nobody sends it, but its id stays reserved.
using StartTimerCountDown = CountdownEvent<5>;
using RaceFinishCountDown = CountdownEvent<6>;
using EndTimerCountDown = CountdownEvent<7>;

// The host removes the challenger from the room.
struct LobbyPlayerKick {
  MV_EVENT(LobbyPlayerKick, 3, true, MV_NO_PROPERTIES)
};

// Each device sends it when it sees both cards ready.
struct LoadLevel {
  MV_EVENT(LoadLevel, 4, false, MV_LOAD_LEVEL)
};

// A car has finished, or its time to finish has run out.
struct CarReliableEvent {
  MV_EVENT(CarReliableEvent, 8, false, MV_CAR_RESULT)
  void Tame();
};

using NetEvent = std::variant<LobbyCountdown, LobbyPlayerKick, LoadLevel, StartTimerCountDown,
                              RaceFinishCountDown, EndTimerCountDown, CarReliableEvent>;

#define MV_EVENT_NAMES(Event)       \
  using Event##_Meta = Meta<Event>; \
  using I##Event##Listener = Event::Listener;
MV_EVENT_NAMES(LobbyCountdown)
MV_EVENT_NAMES(LobbyPlayerKick)
MV_EVENT_NAMES(LoadLevel)
MV_EVENT_NAMES(StartTimerCountDown)
MV_EVENT_NAMES(RaceFinishCountDown)
MV_EVENT_NAMES(EndTimerCountDown)
MV_EVENT_NAMES(CarReliableEvent)

// A behaviour that receives every event and ignores those whose handler it doesn't override.
class NetEventListener : public engine::Behaviour,
                         public ILobbyCountdownListener,
                         public ILobbyPlayerKickListener,
                         public ILoadLevelListener,
                         public IStartTimerCountDownListener,
                         public IRaceFinishCountDownListener,
                         public IEndTimerCountDownListener,
                         public ICarReliableEventListener {
 public:
  void OnEvent(const LobbyCountdown&) override {}
  void OnEvent(const LobbyPlayerKick&) override {}
  void OnEvent(const LoadLevel&) override {}
  void OnEvent(const StartTimerCountDown&) override {}
  void OnEvent(const RaceFinishCountDown&) override {}
  void OnEvent(const EndTimerCountDown&) override {}
  void OnEvent(const CarReliableEvent&) override {}
};

}  // namespace game
