#include "game/race/instantiate_cars.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "engine/storage/preferences.h"
#include "game/bodyshop/body_shop.h"
#include "game/car/car_controle_script.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/hub/player_home.h"
#include "game/models/car_model.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_design.h"
#include "game/race/move_car_cinematic.h"
#include "game/records/car_logos.h"
#include "game/records/livery.h"
#include "game/records/record_holder.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(InstantiateCars)

using engine::Object;
using engine::Ref;

namespace {
Ref<Object> Spawn(Ref<Object>& old, int model, const Ref<Object>& place) {
  if (old) old->DestroyNow();
  auto car = engine::Templates::Create("Cars/Car_" + std::to_string(model));
  if (car && place) {
    car->SetPosition(place->Position());
    car->SetRotation(place->Rotation());
  }
  return car;
}
}  // namespace

void InstantiateCars::Created() {
  inst = this;
  static bool isHooked = false;
  if (isHooked) return;
  isHooked = true;
  constexpr int kAfterTheState = -50;
  engine::Scenes::OnLoaded(
      [](const std::string& name) {
        if (inst) inst->SceneLoaded(name);
      },
      kAfterTheState);
}

void InstantiateCars::SceneLoaded(const std::string& name) {
  if (GMS::isMultiPlayer) return;
  lane = engine::Random::Range(0, 2);
  engine::Log::Info("Lane = " + std::to_string(lane));
  if (GMS::race) {
    RaceLoaded(name);
    return;
  }
  if (auto place = Object::FindByName("StartPosition1")) {
    player = place;
    computer = Object::FindByName("Computer");
  }
  if (name == "CreateCar") {
    InstantiateCreateCar();
  } else if (name == "GarageStage1") {
    InstantiateCar(GMS::carSelected);
  } else if (name == "TestDrive" || name == "BodyShop" || name == "RaceSolo") {
    ReInstantiateLastCar();
  } else if (name == "MainMenu") {
    GMS::IsCarLent() ? RandomCar() : ReInstantiateLastCar();
    SelectComputerAndDifficulty();
  }
}

void InstantiateCars::RaceLoaded(const std::string& name) {
  player = Object::FindByName(lane == 1 ? "StartPosition1" : "StartPosition2");
  computer = Object::FindByName(lane == 1 ? "StartPosition2" : "StartPosition1");
  int car = GMS::CarToDisplay();
  car < 1 ? InstantiateCreateCar() : InstantiateCar(car);
  if (MainMenu::IsAnEventChosen()) {
    InstantiateComputerCar();
  } else {  // The scene was started directly, so it hosts a plain race of its tier.
    MainMenu::menuRace = true;
    if (std::isdigit(name.back())) GMS::currentStage = name.back() - '0';
    SelectComputerAndDifficulty();
  }
}

// ---------------------------------------------------------------- the player's car

void InstantiateCars::SpawnPlayer(int model, int car) {
  playerCar = Spawn(playerCar, model, player);
  if (playerCar) AddComponentsToCar(car);
}

// The order matters: the record gives the model its values, then the livery dresses it.
void InstantiateCars::AddComponentsToCar(int car) {
  Object& body = *playerCar;
  body.tag = GMS::playerTag;
  body.Add<CarControleScript>();
  RecordHolder::AddTo(body, car);
  Livery::AddTo(body, car);
  bool hubIntro = GMS::playerHome && PlayerHome::inst && !PlayerHome::inst->isAnimationFinish;
  if (hubIntro || GMS::race || GMS::drive) body.Add<MoveCarCinematic>();
}

int InstantiateCars::ModelOf(int car) { return car < 1 ? CarLogos::Of(0).chassisNumber : car; }

void InstantiateCars::InstantiateCar(int carSelected) { SpawnPlayer(carSelected, carSelected); }

void InstantiateCars::ReInstantiateLastCar() {
  if (GMS::carSelected < 1)
    InstantiateCreateCar();
  else
    InstantiateCar(GMS::carSelected);
}

void InstantiateCars::InstantiateCreateCar() {
  SpawnPlayer(GMS::bodyShop ? BodyShop::shown.chassisNumber : CarLogos::Of(0).chassisNumber, 0);
}

void InstantiateCars::InstantiateCarHome() {
  int car = std::max(PlayerHome::carDisplay, 0);
  SpawnPlayer(ModelOf(car), car);
}

void InstantiateCars::DisableCars() {
  for (auto& car : {playerCar, computerCar})
    if (car) car->SetActive(false);
}

void InstantiateCars::DestroyCars() {
  for (auto& car : {playerCar, computerCar})
    if (car) car->Destroy();
}

int LentCar::Drawn() const {
  if (std::exchange(isToDraw, false)) {
    car = GMS::RandomRangeExtended(1, GMS::numberOfCars + 1, recent, GMS::carsRandomExtend);
    wheels = GMS::randomWheels[engine::Random::Range(0, int(GMS::randomWheels.size()))];
  }
  return car;
}

void LentCar::Expect() const { CarModel::Expect(Drawn()); }

void InstantiateCars::RandomCar() { InstantiateCar(MapEvent::CarLent()->Drawn()); }

// ---------------------------------------------------------------- the opponent

void InstantiateCars::InstantiateComputerCar() {
  computerCar = Spawn(computerCar, computerCarBodyNumber, computer);
  if (!computerCar) return;
  computerCar->tag = GMS::computerTag;
  computerCar->Add<ComputerControleScript>();
  if (GMS::race) computerCar->Add<MoveCarCinematic>();
  ComputerDesign::inst->RefreshComputerDesign();
}

void InstantiateCars::SelectComputerAndDifficulty() {
  auto* event = MapEvent::Chosen();
  if (event && event->look) ComputerDesign::Renew(event->look());
  auto opponent = event ? event->opponent() : Opponent::Last();
  GMS::difficulty = opponent.difficulty;
  GMS::computerStage = opponent.stage;
  GMS::computerSelected = opponent.car;
  computerCarBodyNumber = opponent.model;
  InstantiateComputerCar();
}

void InstantiateCars::ResetComputerBody(PerTier<bool>& reset) { reset[GMS::currentStage] = true; }

void InstantiateCars::DrawAnew() {
  using Design = ComputerDesign;
  for (auto* tiers : {&resetTournamentComputer, &resetLadderComputer}) tiers->fill(true);
  for (auto* event : {&resetDailyComputer, &resetWeekEndComputer, &resetCarAttackComputer}) *event = true;
  for (auto* tiers : {&Design::tournamentLastComputerDesign, &Design::tierLastComputerDesign,
                      &Design::ladderLastComputerDesign})
    tiers->fill(0);
  for (auto* event : {&Design::mvLastComputerDesign, &Design::tuneAttackLastComputerDesign,
                      &Design::carAttackLastComputerDesign})
    *event = 0;
}

}  // namespace game
