#include "game/online/network.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"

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
  return std::visit([](auto& one) { return one.kRoute; }, event);
}
}  // namespace

template <class Callback, class... Arguments>
void Network::Tell(Callback callback, Arguments&&... arguments) {
  for (auto& listener : object().GetAllInChildren<Listener>()) std::invoke(callback, *listener, arguments...);
}

void Network::Created() {
  inst = this;
  static bool isHooked = false;
  if (std::exchange(isHooked, true)) return;
  engine::Scenes::OnLoaded(
      [](const std::string& scene) {
        if (inst) inst->Tell(&Listener::SceneLoadLocalDone, scene);
      },
      0);
}

// The scene that created it may have been loaded before the hook was there.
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
  inst->Enter(NewGuid());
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
  inst->peer = 0;
  inst->waited = 0;
  inst->Tell(&Listener::NetShutdownBegin);
}

void Network::Frame() {
  constexpr float kShutdownTime = 0.6f;  // s. Its notice can be read meanwhile.
  waited += engine::Clock::unscaledDeltaTime;
  if (phase == kShuttingDown && waited > kShutdownTime) {
    phase = kOff;
    Tell(&Listener::NetShutdownDone);
  }
  if (phase != kOpen) return;
  for (auto& message : Line().Update())
    if (HasPeer()) Hear(NetMessage(message));
  if (phase == kOpen) FollowState();
  if (phase == kOpen) FollowPeer();
  if (phase == kOpen && std::exchange(listsReceived, Line().listsReceived) != Line().listsReceived)
    Tell(&Listener::SessionListUpdated);
}

void Network::FollowState() {
  auto before = std::exchange(state, Line().state);
  bool isLate = state == Relay::kEntering && waited > (isServer ? roomCreateTimeout : roomJoinTimeout);
  if (before == Relay::kEntering && (state == Relay::kOff || isLate))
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
  if (peer == Line().peer) return;
  if (std::exchange(peer, 0)) Tell(&Listener::Disconnected);
  if ((peer = Line().peer)) Tell(&Listener::Connected);
}

// ---------------------------------------------------------------- messages

void Network::Send(const std::string& message, bool isReliable) {
  if (HasPeer()) Line().Send(message, isReliable);
}

void Network::Post(const NetEvent& event) {
  auto route = RouteOf(event);
  Send(NetMessage::Of(event), route.delivery == NetDelivery::kReliableOrdered);
  if (route.targets == NetTargets::kEveryone) Dispatch(event);
}

void Network::Dispatch(const NetEvent& event) {
  if (!inst) return;
  std::visit(
      [](auto& one) {
        engine::Log::Info("online: " + EventText(one));
        inst->Tell([&](Listener& listener) { listener.OnEvent(one); });
      },
      event);
}

void Network::LoadScene(const std::string& scene) {
  Send(NetMessage::OfScene(NetScenes::GetSceneIndex(scene).value()));
  inst->Tell(&Listener::SceneRequested, scene);
}

void Network::Hear(NetMessage message) {
  if (auto event = message.AsEvent()) {
    if (!isServer || !RouteOf(*event).isHostOnly) Dispatch(*event);
  } else if (auto command = message.AsCommand()) {
    if (isServer) Tell(&Listener::CommandReceived, *command);
  } else if (auto spawn = message.AsSpawn()) {
    Tell(&Listener::EntitySpawned, *spawn);
  } else if (message.kind == NetMessage::kUpdate) {
    Tell(&Listener::StateUpdated, message);
  } else if (message.kind == NetMessage::kScene && !isServer) {
    if (auto scene = NetScenes::GetSceneName(message.id)) Tell(&Listener::SceneRequested, *scene);
  }
}

}  // namespace game
