#include "game/online/multiplayer_cars.h"

#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_set_up.h"
#include "game/online/my_lobby_player_list.h"
#include "game/online/network.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/race/move_car_cinematic.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/records/livery.h"
#include "game/records/record_holder.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MultiplayerCars)

using engine::MeshRenderer;
using engine::Object;

namespace {
// In a race the host drives on the right; in the lobby everybody sees his own car there.
engine::Ref<Object> Spawn(int chassis, bool isOwn, engine::Ref<CarControleMultiplayerScript>& model) {
  auto car = engine::Templates::Create("Cars/Car_" + std::to_string(chassis));
  if (!car) return car;
  bool isFirst = isOwn == (GMS::race ? MultiplayerCars::isHost : true);
  if (auto place = Object::FindByName(isFirst ? "StartPosition1" : "StartPosition2")) {
    car->SetPosition(place->Position());
    car->SetRotation(place->Rotation());
  }
  car->tag = isOwn ? GMS::playerTag : GMS::computerTag;
  model = static_cast<CarControleMultiplayerScript*>(
      &car->Attach(std::make_unique<CarControleMultiplayerScript>(isOwn)));
  return car;
}

void Dress(Object& car, CarCustomization& style, int driveWheelType) {
  auto& look = style.look;
  look.Body().Put(car.Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial());
  InstantiateWheels::Mount(car, look.wheelNumber, driveWheelType);
  InstantiateWheels::Paint(car, look.wheelColor, look.caliperColor,
                           look.canUseWheelsMetallicPaint ? look.wheelMetallicValue : 0,
                           look.wheelSmoothnessValue);
  if (auto spoiler = InstantiateSpoiler::Mount(car, look.spoilerNumber)) {
    InstantiateSpoiler::Fit(car, *spoiler, style.chassisWidth, look);
    look.Spoiler().Put(spoiler->Get<MeshRenderer>()->OwnMaterial());
  }
}
}  // namespace

void MultiplayerCars::SpawnOwn() {
  int car = GMS::carSelected, chassis = car < 1 ? CarLogos::Of(0).chassisNumber : car;
  if (!playerCar) {
    playerCar = Spawn(chassis, true, playerCarControleScript);
    if (!playerCar) return;
    RecordHolder::AddTo(*playerCar, car);
    Livery::AddTo(*playerCar, car);
    if (GMS::race) playerCar->Add<MoveCarCinematicMultiplayer>();
  }
  CarArrival arrival;
  arrival.look = CarStyle::look;
  arrival.chassisWidth = CarUpgrades::Of(car).defaultChassisWidth;
  arrival.Scene = MeetingPlace();
  arrival.Chassis = chassis;
  Network::Send(arrival);
}

void MultiplayerCars::SpawnOther(const CarArrival& arrival) {
  computerCar = Spawn(arrival.Chassis, false, computerCarControleScript);
  if (!computerCar) return;
  auto& model = *computerCarControleScript;
  CarSetUp::Stock(arrival.Chassis, model);  // how its engine sounds
  auto style = arrival;
  Dress(*computerCar, style, model.driveWheelType);
  GMS::computerName = MyLobbyPlayerList::other.Name;
  if (auto plate = computerCar->Find("CarBodyWithWheels/CarBody/LicensePlate"))
    if (auto text = plate->Get<engine::Text>()) text->plain = true, text->text = GMS::computerName;
  if (GMS::race)
    computerCar->Add<MoveCarCinematicMultiplayer>();
  else if (auto driver = computerCar->Find("CarBodyWithWheels/CarBody/Driver"))
    driver->SetActive(false);
}

}  // namespace game
