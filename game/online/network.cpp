#include "game/online/network.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "game/online/entity_event_listener.h"

namespace game {
BEHAVIOUR(Network)

using platform::Relay;
using Listener = GlobalEventListener;

namespace {
std::string NewGuid() {
  std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx", random = platform::RandomBytes(guid.size());
  for (size_t i = 0; i < guid.size(); ++i)
    if (guid[i] == 'x') guid[i] = "0123456789abcdef"[random[i] & 15];
  return guid;
}

NetRoute RouteOf(const NetEvent& event) {
  return std::visit([](auto& one) { return one.route; }, event);
}
}  // namespace

template <class Callback, class... Arguments>
void Network::Tell(Callback callback, Arguments&&... arguments) {
  for (auto& listener : object().GetAllInChildren<Listener>()) std::invoke(callback, *listener, arguments...);
}

void Network::Created() {
  inst = this;
  NetEnvironment::EnvironmentSetup();
  static bool isHooked = false;
  if (std::exchange(isHooked, true)) return;
  engine::Scenes::OnLoaded(
      [](const std::string& scene) {
        if (inst) inst->Tell(&Listener::SceneLoadLocalDone, scene);
      },
      0);
}

// The scene that created the network may have finished loading before the hook was installed.
void Network::Started() { Tell(&Listener::SceneLoadLocalDone, engine::Scenes::Current()); }

// ---------------------------------------------------------------- the session

void Network::Start(bool asServer) {
  if (phase != kOff) return;
  phase = kOpen;
  isServer = asServer;
  state = Relay::kConnecting;
  Line().Connect();
  Tell(&Listener::NetStartBegin);
}

void Network::Enter(std::string name) {
  roomName = std::move(name);
  state = Relay::kEntering;
  waited = 0;
}

void Network::CreateRoom(const std::string& token) {
  inst->roomName = NewGuid();
  ReopenRoom(token);
}

void Network::ReopenRoom(const std::string& token) {
  inst->Enter(inst->roomName);
  Line().CreateRoom(inst->roomName, token);
}

void Network::JoinRoom(std::string name) {
  if (!IsOpen() || HasPeer() || inst->state == Relay::kEntering) return;
  inst->isServer = false;
  inst->Enter(std::move(name));
  Line().Join(inst->roomName);
  inst->Tell(&Listener::ConnectAttempt);
}

void Network::Shutdown() {
  if (!IsOpen()) return;
  Line().Disconnect();
  inst->phase = kShuttingDown;
  inst->peer = {};
  inst->waited = 0;
  inst->Tell(&Listener::NetShutdownBegin);
}

void Network::Frame() {
  constexpr float kShutdownTime = 0.6f;  // Seconds, long enough to read the shutdown's notice.
  waited += engine::Clock::unscaledDeltaTime;
  if (phase == kShuttingDown && waited > kShutdownTime) {
    phase = kOff;
    Tell(&Listener::NetShutdownDone);
  }
  for (auto& message : Line().Update())
    if (HasPeer()) Receive(NetMessage(message));
  if (phase == kOpen) FollowState();
  if (phase == kOpen) FollowPeer();
  if (phase == kOpen && std::exchange(listsReceived, Line().listsReceived) != Line().listsReceived)
    Tell(&Listener::SessionListUpdated);
  StepEntities();
}

void Network::FollowState() {
  auto before = std::exchange(state, Line().state);
  bool isLate = state == Relay::kEntering && waited > (isServer ? roomCreateTimeout : roomJoinTimeout);
  if (isLate || (before == Relay::kEntering && state == Relay::kOff))
    Tell(isServer ? &Listener::SessionCreationFailed : &Listener::ConnectFailed);
  else if (state == Relay::kOff)
    Tell(&Listener::NetStartFailed);
  else if (before == Relay::kConnecting && state == Relay::kOpen)
    Tell(&Listener::NetStartDone);
  else if (before == Relay::kEntering && state == Relay::kInRoom && isServer)
    Tell(&Listener::SessionCreated);
}

// One guest can leave and the next one join between two frames.
void Network::FollowPeer() {
  if (peer.id == Line().peer) return;
  if (auto lost = std::exchange(peer, {}); lost.id) Tell(&Listener::Disconnected, lost);
  if (!(peer.id = Line().peer)) return;
  hasPeerSpoken = false;
  for (auto& entity : entities)
    if (entity && isServer) Announce(*entity);
  Tell(&Listener::Connected, peer);
}

void Network::LoadScene(const std::string& scene) {
  Send(NetMessage::OfScene(NetScenes::GetSceneIndex(scene).value()));
  inst->Tell(&Listener::SceneRequested, scene);
}

// ---------------------------------------------------------------- entities

Network::Entity* Network::FindEntity(int id) {
  return id < kMostEntities ? entities[size_t(id)].Get() : nullptr;
}

Network::Entity& Network::Attach(int templateId, int id, bool isOwner) {
  auto& made = *engine::Templates::Create("UI/Online/PlayerInfo", &object())->Get<Entity>();
  made.entity = {id, templateId, true, isOwner};
  entities.at(size_t(id)) = made;
  made.Attached();
  Tell(&Listener::EntityAttached, made);
  return made;
}

void Network::Announce(Entity& entity) {
  Send(NetMessage::Of(NetSpawn{.templateId = entity.entity.templateId, .entity = entity.entity.id}));
  entity.Replicate(true);
}

Network::Entity& Network::Instantiate(int templateId) {
  int id = 0;
  while (inst->FindEntity(id)) ++id;
  auto& made = inst->Attach(templateId, id, true);
  if (IsServer()) Announce(made);
  return made;
}

// The first controller step runs at once, so the entity is never drawn without its state.
void Network::TakeControl(Entity& entity) {
  entity.entity.hasControl = true;
  entity.ControlGained();
  entity.SimulateController();
  entity.RunCallbacks();
}

void Network::AssignControl(Entity& entity) { Send(NetMessage::OfControl(entity.entity.id)); }

void Network::QueueInput(Entity& entity, const LobbyCommand& command) {
  if (entity.entity.isOwner) return entity.ExecuteCommand(command);
  Send(NetMessage::Of(command, entity.entity.id));
}

// An entity is destroyed only when the peer is gone, so there is nobody to tell.
void Network::Destroy(Entity& entity) {
  entity.entity.isAttached = false;
  inst->entities[size_t(entity.entity.id)] = nullptr;
  entity.object().SetActive(false);
  entity.object().Destroy();
}

// All changes go out before any callback runs, so an event that a callback sends arrives after its cause.
void Network::StepEntities() {
  for (auto& one : entities)
    if (one && one->entity.hasControl) one->SimulateController();
  for (auto& one : entities)
    if (one && IsServer()) one->Replicate(false);
  for (auto& one : entities)
    if (one) one->RunCallbacks();
}

// ---------------------------------------------------------------- messages

void Network::Send(const std::string& message, bool isReliable) {
  if (HasPeer()) Line().Send(message, isReliable);
}

void Network::Send(const NetEvent& event) {
  auto route = RouteOf(event);
  auto* target = route.entity ? inst->FindEntity(*route.entity) : nullptr;
  auto entity = target ? target->entity : NetEntity();
  if (route.Reaches({inst->peer.id, !IsServer(), !entity.isOwner, !entity.hasControl}))
    Send(NetMessage::Of(event), route.delivery == NetDelivery::kReliableOrdered);
  if (route.Reaches({0, IsServer(), entity.isOwner, entity.hasControl})) Dispatch(event);
}

void Network::Dispatch(const NetEvent& event) {
  if (!inst) return;
  std::visit(
      []<class Event>(const Event& one) {
        engine::Log::Info("online: " + one.ToString());
        auto dispatch = [&](engine::Behaviour& target) { Meta<Event>::Dispatch(one, target); };
        if (!one.route.entity)
          inst->Tell(dispatch);
        else if (auto* entity = inst->FindEntity(*one.route.entity))
          dispatch(*entity);
      },
      event);
}

// Whatever the peer has no right to send is dropped.
void Network::Receive(NetMessage message) {
  if (!std::exchange(hasPeerSpoken, true)) Tell(&Listener::PeerAnswered);
  auto* target = FindEntity(message.kind == NetMessage::kControl ? message.id : message.entity);
  if (auto event = message.AsEvent()) {
    if (!isServer || !std::visit([](auto& one) { return one.kIsHostOnly; }, *event)) Dispatch(*event);
  } else if (auto command = message.AsCommand()) {
    if (target && isServer && !target->entity.hasControl) target->ExecuteCommand(*command);
  } else if (auto spawn = message.AsSpawn()) {
    if (spawn->templateId != NetObjectTemplates::PlayerInfo)
      Tell(&Listener::EntitySpawned, *spawn);
    else if (!isServer && spawn->entity < kMostEntities && !FindEntity(spawn->entity))
      Attach(spawn->templateId, spawn->entity, false);
  } else if (message.kind == NetMessage::kUpdate && message.id == PlayerCarSetUp::kTypeId) {
    Tell(&Listener::StateUpdated, message);
  } else if (isServer) {
    return;
  } else if (message.kind == NetMessage::kUpdate && target) {
    target->Update(message);
  } else if (message.kind == NetMessage::kControl && target && !target->entity.hasControl) {
    TakeControl(*target);
  } else if (message.kind == NetMessage::kScene) {
    if (auto scene = NetScenes::GetSceneName(message.id)) Tell(&Listener::SceneRequested, *scene);
  }
}

}  // namespace game
