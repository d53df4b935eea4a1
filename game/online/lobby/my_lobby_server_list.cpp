#include <algorithm>
#include <charconv>
#include <utility>

#include "engine/ui/widgets.h"
#include "game/car/car_set_up.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/online/lobby/my_lobby_extensions.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/wired.h"

namespace game {
namespace {

// A room of the list, with the button that joins it.
class MyLobbyServerEntry : public engine::Behaviour {
 public:
  void Populate(const platform::Relay::Room& match, int number) {
    room = match.name;
    auto [token, host] = MyLobbyExtensions::TokensOf(match).value();
    int car = -1;  // It stays -1 if the host sent no number.
    std::from_chars(token.carSelected.data(), token.carSelected.data() + token.carSelected.size(), car);
    roomText->text = std::to_string(number);
    rankText->text = host.rank > 0 ? std::to_string(host.rank) : "--";
    driverText->text = host.name;
    carText->text = CarUpgrades::Has(car) ? CarSetUp::CarName(car) : "--";
    pointsText->text = std::to_string(host.points);
    potentialText->text = token.carPower;
  }
  void Challenge() {
    GameSounds::MenuButton();
    Network::JoinRoom(room);
  }

 private:
  Wired<engine::Text> roomText{this, "entryRoomText"}, rankText{this, "entryRankText"},
      driverText{this, "entryDriverText"}, carText{this, "entryCarText"}, pointsText{this, "entryPointsText"},
      potentialText{this, "entryPotentialText"};
  std::string room;
};
BEHAVIOUR(MyLobbyServerEntry, Challenge)

// The open rooms that suit the player, a page at a time.
class MyLobbyServerList : public GlobalEventListener {
 public:
  static constexpr int numberOfEntryPerPage = 3, numberOfMaxPage = 5;

  void NextPage() { ChangePage(1); }
  void PreviousPage() { ChangePage(-1); }
  void RequestPage(int wanted) { page = wanted; }

  void Enabled() override { RequestPage(0); }
  void Frame() override {
    auto rooms = MyLobbyManager::SuitableRooms();
    numberOfEntry = std::min(int(rooms.size()), numberOfEntryPerPage * numberOfMaxPage);
    RequestPage(std::min(page, std::max(numberOfEntry - 1, 0) / numberOfEntryPerPage));  // Rooms may close.
    int first = page * numberOfEntryPerPage, index = first;
    for (auto& entry : entries) {
      GMS::SetActiveSafe(entry->object(), index < numberOfEntry);
      if (index < numberOfEntry) entry->Populate(rooms[size_t(index)], index + 1);
      ++index;
    }
    GMS::SetActiveSafe(noMatchText, numberOfEntry == 0);
    GMS::SetActiveSafe(previousButton, page > 0);
    GMS::SetActiveSafe(nextButton, first + numberOfEntryPerPage < numberOfEntry);
  }

 private:
  WiredList<MyLobbyServerEntry> entries{this, "RoomEntries"};
  Wired<engine::Object> noMatchText{this, "noMatchText"}, previousButton{this, "PreviousRoomsButton"},
      nextButton{this, "NextRoomsButton"};
  int page = 0, previousPage = 0, numberOfEntry = 0;

  void ChangePage(int dir) {
    previousPage = std::exchange(page, noMatchText->activeSelf() ? 0 : std::max(page + dir, 0));
    if (page != previousPage) GameSounds::MenuButton();
  }
};
BEHAVIOUR(MyLobbyServerList, NextPage, PreviousPage)

// The tabs of a player who looks for any challenger: his own room, or the list of the other rooms.
class LobbyTabMenu : public engine::Behaviour {
 public:
  void MainCreate() { ReArrangePanelOrder(*createTabPanel, *searchTabPanel); }
  void MainSearch() { ReArrangePanelOrder(*searchTabPanel, *createTabPanel); }
  void MainTitleButton() {
    GameSounds::MenuButton();
    ResetTabs();
  }

  void Started() override { ResetTabs(); }
  void Frame() override {
    bool isLooking = !GMS::lanMode && Network::IsRunning() && !Network::HasPeer();
    if (!isLooking) ResetTabs();
    GMS::SetActiveSafe(tabs, isLooking);
  }

 private:
  Wired<engine::Image> createTabPanel{this, "CreateTab"}, searchTabPanel{this, "SearchTab"};
  Wired<engine::Object> tabs{this, "LobbyTabs"}, roomList{this, "RoomListPanel"};

  static void SetColors(engine::Image& panel, int image, int caption) {
    panel.color = ColorsAndSprites::mainImageColor[image];
    panel.object().Get<engine::Text>()->color = ColorsAndSprites::mainImageColor[caption];
  }
  static void ResetColors(engine::Image& panel) { SetColors(panel, 3, 0); }

  void ResetTabs() {
    ResetColors(*createTabPanel);
    ResetColors(*searchTabPanel);
    GMS::SetActiveSafe(roomList, false);
  }

  void ReArrangePanelOrder(engine::Image& activePanel, engine::Image& panel1) {
    GameSounds::MenuButton();
    SetColors(activePanel, 2, 1);
    ResetColors(panel1);
    GMS::SetActiveSafe(roomList, searchTabPanel == &activePanel);
  }
};
BEHAVIOUR(LobbyTabMenu, MainCreate, MainSearch, MainTitleButton)

}  // namespace
}  // namespace game
