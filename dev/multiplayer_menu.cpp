#include <cstdlib>
#include <sstream>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/scene/scenes.h"
#include "game/online/lobby/my_lobby_extensions.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
namespace {
// Tries a relay without the lobby. The server opens a room, the client joins the first that it finds, and
// both load a strip.
class Menu : public GlobalEventListener {
 public:
  void StartServer() { Network::StartServer(); }
  void StartClient() { Network::StartClient(); }

  void NetStartDone() override {
    if (Network::IsServer()) Network::CreateRoom("");
  }
  void NetStartFailed() override { Network::Shutdown(); }
  void SessionCreationFailed() override { Network::Shutdown(); }
  void ConnectFailed() override { Network::Shutdown(); }
  void SessionCreated() override { LoadingPanel::inst->LoadDisplay(); }

  void SessionListUpdated() override {
    auto rooms = Network::Line().rooms;
    engine::Log::Info("Session list updated: " + std::to_string(rooms.size()) + " total sessions");
    if (Network::IsServer()) return;
    for (auto& room : rooms) MyLobbyExtensions::Ping(room, [&] { Network::JoinRoom(room.name); });
  }

  void Connected(NetConnection&) override {
    constexpr std::array kStrips{"RaceMultiplayer", "Race2", "Race3", "Race4", "Race5"};
    if (Network::IsServer())
      Network::LoadScene(kStrips[size_t(engine::Random::Range(0, int(kStrips.size())))]);
  }
  void SceneRequested(const std::string& scene) override { engine::Scenes::LoadAsync(scene); }
};
BEHAVIOUR(Menu, StartServer, StartClient)

// Creates or finds a room on the relay that the game is set up for.
class MatchMakerPanel : public engine::Behaviour {
 public:
  void Started() override {
    createText->text = Tr("CreateRoom");
    listText->text = Tr("RoomList");
  }

 private:
  Wired<engine::Text> createText{this, "MatchMakerCreateButton"}, listText{this, "MatchMakerListButton"};
};
BEHAVIOUR(MatchMakerPanel)

// Does the same on a relay whose address is typed in.
class DirectPlayPanel : public engine::Behaviour {
 public:
  void UseRelay(const std::string& typed) {
    if (!typed.empty()) setenv("MV2_RELAY", typed.c_str(), 1);
  }
  void Started() override {
    createTitle->text = Tr("CreateRoomDirectPlay");
    searchTitle->text = Tr("SearchRoomDirectPlay");
    createText->text = Tr("CreateRoom");
    joinText->text = Tr("JoinRoom");
    address->hint = Tr("IpAdress");
  }

 private:
  Wired<engine::Text> createTitle{this, "createTitle"}, searchTitle{this, "searchTitle"},
      createText{this, "DirectCreateButton"}, joinText{this, "DirectJoinButton"};
  Wired<engine::InputField> address{this, "RelayAddress"};
};
BEHAVIOUR(DirectPlayPanel, UseRelay)

// Lists the network schema, to compare two builds that don't understand each other.
class NetSchemaPanel : public engine::Behaviour {
 public:
  void Started() override {
    std::ostringstream text;
    for (auto* meta : NetEnvironment::factories)
      text << meta->TypeId << " " << meta->name << ": " << meta->properties.size() << " properties, key "
           << meta->TypeKey << "\n";
    text << "Priority " << NetProperty::kPriority << ", filters " << std::hex << NetProperty::kFilters
         << ", modules:";
    for (auto* module : NetAssemblies::AllAssemblies()) text << " " << module;
    object().Get<engine::Text>()->text = text.str();
  }
};
BEHAVIOUR(NetSchemaPanel)
}  // namespace
}  // namespace game
