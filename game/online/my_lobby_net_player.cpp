/*
 * Shows a player's card in the lobby and carries his clicks to the host; isOwn decides which of
 * the two roles a card plays. The own card sends a LobbyCommand when one is due, and both cards
 * redraw when their state in MyLobbyPlayerList differs from what they show. The host writes its
 * command straight into the list. A guest sends his and sees his own press only when the host's
 * copy comes back.
 */
#include "game/online/my_lobby_net_player.h"

#include <utility>

#include "engine/core/log.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_set_up.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby_scene.h"
#include "game/online/multiplayer_info_panel.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/my_lobby_player_list.h"
#include "game/presentation/game_sounds.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(MyLobbyNetPlayer, OnReadyClicked, OnRemovePlayerClick, OpenRefillPanel, ToggleCarSpec)

namespace {
// A time at or above none means that no run is recorded, so the speed is left out as well. The
// speed is converted to the player's unit before it is rounded.
std::string RecordText(float time, float none, int speed) {
  if (time >= none) return "--";
  return GMS::Format(time) + " @ " +
         std::to_string(int(engine::RoundHalfEven(float(speed) * GMS::speedConversion)));
}

LobbyCommandInput OwnInput() {
  auto rounded = [](float value) { return int(engine::RoundHalfEven(value)); };
  auto& record = CarUpgrades::Of(GMS::carSelected);
  LobbyCommandInput input;
  input.Ready = MyLobbyNetPlayer::ready;
  input.Name = GMS::playerName;
  input.ProfileName = GMS::playerProfileName;
  input.Level = GMS::level;
  input.Points = GMS::mvPoints;
  input.CarNumber = GMS::carSelected;
  input.Potential = rounded(GMS::potential);
  // Power and its rpm are cut to whole numbers, while the potential and the speeds are rounded:
  // 399.8 hp goes out as 399, a potential of 399.8 as 400.
  input.Power = int(GMS::carHp);
  input.PowerRpm = int(GMS::carPowerRpm);
  input.Weight = CarStyle::carWeight;
  input.ElapseTime = record.record;
  input.ElapseTimeMile = record.recordMile;
  input.TrapSpeed = rounded(record.recordTrapSpeed);
  input.TrapSpeedMile = rounded(record.recordMileTrapSpeed);
  input.QuarterMile = GMS::lastQuarterMileSelectedForMultiplayer;
  return input;
}
}  // namespace

void MyLobbyNetPlayer::Created() {
  isOwn ? SetupPlayer() : SetupOtherPlayer();
  OnClientReady(false);
}

// Each visit to the lobby publishes the card again, not ready.
void MyLobbyNetPlayer::SetupPlayer() {
  onlyOnce = true;
  ready = false;
}

void MyLobbyNetPlayer::SetupOtherPlayer() { maintenanceButton->interactable = false; }

void MyLobbyNetPlayer::Frame() {
  if (isOwn && !GMS::loading) SimulateController();
  auto* state = isOwn ? &MyLobbyPlayerList::Own() : MyLobbyPlayerList::Other();
  GMS::SetActiveSafe(content, state);
  GMS::SetActiveSafe(removeButton, !isOwn && Network::IsServer());
  // An empty name means that the card's data hasn't arrived. An unchanged card ends here too,
  // which spares the texts a rewrite at each frame.
  if (!state || state->Name.empty() || *state == shown) return;
  shown = *state;
  Spec();
  OnClientReady(shown.Ready);
  // Behind the comparison above, this is reached only when a card has changed, so two ready
  // players don't post it at every frame.
  if (MyLobbyPlayerList::AreBothReady() && !GMS::loading) Network::Post(LoadLevel{true});
}

