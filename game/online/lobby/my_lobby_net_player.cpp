#include "game/online/lobby/my_lobby_net_player.h"

#include <utility>

#include "engine/core/log.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_set_up.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/lobby_scene.h"
#include "game/online/lobby/multiplayer_info_panel.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/lobby/my_lobby_player_list.h"
#include "game/presentation/game_sounds.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(MyLobbyNetPlayer, OnReadyClicked, OnRemovePlayerClick, OpenRefillPanel, ToggleCarSpec)

using engine::Log;

namespace {
int RoundedForCard(float value) { return int(engine::RoundHalfEven(value)); }

// A card carries whole km/h. Rounding them once more must not change what the player reads in his results.
int SpeedForCard(float kmh) {
  float unit = GMS::speedConversion;
  int whole = RoundedForCard(kmh), shown = RoundedForCard(kmh * unit);
  return RoundedForCard(float(whole) * unit) == shown ? whole : RoundedForCard(float(shown) / unit);
}

std::string RecordText(float time, float none, int speed) {
  if (time >= none) return "--";
  return GMS::Format(time) + " @ " + std::to_string(RoundedForCard(float(speed) * GMS::speedConversion));
}
}  // namespace

void MyLobbyNetPlayer::Refreshed() {
  auto unit = GMS::SpecUnitString(" s @ " + GMS::speedText);
  timeTitleText->text = LobbyScene::DistanceText(true) + unit;
  timeMileTitleText->text = LobbyScene::DistanceText(false) + unit;
  Spec();
  onlyOnce = true;  // The player can rename himself in the top bar while he waits.
}

// Each return to the lobby publishes the card again, not ready.
void MyLobbyNetPlayer::SceneLoaded(const std::string& scene) {
  Log::Info("Lobby card: " + scene + " is loaded");
  if (scene != NetScenes::MultiPlayerLobby) return;
  onlyOnce = true;
  ready = false;
}

void MyLobbyNetPlayer::Attached() {
  for (auto* property : {"Name", "Points", "ElapseTime", "TrapSpeed", "ElapseTimeMile", "TrapSpeedMile"})
    AddCallback(property, [this] { Spec(); });
  AddCallback("Ready", [this] { OnClientReady(state->Ready); });
}

void MyLobbyNetPlayer::ControlGained() {
  Log::Info("ControlGained");
  SetupPlayer();
}

void MyLobbyNetPlayer::SetupPlayer() {
  Log::Info("SetupPlayer");
  object().name = "OwnCard";
  MyLobbyPlayerList::inst->AddPlayer(*this);
  maintenanceButton->interactable = true;
  potentialFillImage->color = potentialValueText->color = ColorsAndSprites::accent;
  if (entity.isOwner) state->Ready = false;
  OnClientReady(state->Ready);
}

void MyLobbyNetPlayer::SetupOtherPlayer() {
  Log::Info("SetupOtherPlayer");
  object().name = "ChallengerCard";
  MyLobbyPlayerList::inst->AddPlayer(*this);
  maintenanceButton->interactable = false;
  OnClientReady(state->Ready);
}

void MyLobbyNetPlayer::RemovePlayer() {
  if (!entity.isAttached) return;
  MyLobbyPlayerList::inst->RemovePlayer(*this);
  Network::Destroy(*this);
}

// ---------------------------------------------------------------- from the player to the state

float MyLobbyNetPlayer::CarTimeRecords(int car, bool quarterMile) {
  if (!CarUpgrades::Has(car))
    return quarterMile ? LobbyPlayerInfoState::kNoTime : LobbyPlayerInfoState::kNoTimeMile;
  return quarterMile ? CarUpgrades::Of(car).record : CarUpgrades::Of(car).recordMile;
}

float MyLobbyNetPlayer::CarTrapSpeedRecord(int car, bool quarterMile) {
  if (!CarUpgrades::Has(car)) return quarterMile ? 60 : 100;
  return quarterMile ? CarUpgrades::Of(car).recordTrapSpeed : CarUpgrades::Of(car).recordMileTrapSpeed;
}

void MyLobbyNetPlayer::SimulateController() {
  if (!std::exchange(onlyOnce, false)) return;
  auto command = LobbyCommand::Create();
  auto& input = command->Input;
  input.Name =
      GMS::playerName.empty() ? "?" : GMS::playerName;  // A card without a name would never be filled.
  input.ProfileName = GMS::playerProfileName;
  input.Level = GMS::level;
  input.Points = GMS::mvPoints;
  input.CarNumber = GMS::carSelected;
  input.Potential = RoundedForCard(GMS::potential);
  input.Power = int(GMS::carHp);
  input.PowerRpm = int(GMS::carPowerRpm);
  input.Weight = CarStyle::carWeight;
  input.ElapseTime = CarTimeRecords(GMS::carSelected, true);
  input.TrapSpeed = SpeedForCard(CarTrapSpeedRecord(GMS::carSelected, true));
  input.ElapseTimeMile = CarTimeRecords(GMS::carSelected, false);
  input.TrapSpeedMile = SpeedForCard(CarTrapSpeedRecord(GMS::carSelected, false));
  input.QuarterMile = GMS::lastQuarterMileSelectedForMultiplayer;
  input.Ready = ready;
  input.Tame();
  Network::QueueInput(*this, *command);
  Log::Info(std::string("queue Input =========") + (input.Ready ? "True" : "False"));
  if (!entity.isOwner) {  // The player needn't wait until his host sends back what is on his own card.
    input.Ready = state->Ready;
    ExecuteCommand(*command);
  }
}

