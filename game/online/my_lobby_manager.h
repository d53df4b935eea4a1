#pragma once
#include <optional>
#include <string>

#include "engine/core/behaviour.h"
#include "game/online/messages.h"

namespace game {

// Meets another player: connects a while after the lobby was entered, looks for a room whose host waits for
// somebody like this player, or opens one. Then it listens to the other device, brings both to the strip and
// back, and tells why a meeting has ended. Stays alive from the first visit to the lobby on.
class MyLobbyManager : public engine::Behaviour {
 public:
  inline static engine::Ref<MyLobbyManager> inst;
  inline static bool dontWantToAutoConnect = false;  // the player holds it
  static constexpr float refreshTime = 5;            // s until it connects, and then for the rooms to be seen
  static constexpr int regionIndex = 3;              // of private rooms

  // Why a meeting ended.
  enum Reason { kLeft, kChallengerLeftRoom, kChallengerLeftRace, kNoRoom, kNotJoined, kOffline };

  static bool HasNetwork();  // a relay can do without the internet
  void Connect();
  void GoBackButton();
  void RemoveChallenger();
  void End(Reason reason);
  void ReturnToLobby();  // both, after a race

  int Order() const override { return -100; }
  void Created() override;
  void Started() override;
  void PhysicsStep() override;
  void Frame() override;

 private:
  float wait = 0, waitForAutomaticReconnection = 0;  // s
  float holdNotice = 0, silence = 0;                 // s
  int peer = 0;
  int destination = -1;  // the scene that is being loaded
  std::string ownRoom;
  bool lastQuarterMile = false;  // of races between players who wanted different ones
  std::optional<CarArrival> arrival;

  void MySessionListUpdate();
  void CountDownToConnect();
  static bool MayConnect();
  void Tell(Reason reason);

  void Hear(const std::string& message);
  void PeerCame();
  void PeerLeft();
  void Part();
  void StartLevel();
  engine::Sequence StartRacing();
  void GoTo(int scene);
  void SceneLoaded();
};

}  // namespace game