// A player who is alone keeps his card up to date at no cost.
void MyLobbyNetPlayer::SimulateController() {
  // With a challenger there, a command goes out only if onlyOnce asks for it or the name has
  // changed. Other changes wait for the next one.
  if (!onlyOnce && sentName == GMS::playerName && MyLobbyPlayerList::players.size() > 1) return;
  onlyOnce = false;
  sentName = GMS::playerName;
  LobbyCommand command{OwnInput()};
  // A player who is alone counts as the host, so his command stays on this device.
  if (MyLobbyPlayerList::OwnCard() == MyLobbyPlayerList::kHost)
    MyLobbyPlayerList::ExecuteCommand(MyLobbyPlayerList::kHost, command);
  else
    Network::Send(NetMessage::Of(command));
}

// Gives the button one of three looks: green when ready, accented and open to a press on the own
// card, or white with dots while the other player isn't ready.
void MyLobbyNetPlayer::OnClientReady(bool readyState) {
  constexpr engine::StyleColor kReadyColorButton{"green"}, kInk{"ink"};
  bool isLit = readyState || isOwn;
  readyButtonText->text = readyState ? Tr("ReadyComment") : isOwn ? Tr("GoRace") : "...";
  readyButtonText->color = isLit ? kInk : ColorsAndSprites::white;
  readyImage->sprite = isLit ? "solid" : "button";
  readyImage->color = readyState ? kReadyColorButton
                      : isOwn    ? ColorsAndSprites::accent
                                 : ColorsAndSprites::white;
  readyButton->interactable = isOwn && !readyState;
  readyButton->offStrength = 1;
}

void MyLobbyNetPlayer::Spec() {
  playerName->text = shown.Name;
  playerProfileName->text = shown.ProfileName == "--" ? "" : shown.ProfileName;
  carsTitleText->text = CarSetUp::CarName(shown.CarNumber);
  pointsValueText->text = "<sprite=points>" + std::to_string(shown.Points);
  potentialValueText->text = "<sprite=potential>" + std::to_string(shown.Potential);
  // The bar is full at a potential of 1000; 750 fills three quarters.
  potentialFillImage->fillAmount = float(shown.Potential) * 0.001f;
  auto unit = GMS::SpecUnitString(" s @" + GMS::speedText);
  timeTitleText->text = LobbyScene::DistanceText(true) + unit;
  timeMileTitleText->text = LobbyScene::DistanceText(false) + unit;
  // Each distance has its own limit from which a time counts as none.
  timeValueText->text = RecordText(shown.ElapseTime, shown.kNoTime, shown.TrapSpeed);
  timeMileValueText->text = RecordText(shown.ElapseTimeMile, shown.kNoTimeMile, shown.TrapSpeedMile);
}

// ---------------------------------------------------------------- buttons

void MyLobbyNetPlayer::OnReadyClicked() {
  GameSounds::MenuButton();
  // The next frame sends the new readiness. Without onlyOnce a press would go nowhere once a
  // challenger is there.
  ready = onlyOnce = true;
}

void MyLobbyNetPlayer::OpenRefillPanel() { InstantiatePanel::InstantiateRefillPanel(); }

void MyLobbyNetPlayer::ToggleCarSpec() { GMS::SetActiveSafe(carSpec, !carSpec->activeSelf()); }

void MyLobbyNetPlayer::OnRemovePlayerClick() {
  if (!Network::IsServer()) return;
  Network::Post(LobbyPlayerKick{});
  OnEvent({});
}

// The same event serves both sides: the host notes that a removal is under way and tells its
// player, the guest leaves the session.
void MyLobbyNetPlayer::OnEvent(const LobbyPlayerKick&) {
  engine::Log::Info("Received Kick event");
  if (Network::IsServer()) {
    isRemovingChallenger = true;
    return MultiplayerInfoPanel::Display(Tr("RemovingChallengerText"), Tr("Okay"), {}, true);
  }
  // The name is taken before the disconnect, since it belongs to the session that ends there.
  MyLobbyManager::removedFrom = Network::RoomName();
  MyLobbyManager::Disconnect(MyLobbyManager::kChallengerLeftRoom);
}

}  // namespace game
