#include "game/online/race/car_script.h"

#include "engine/core/log.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "game/bodyshop/car_style.h"
#include "game/car/stock_car_specs.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/online/race/multiplayer_wait_script.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/race/move_car_cinematic.h"
#include "game/records/car_logos.h"
#include "game/records/record_holder.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(CarScript)

using engine::Log;
using engine::MeshRenderer;

namespace {
// Online paint has no clear coat or opacity of its own. The player's pictures show only where they can be
// loaded.
CarLook ShownOnline(CarLook look) {
  look.coatSmoothnessValue = PaintLook().coatSmoothnessValue;
  look.secondaryColorOpacity = 1;
  auto dropMissing = [](int& number, int slot, const std::string& path) {
    if (number == PaintJob::kOwnPicture && !PaintJob::OwnPicture(slot, path)) number = 0;
  };
  dropMissing(look.carPaintLogoNumber, 0, look.carPaintCustomImagePath);
  for (int slot = 1; auto& decal : look.decals) dropMissing(decal.logoNumber, slot++, decal.customImagePath);
  return look;
}

// The copy has no specification, apart from what the sound of its engine needs.
void ShowChallenger(CarControleMultiplayerScript& model, int chassis) {
  if (auto* stock = StockCarSpecs::Of(chassis)) {
    model.numberCylinders = stock->numberCylinders;
    model.compressionRatio = stock->compressionRatio;
    model.engineMaxRpm = stock->engineMaxRpm;
  }
  if (auto driver = model.object().Find("CarBodyWithWheels/CarBody/Driver")) driver->SetActive(GMS::race);
}
}  // namespace

CarLook CarScript::OwnLook() {
  CarLook look = CarLogos::Of(GMS::carSelected);
  look.secondaryColor = Lerp(look.carColor, look.secondaryColor, look.secondaryColorOpacity);
  return look;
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
  if (isOwner) RecordHolder::Publish(GMS::carSelected);
  car->Attach(std::make_unique<CarControleMultiplayerScript>(isOwner));
  car->Add<CarScript>().Attached(spawn, state);
  if (GMS::race) car->Add<MoveCarCinematicMultiplayer>();
}

void CarScript::Attached(const NetSpawn& spawn, const PlayerCarSetUp* state) {
  spawned = spawn;
  auto& car = object();
  auto& model = *car.Get<CarControleMultiplayerScript>();
  MultiplayerCars::inst->AssignCarAndScript(car, model.isOwner);
  if (model.isOwner) {
    Log::Info("======= CarScript : MultiplayerCars.inst.playerCar OnAttached =======");
    model.state.CarRecord = GMS::record;
    model.state.DriveWheelType = CarStyle::driveWheelType;
    model.Announce();
  } else {
    Log::Info("======= CarScript : MultiplayerCars.inst.computerCar OnAttached =======");
    model.state = *state;
    ShowChallenger(model, *NetObjectTemplates::ChassisOf(spawn.templateId));
  }

  // The token doesn't carry the paths of the player's own pictures.
  CarLook look = ShownOnline(model.isOwner ? OwnLook() : spawn.token.Look());
  MainColorWithToken(look);
  SetWheelsWithToken(look, model.state.DriveWheelType);
  SetSpoilerWithToken(look, spawn.token.chassisWidth);
  if (model.isOwner) InstantiateSpoiler::SpoilerSpecs(look.spoilerNumber, look.spoilerScaleValue, model);
}

void CarScript::MainColorWithToken(const CarLook& look) {
  look.Body().Put(object().Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial());
  for (std::string layer : {"MainColor", "CompleteDecal", "HoodDecal", "SideDecal"})
    Log::Info(layer + " Callback =======================");
}

void CarScript::SetWheelsWithToken(const CarLook& look, int driveWheelType) {
  InstantiateWheels::Mount(object(), look.wheelNumber, driveWheelType);
  InstantiateWheels::WheelsColor(object(), look.wheelColor, look.caliperColor,
                                 look.canUseWheelsMetallicPaint ? look.wheelMetallicValue : 0,
                                 look.wheelSmoothnessValue);
}

void CarScript::SetSpoilerWithToken(const CarLook& look, float chassisWidth) {
  auto spoiler = InstantiateSpoiler::Mount(object(), look.spoilerNumber);
  if (!spoiler) return;
  InstantiateSpoiler::Fit(object(), *spoiler, chassisWidth, look);
  look.Spoiler().Put(spoiler->Get<MeshRenderer>()->OwnMaterial());
}

void CarScript::Disabled() { InstantiateWheels::ResetWheelAndTireShader(object()); }

void CarScript::ReturnToLobby() {
  if (!GMS::loading) Run(WaitABit());
  LoadingPanel::inst->StartLoadingMultiplayer();
  MyLobbyManager::clearComputer = true;
}

// The host loads the lobby on both devices. A guest whose host has fallen silent goes there by himself.
engine::Sequence CarScript::WaitABit() {
  co_await GMS::secondDelay;
  if (Network::IsServer()) {
    Log::Info("LoadLobby =================");
    co_return Network::LoadScene(NetScenes::MultiPlayerLobby);
  }
  co_await engine::Seconds(MultiplayerWaitScript::kGrace);
  MyLobbyManager::inst->GoTo(NetScenes::MultiPlayerLobby);
}

}  // namespace game
