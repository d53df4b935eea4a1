#pragma once
#include "engine/core/behaviour.h"
#include "game/online/schema/net_message.h"
#include "platform/relay.h"

namespace game {

// Hears what happens in a session. It must stand on the object of the Network, or below it.
class GlobalEventListener : public engine::Behaviour {
 public:
  virtual void NetStartBegin() {}
  virtual void NetStartDone() {}
  virtual void NetStartFailed() {}  // The relay can't be reached, or not any more.
  virtual void SessionListUpdated() {}
  virtual void SessionCreated() {}
  virtual void SessionCreationFailed() {}
  virtual void ConnectAttempt() {}
  virtual void ConnectFailed() {}
  virtual void Connected() {}  // A peer is there.
  virtual void Disconnected() {}
  virtual void NetShutdownBegin() {}
  virtual void NetShutdownDone() {}

  virtual void SceneRequested(const std::string& scene) {}  // by the host, on both devices
  virtual void SceneLoadLocalDone(const std::string& scene) {}
  virtual void EntitySpawned(const NetSpawn& spawn) {}
  virtual void StateUpdated(NetMessage& update) {}
  virtual void CommandReceived(const LobbyCommand& command) {}

  virtual void OnEvent(const LobbyCountdown&) {}
  virtual void OnEvent(const LobbyPlayerKick&) {}
  virtual void OnEvent(const LoadLevel&) {}
  virtual void OnEvent(const StartTimerCountDown&) {}
  virtual void OnEvent(const RaceFinishCountDown&) {}
  virtual void OnEvent(const EndTimerCountDown&) {}
  virtual void OnEvent(const CarReliableEvent&) {}
};

// A session of online play, as host or as client, on top of the relay. It knows the schema but not the game.
class Network : public engine::Behaviour {
 public:
  inline static float roomCreateTimeout = 60, roomJoinTimeout = 60;  // s

  static platform::Relay& Line() { return platform::Relay::Get(); }
  static bool IsRunning() { return inst && inst->phase != kOff; }  // until its shutdown is complete
  static bool IsServer() { return IsOpen() && inst->isServer; }
  static bool IsConnected() { return IsServer() || HasPeer(); }
  static bool HasPeer() { return IsOpen() && inst->peer; }
  static std::string RoomName() { return inst ? inst->roomName : ""; }  // the last one created or joined

  static void StartClient() { inst->Start(false); }
  static void StartServer() { inst->Start(true); }
  static void CreateRoom(const std::string& token);  // Its name is a new GUID.
  static void JoinRoom(std::string name);            // A host who joins becomes a client.
  static void Shutdown();

  static void Post(const NetEvent& event);      // to the targets of its route
  static void Dispatch(const NetEvent& event);  // on this device only
  static void LoadScene(const std::string& scene);
  static void Send(const std::string& message, bool isReliable = true);

  int Order() const override { return -100; }
  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  inline static engine::Ref<Network> inst;
  enum Phase { kOff, kOpen, kShuttingDown } phase = kOff;
  platform::Relay::State state = platform::Relay::kOff;  // These three are as the listeners know them.
  int peer = 0, listsReceived = 0;
  bool isServer = false;
  float waited = 0;  // s, for a room or for the end of the shutdown
  std::string roomName;

  static bool IsOpen() { return inst && inst->phase == kOpen; }
  void Start(bool asServer);
  void Enter(std::string name);
  void Hear(NetMessage message);
  void FollowState();
  void FollowPeer();
  template <class Callback, class... Arguments>
  void Tell(Callback callback, Arguments&&... arguments);
};

// Sends what has changed of a state that this device owns; a value that stays the same costs nothing.
template <class State>
class Replica {
 public:
  // Unreliable changes arrive sooner. Each is repeated reliably as soon as its value has come to rest.
  void Send(const State& now, bool isReliable, int entity = 0) {
    ChangeMarks changed = TakeChanges(sent, now), due = unconfirmed | changed;
    unconfirmed = isReliable ? ChangeMarks() : changed;
    for (auto& update : NetMessage::Updates(sent, due & ~unconfirmed, entity)) Network::Send(update);
    for (auto& update : NetMessage::Updates(sent, unconfirmed, entity)) Network::Send(update, false);
  }

 private:
  State sent;
  ChangeMarks unconfirmed;
};

}  // namespace game
