#include "game/online/car_script.h"

#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/car/car_set_up.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/multiplayer_wait_script.h"
#include "game/online/my_lobby_manager.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/race/move_car_cinematic.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/records/livery.h"
#include "game/records/record_holder.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(CarScript)

using engine::MeshRenderer;

NetSpawn CarScript::OwnSpawn() {
  int car = GMS::carSelected;
  return {NetObjectTemplates::Car(car < 1 ? CarLogos::Of(0).chassisNumber : car),
          NetScenes::GetSceneIndex(engine::Scenes::Current()).value(),
          {CarLogos::Of(car), CarUpgrades::Of(car).defaultChassisWidth}};
}

// In a race the host takes the first position. In the lobby each car stands under its driver's card.
void CarScript::Spawn(const NetSpawn& spawn, const PlayerCarSetUp* state) {
  int chassis = NetObjectTemplates::ChassisOf(spawn.templateId).value();
  auto car = engine::Templates::Create("Cars/Car_" + std::to_string(chassis));
  if (!car) return;
  bool isOwner = !state, isFirst = isOwner == (GMS::lobby || MultiplayerCars::isHost);
  if (auto place = engine::Object::FindByName(isFirst ? "StartPosition1" : "StartPosition2")) {
    car->SetPosition(place->Position());
    car->SetRotation(place->Rotation());
  }
  car->tag = isOwner ? GMS::playerTag : GMS::computerTag;
  car->Attach(std::make_unique<CarControleMultiplayerScript>(isOwner));
  car->Add<CarScript>().Attached(spawn, state);
  if (GMS::race) car->Add<MoveCarCinematicMultiplayer>();
}

void CarScript::Attached(const NetSpawn& spawn, const PlayerCarSetUp* state) {
  auto& car = object();
  auto& model = *car.Get<CarControleMultiplayerScript>();
  MultiplayerCars::inst->AssignCarAndScript(car, model.isOwner);
  if (model.isOwner) {
    // Its own livery has the look of the token, and the player's own pictures too.
    RecordHolder::AddTo(car, GMS::carSelected);
    Livery::AddTo(car, GMS::carSelected);
    model.state.CarRecord = GMS::record;
    return model.Announce();
  }
  model.state = *state;
  CarSetUp::Stock(*NetObjectTemplates::ChassisOf(spawn.templateId), model);  // for the sound of its engine
  Dress(spawn.token, state->DriveWheelType);
  GMS::computerName = state->LicensePlateName;
  if (auto plate = car.Find("CarBodyWithWheels/CarBody/LicensePlate"))
    if (auto text = plate->Get<engine::Text>()) text->plain = true, text->text = GMS::computerName;
  if (auto driver = car.Find("CarBodyWithWheels/CarBody/Driver")) driver->SetActive(GMS::race);
}

void CarScript::Dress(CarCustomization token, int driveWheelType) {
  auto& car = object();
  auto& look = token.look;
  look.Body().Put(car.Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial());
  InstantiateWheels::Mount(car, look.wheelNumber, driveWheelType);
  InstantiateWheels::WheelsColor(car, look.wheelColor, look.caliperColor,
                                 look.canUseWheelsMetallicPaint ? look.wheelMetallicValue : 0,
                                 look.wheelSmoothnessValue);
  if (auto spoiler = InstantiateSpoiler::Mount(car, look.spoilerNumber)) {
    InstantiateSpoiler::Fit(car, *spoiler, token.chassisWidth, look);
    look.Spoiler().Put(spoiler->Get<MeshRenderer>()->OwnMaterial());
  }
}

void CarScript::ReturnToLobby() {
  if (!GMS::loading) Run(WaitABit());
  LoadingPanel::inst->StartLoadingMultiplayer();
  MyLobbyManager::clearComputer = true;
}

// A guest whose host has fallen silent goes by himself.
engine::Sequence CarScript::WaitABit() {
  co_await GMS::secondDelay;
  if (Network::IsServer()) co_return Network::LoadScene(NetScenes::MultiPlayerLobby);
  co_await engine::Seconds(MultiplayerWaitScript::kGrace);
  MyLobbyManager::inst->GoTo(NetScenes::MultiPlayerLobby);
}

}  // namespace game