// The car and its figures are taken over only together with a new name.
void MyLobbyNetPlayer::ExecuteCommand(const LobbyCommand& command) {
  if (isBeingRemoved) return;
  using State = LobbyPlayerInfoState;
  auto& input = command.Input;
  auto take = [&](auto... properties) { ((state.get()->*properties = input.*properties), ...); };
  auto takeIfChanged = [&](const std::string& name, auto property) {
    if (state.get()->*property == input.*property) return;
    take(property);
    Log::Info("EXECUTE COMMAND Cause state." + name + " != Command.Input." + name + " =========");
  };
  if (state->Ready != input.Ready) {
    take(&State::Ready);
    Log::Info(std::string("EXECUTE COMMAND =========") + (input.Ready ? "True" : "False"));
  }
  if (state->Name != input.Name) {
    take(&State::Name, &State::ProfileName, &State::Level, &State::CarNumber, &State::Potential,
         &State::Power, &State::PowerRpm, &State::Weight, &State::QuarterMile);
    Log::Info("EXECUTE COMMAND Cause state.Name != Command.Input.Name=========");
  }
  takeIfChanged("Points", &State::Points);
  takeIfChanged("ElapseTime", &State::ElapseTime);
  takeIfChanged("TrapSpeed", &State::TrapSpeed);
  takeIfChanged("ElapseTimeMile", &State::ElapseTimeMile);
  takeIfChanged("TrapSpeedMile", &State::TrapSpeedMile);
}

// ---------------------------------------------------------------- from the state to the screen

void MyLobbyNetPlayer::OnClientReady(bool readyState) {
  ShowReady(readyState);
  if (!MyLobbyPlayerList::AreBothReady()) return;
  auto event = LoadLevel::Create(GlobalTargets::kEveryone, NetDelivery::kReliableOrdered);
  event->Ready = true;
  Network::Send(*event);
}

// A player's own GO is the primary button of the lobby.
void MyLobbyNetPlayer::ShowReady(bool readyState) {
  bool isGo = entity.hasControl && !readyState, isSolid = readyState || isGo;
  readyButtonText->text = readyState ? Tr("ReadyComment") : isGo ? Tr("GoRace") : "...";
  readyButtonText->color = isSolid ? readyColor : ColorsAndSprites::white;
  readyImage->sprite = readyButtonSprite[isSolid];
  readyImage->color = readyState ? readyColorButton
                      : isGo     ? ColorsAndSprites::accent
                                 : ColorsAndSprites::white;
}

void MyLobbyNetPlayer::ResetClientForServer() { ShowReady(false); }

void MyLobbyNetPlayer::Spec() {
  playerName->text = state->Name;
  bool hasOwnProfileName = state->ProfileName != "--" && state->ProfileName != state->Name;
  playerProfileName->text = hasOwnProfileName ? state->ProfileName : "";
  carsTitleText->text = CarSetUp::CarName(state->CarNumber);
  pointsValueText->text = "<sprite=points>" + std::to_string(state->Points);
  potentialValueText->text = "<sprite=potential>" + std::to_string(state->Potential);
  potentialFillImage->fillAmount = float(state->Potential) * 0.001f;
  timeValueText->text = RecordText(state->ElapseTime, state->kNoTime, state->TrapSpeed);
  timeMileValueText->text = RecordText(state->ElapseTimeMile, state->kNoTimeMile, state->TrapSpeedMile);
}

// The host's card is the first on both devices, and each player sees his own at the server position.
void MyLobbyNetPlayer::LateFrame() {
  if (!entity.isAttached) return;
  auto& list = *MyLobbyPlayerList::inst;
  bool isFirst = list.players.front() == this;
  object().rectangle->home = (isFirst == entity.isOwner ? list.serverPosition : list.clientPosition)->home;
  if (isFirst) GMS::SetActiveSafe(maintenanceNeededPanel, false);
  GMS::SetActiveSafe(content, !state->Name.empty());
  GMS::SetActiveSafe(removeButton, connection != nullptr);

  // GO stays dimmed until the player is in a room.
  bool isEarly = entity.hasControl && !MyLobbyManager::isInRoom;
  readyButton->interactable = entity.hasControl && !state->Ready && !isEarly;
  readyButton->offStrength = isEarly ? maintenanceButton->offStrength : 1;
}

// ---------------------------------------------------------------- buttons

void MyLobbyNetPlayer::OnReadyClicked() {
  GameSounds::MenuButton();
  ready = onlyOnce = true;
}

void MyLobbyNetPlayer::OpenRefillPanel() {
  GameSounds::MenuButton();
  InstantiatePanel::InstantiateRefillPanel();
}

void MyLobbyNetPlayer::ToggleCarSpec() {
  GameSounds::EntrySound();
  GMS::SetActiveSafe(carSpec, !carSpec->activeSelf());
}

// The event goes only to the challenger, so the host handles it here for his own notice.
void MyLobbyNetPlayer::OnRemovePlayerClick() {
  if (!Network::IsServer()) return;
  GameSounds::CancelSound();
  auto event = LobbyPlayerKick::Create(&entity, EntityTargets::kOnlyController);
  Network::Send(*event);
  OnEvent(*event);
}

void MyLobbyNetPlayer::OnEvent(const LobbyPlayerKick&) {
  Log::Info("Received Kick event");
  if (Network::IsServer()) {
    isBeingRemoved = true;
    state->Ready = false;  // Until he is gone, GO doesn't mean him.
    return MultiplayerInfoPanel::Display(Tr("RemovingChallengerText"), Tr("Okay"), {}, true);
  }
  if (!GMS::lobby) return;  // Nobody can be removed from a race.
  MyLobbyManager::avoidedRooms.insert(Network::RoomName());
  MyLobbyManager::Disconnect(MyLobbyManager::kChallengerLeftRoom);
}

}  // namespace game
