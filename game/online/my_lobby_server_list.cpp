/*
 * Draws the lobby's tabs and the pages of rooms that a waiting player can challenge. The list
 * fetches the suitable rooms at each frame, fits the page to them and fills its entries; an entry
 * remembers its room's name, and its button joins by that name. The tab menu shows only while a
 * session runs without a peer outside LAN mode, and its search tab uncovers the list.
 */
#include <algorithm>
#include <charconv>

#include "engine/ui/widgets.h"
#include "game/car/car_set_up.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/online/my_lobby_extensions.h"
#include "game/online/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/wired.h"

namespace game {
namespace {

// A room of the list, with the button that joins it.
class MyLobbyServerEntry : public engine::Behaviour {
 public:
  // Only rooms with a readable token may come here. The label shows eight letters, but the full
  // name is kept for joining.
  void Populate(const platform::Relay::Room& match) {
    constexpr size_t kShownLetters = 8;
    room = match.name;
    roomText->text = room.substr(0, kShownLetters);
    auto token = *MyLobbyExtensions::TokenOf(match);
    potentialText->text = token.carPower;
    int car = -1;  // It stays so if the host sent no number.
    std::from_chars(token.carSelected.data(), token.carSelected.data() + token.carSelected.size(), car);
    // A number that belongs to no known car, such as the -1 above, shows dashes.
    carText->text = CarUpgrades::Has(car) ? CarSetUp::CarName(car) : "--";
  }
  void Challenge() { Network::JoinRoom(room); }

 private:
  Wired<engine::Text> roomText{this, "entryRoomText"}, carText{this, "entryCarText"},
      potentialText{this, "entryPotentialText"};
  std::string room;
};
BEHAVIOUR(MyLobbyServerEntry, Challenge)

// The open rooms that suit the player, a page at a time.
class MyLobbyServerList : public engine::Behaviour {
 public:
  static constexpr int numberOfEntryPerPage = 3, numberOfMaxPage = 5;

  void NextPage() { ChangePage(1); }
  void PreviousPage() { ChangePage(-1); }

  void Frame() override {
    auto rooms = MyLobbyManager::SuitableRooms();
    // Five pages of three make 15 rooms at most; later ones aren't offered.
    numberOfEntry = std::min(int(rooms.size()), numberOfEntryPerPage * numberOfMaxPage);
    // Rooms can vanish between frames. A step of zero pulls the page back: on page 2 with only
    // four rooms left, it becomes 1.
    ChangePage(0);
    int first = page * numberOfEntryPerPage, index = first;
    for (auto& entry : entries) {
      GMS::SetActiveSafe(entry->object(), index < numberOfEntry);
      if (index < numberOfEntry) entry->Populate(rooms[size_t(index)]);
      ++index;
    }
    GMS::SetActiveSafe(noMatchText, numberOfEntry == 0);
    GMS::SetActiveSafe(previousButton, page > 0);
    // With seven rooms, page 1 starts at 3 and 6 < 7 keeps the button; page 2 starts at 6 and 9 <
    // 7 hides it.
    GMS::SetActiveSafe(nextButton, first + numberOfEntryPerPage < numberOfEntry);
  }

 private:
  WiredList<MyLobbyServerEntry> entries{this, "RoomEntries"};
  Wired<engine::Object> noMatchText{this, "noMatchText"}, previousButton{this, "PreviousRoomsButton"},
      nextButton{this, "NextRoomsButton"};
  int page = 0, numberOfEntry = 0;

  void ChangePage(int dir) {
    // The last page is (count - 1) / 3, so three rooms need page 0 only and a fourth opens page 1.
    // The inner max keeps an empty list on page 0.
    page = std::clamp(page + dir, 0, std::max(numberOfEntry - 1, 0) / numberOfEntryPerPage);
  }
};
BEHAVIOUR(MyLobbyServerList, NextPage, PreviousPage)

// The tabs of a player who looks for anybody: his own room, or the list of the others.
class LobbyTabMenu : public engine::Behaviour {
 public:
  void MainCreate() { Choose(createTabPanel); }
  void MainSearch() { Choose(searchTabPanel); }
  void MainTitleButton() { Choose(nullptr); }

  void Started() override { ReArrangePanelOrder(nullptr); }
  void Frame() override {
    bool isLooking = !GMS::lanMode && Network::IsRunning() && !Network::HasPeer();
    // Resetting while the tabs are hidden makes them come back with none chosen and the list
    // closed.
    if (!isLooking) ReArrangePanelOrder(nullptr);
    GMS::SetActiveSafe(tabs, isLooking);
  }

 private:
  Wired<engine::Image> createTabPanel{this, "CreateTab"}, searchTabPanel{this, "SearchTab"};
  Wired<engine::Object> tabs{this, "LobbyTabs"}, roomList{this, "RoomListPanel"};

  void Choose(engine::Ref<engine::Image> tab) {
    GameSounds::MenuButton();
    ReArrangePanelOrder(tab.Get());
  }

  // A null panel matches neither tab, so both take their idle colours and the room list closes.
  void ReArrangePanelOrder(const engine::Image* activePanel) {
    for (auto* tab : {createTabPanel.Get(), searchTabPanel.Get()}) {
      bool isActive = tab == activePanel;
      tab->color = ColorsAndSprites::mainImageColor[isActive ? 2 : 3];
      tab->object().Get<engine::Text>()->color = ColorsAndSprites::mainImageColor[isActive ? 1 : 0];
    }
    GMS::SetActiveSafe(roomList, activePanel == searchTabPanel.Get());
  }
};
BEHAVIOUR(LobbyTabMenu, MainCreate, MainSearch, MainTitleButton)

}  // namespace
}  // namespace game
