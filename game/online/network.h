#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "game/online/schema/net_message.h"
#include "platform/relay.h"

namespace game {

template <class State = void>
class EntityEventListener;

// Receives the callbacks and the global events of a session. It must be on the Network's object or below it.
class GlobalEventListener : public NetEventListener {
 public:
  virtual void NetStartBegin() {}
  virtual void NetStartDone() {}
  virtual void NetStartFailed() {}  // The relay can't be reached, or the connection to it was lost.
  virtual void SessionListUpdated() {}
  virtual void SessionCreated() {}
  virtual void SessionCreationFailed() {}
  virtual void ConnectAttempt() {}
  virtual void ConnectFailed() {}
  virtual void Connected(NetConnection& connection) {}  // A peer joins only from a loaded scene.
  virtual void PeerAnswered() {}  // The first message of the peer is about to be handled.
  virtual void Disconnected(const NetConnection& connection) {}
  virtual void NetShutdownBegin() {}
  virtual void NetShutdownDone() {}

  virtual void SceneRequested(const std::string& scene) {}  // The host wants both devices to load it.
  virtual void SceneLoadLocalDone(const std::string& scene) {}
  virtual void EntityAttached(EntityEventListener<>& entity) {}

  // Each device builds the other's car itself, from these messages.
  virtual void EntitySpawned(const NetSpawn& spawn) {}
  virtual void StateUpdated(NetMessage& update) {}
};

// A session of online play, as host or as client, on top of the relay. It knows the schema but not the game.
class Network : public engine::Behaviour {
 public:
  using Entity = EntityEventListener<>;
  inline static float roomCreateTimeout = 60, roomJoinTimeout = 60;  // seconds

  static platform::Relay& Line() { return platform::Relay::Get(); }
  static bool IsRunning() { return inst && inst->phase != kOff; }  // True until the shutdown is complete.
  static bool IsServer() { return IsOpen() && inst->isServer; }
  static bool IsConnected() { return IsServer() || HasPeer(); }
  // The relay answers twice a second. If it no longer does, nobody hears this device.
  static bool IsLineDead() { return Line().silence > 3; }
  static bool HasPeer() { return IsOpen() && inst->peer.id; }
  static std::string RoomName() { return inst ? inst->roomName : ""; }  // The room last created or joined.

  static void StartClient() { inst->Start(false); }
  static void StartServer() { inst->Start(true); }
  static void CreateRoom(const std::string& token);  // The room's name is a new GUID.
  static void ReopenRoom(const std::string& token);  // Sends the guest away. The room keeps its name.
  static void JoinRoom(std::string name);            // A host who joins a room becomes a client.
  static void Shutdown();
  static void LoadScene(const std::string& scene);  // Loads it on both devices.

  // The lobby's cards are entities that the host owns. A player who is alone owns his own card.
  static Entity& Instantiate(int templateId);
  static void TakeControl(Entity& entity);
  static void AssignControl(Entity& entity);  // Gives the control to the peer.
  static void QueueInput(Entity& entity, const LobbyCommand& command);
  static void Destroy(Entity& entity);

  // Creates an event with these values and sends it. Returns false if none could be created.
  template <class Event>
  static bool Post(const Event& values, const NetRoute& route = {}) {
    auto event = Event::Create(route);
    if (!event) return false;
    Event::Each([&](const char*, auto property) { (*event).*property = values.*property; });
    Send(*event);
    return true;
  }
  static void Send(const NetEvent& event);      // Sends it to the targets of its route.
  static void Dispatch(const NetEvent& event);  // Raises it on this device only.
  static void Send(const std::string& message, bool isReliable = true);

  int Order() const override { return -100; }
  void Created() override;
  void Started() override;
  void Frame() override;
  void Quitting() override { Line().Close(); }  // Otherwise the room would stay until it times out.
  void Destroyed() override { NetEnvironment::EnvironmentReset(); }

 private:
  static constexpr int kMostEntities = 2;
  inline static engine::Ref<Network> inst;
  enum Phase { kOff, kOpen, kShuttingDown } phase = kOff;
  // What the listeners have been told about the relay so far.
  platform::Relay::State state = platform::Relay::kOff;
  NetConnection peer;
  int listsReceived = 0;
  bool isServer = false, hasPeerSpoken = false;
  float waited = 0;  // Seconds since a room was asked for or the shutdown began.
  std::string roomName;
  std::array<engine::Ref<Entity>, kMostEntities> entities;  // An entity's id is its position.

  static bool IsOpen() { return inst && inst->phase == kOpen; }
  void Start(bool asServer);
  void Enter(std::string name);
  void Receive(NetMessage message);
  void FollowState();
  void FollowPeer();
  Entity* FindEntity(int id);
  Entity& Attach(int templateId, int id, bool isOwner);
  static void Announce(Entity& entity);
  void StepEntities();
  template <class Callback, class... Arguments>
  void Tell(Callback callback, Arguments&&... arguments);
};

// Sends the changes of a state that this device owns. A value that stays the same costs no traffic.
template <class State>
class Replica {
 public:
  // Unreliable changes arrive sooner. Each is repeated reliably as soon as its value stops changing.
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
