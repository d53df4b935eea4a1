#include <cstdlib>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/scene/scenes.h"
#include "game/online/network.h"
#include "game/state/startup/loading_panel.h"

namespace game {
namespace {
// Tries a relay without the lobby. The server opens a room, the client joins whatever it finds, and both load
// a strip.
class Menu : public GlobalEventListener {
 public:
  void StartServer() { Network::StartServer(); }
  void StartClient() { Network::StartClient(); }
  void UseRelay(const std::string& address) { setenv("MV2_RELAY", address.c_str(), 1); }

  void NetStartDone() override {
    if (Network::IsServer()) Network::CreateRoom("");
  }
  void NetStartFailed() override { Network::Shutdown(); }
  void SessionCreationFailed() override { Network::Shutdown(); }
  void ConnectFailed() override { Network::Shutdown(); }
  void SessionCreated() override { LoadingPanel::inst->LoadDisplay(); }

  void SessionListUpdated() override {
    auto& rooms = Network::Line().rooms;
    engine::Log::Info("Session list updated: " + std::to_string(rooms.size()) + " total sessions");
    if (!Network::IsServer() && !rooms.empty()) Network::JoinRoom(rooms[0].name);
  }

  void Connected() override {
    constexpr std::array kStrips{"RaceMultiplayer", "Race2", "Race3", "Race4", "Race5"};
    if (Network::IsServer())
      Network::LoadScene(kStrips[size_t(engine::Random::Range(0, int(kStrips.size())))]);
  }
  void SceneRequested(const std::string& scene) override { engine::Scenes::LoadAsync(scene); }
};
BEHAVIOUR(Menu, StartServer, StartClient, UseRelay)
}  // namespace
}  // namespace game
