#include "game/online/my_lobby_net_player.h"

#include "game/car/car_set_up.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/my_lobby_player_list.h"
#include "game/online/network.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(MyLobbyNetPlayer, OnReadyClicked, OnRemovePlayerClick)

namespace {
constexpr float kBest = 1000;  // potential

std::string Record(float time, float none, int speed) {
  if (time >= none) return "--";
  return GMS::Format(time) + " @ " +
         std::to_string(int(engine::RoundHalfEven(float(speed) * GMS::speedConversion)));
}
}  // namespace

void MyLobbyNetPlayer::Started() {
  auto title = [](const char* metres, const char* miles) {
    std::string way = GMS::kph ? metres + GMS::fullDistanceText : miles + Tr("mile");
    return way + GMS::SpecUnitString(" s @" + GMS::speedText);
  };
  timeTitleText->text = title("402 ", "1/4 ");
  timeMileTitleText->text = title("804 ", "1/2 ");
}

void MyLobbyNetPlayer::Frame() {
  bool isHere = isOwn || MyLobbyPlayerList::isOtherThere;
  GMS::SetActiveSafe(content, isHere);
  bool isReady = (isOwn ? MyLobbyPlayerList::own : MyLobbyPlayerList::other).Ready;
  readyButton->interactable = isOwn && !isReady && MyLobbyPlayerList::isOtherThere && !GMS::loading;
  readyButton->offStrength = isReady ? 1 : 0.4f;
  GMS::SetActiveSafe(removeButton->object(), !isOwn && Network::IsHost());
  if (isHere && shown != MyLobbyPlayerList::changes) Spec();
}

void MyLobbyNetPlayer::Spec() {
  shown = MyLobbyPlayerList::changes;
  auto& card = isOwn ? MyLobbyPlayerList::own : MyLobbyPlayerList::other;
  playerName->text = card.Name;
  playerProfileName->text = card.ProfileName;
  carsTitleText->text = CarSetUp::CarName(card.CarNumber);
  pointsValueText->text = "<sprite=points>" + std::to_string(card.Points);
  cardPotentialText->text = "<sprite=potential>" + std::to_string(card.Potential);
  potentialFillImage->fillAmount = float(card.Potential) / kBest;
  timeValueText->text = Record(card.ElapseTime, 20, card.TrapSpeed);
  timeMileValueText->text = Record(card.ElapseTimeMile, 40, card.TrapSpeedMile);
  readyButtonText->text = card.Ready ? Tr("ReadyToRaceText") : isOwn ? Tr("GoRace") : "...";
}

void MyLobbyNetPlayer::OnReadyClicked() {
  GameSounds::MenuButton();
  MyLobbyPlayerList::TellOwn(true);
}

void MyLobbyNetPlayer::OnRemovePlayerClick() {
  GameSounds::CancelSound();
  MyLobbyManager::inst->RemoveChallenger();
}

}  // namespace game
