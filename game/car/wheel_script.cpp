#include "game/car/wheel_script.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "engine/sound/sound.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/cars_in_play.h"
#include "game/garage/car_panel.h"
#include "game/hub/player_home.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(WheelScript)

using engine::Clock;
using engine::Object;

namespace {

struct WheelSet {
  float weight;
  int tire;
};
constexpr WheelSet kSets[] = {
    {27, 1}, {31, 1}, {29, 1}, {16, 1}, {24, 1}, {22, 7}, {23, 3}, {27, 3}, {22, 7}, {23, 6},  // 1
    {22, 2}, {24, 7}, {23, 3}, {19, 6}, {27, 8}, {20, 3}, {24, 7}, {29, 8}, {19, 7}, {19, 6},  // 11
    {19, 3}, {21, 2}, {22, 6}, {18, 2}, {19, 2}, {28, 7}, {22, 4}, {18, 2}, {22, 3}, {25, 8},  // 21
    {18, 2}, {25, 3}, {20, 3}, {24, 7}, {29, 2}, {25, 3}, {24, 2}, {29, 6}, {22, 2}, {24, 3},  // 31
    {19, 7}, {22, 7}, {23, 2}, {22, 6}, {19, 8}, {27, 3}, {25, 2}, {32, 2}, {25, 7}, {18, 4},  // 41
};
WheelSet Set(int wheel) {
  if (wheel >= 1 && wheel <= 50) return kSets[wheel - 1];
  return {24, wheel >= 51 && wheel <= kCatalogueItems ? 7 : 1};
}

Object& DetachedTrails() {
  constexpr auto kName = "Skid Trails - Detached";
  if (auto trails = Object::FindByName(kName)) return *trails;
  return Object::Create(kName);
}

}  // namespace

float WheelScript::BaseWheelWeight(int wheel) { return Set(wheel).weight; }
int WheelScript::CorrespondingTire(int wheel) { return Set(wheel).tire; }
float WheelScript::BaseTireGrip(int tire) {
  constexpr float kGrip[] = {0.8f, 0.85f, 1.05f, 1.2f, 2, 0.75f, 2, 1.4f, 1.75f};
  return kGrip[tire >= 1 && tire <= 8 ? tire : 0];
}

void WheelScript::WheelSpec(int wheelSelected) {
  wheelWeight = BaseWheelWeight(wheelSelected);
  TireSpec(CorrespondingTire(wheelSelected));
}

void WheelScript::TireSpec(int tire) { extraTireGrip = BaseTireGrip(tire); }

Drivetrain* WheelScript::Model() const {
  if (isOwner) return CarControleScript::carScript.Get();
  return OpponentModel();
}

void WheelScript::Started() {
  auto& parts = object().Children();
  if (parts.size() > 1) wheel = parts[1];
  Object* root = &object();
  while (root->Parent()) root = root->Parent();
  isOwner = root->tag != GMS::computerTag;
  if (isOwner)
    car = GMS::CarToDisplay();
  else
    car = GMS::computerSelected;
  if (IsRight()) object().localRotation = object().localRotation * engine::Euler({0, 0, 180});
  if ((GMS::race || GMS::drive) && typeOfWheel == Motor) CreateBurn();
}

void WheelScript::CreateBurn() {
  burn = engine::Templates::Create("Cars/Burn", &object());
  if (burn && IsRight() && !burn->Children().empty())  // only the left-hand wheels are heard
    burn->Children()[0]->SetActive(false);
}

void WheelScript::Disabled() {
  StopAll();
  wheelMassDone = false;
}

void WheelScript::Frame() {
  Drivetrain* model = Model();
  if (!model) return;
  bool workshop = GMS::garage || GMS::createCar;
  if (workshop && !sendWheelsAwayOnlyOnce) {
    sendWheelsAwayOnlyOnce = wheelPosFinished = model->wheelsOnGround = true;
    auto& parts = object().Children();
    for (size_t i = 0; i < parts.size() && i < 2; ++i) parts[i]->SetActive(false);
    return;
  }
  if (CanResize(*model) && (!wheelResizeFinish || (workshop && !wheelMassDone))) WheelSize(*model);
  if (wheelResizeFinish && !wheelPosFinished) WheelPosition(*model);

  if (GMS::drive || GMS::race) {
    bool isSpinning = typeOfWheel == Motor && Spins(*model);
    Squeal(isSpinning);
    if (isSpinning) {
      EmitBurn();
      EmitTyreSmoke();
    } else if (skidding) {
      EndBurn();
      Run(EndSkidTrail());
    }
  }
  Turn(*model);
}

// The cut to the results can stop the cars after Frame().
void WheelScript::LateFrame() {
  Drivetrain* model = Model();
  if (!model || !(GMS::drive || GMS::race)) return;
  if (RaceFinish::stopCars) blend = 0;
  BlurWheels(*model);
}

bool WheelScript::CanResize(const Drivetrain& model) const { return model.wheelDiameterChecked; }

void WheelScript::WheelSize(Drivetrain& model) {
  wheelRadius = model.defaultWheelDiameter * kInch * 0.5f;
  float diameter = wheelRadius / startRadius, width = model.defaultTireWidth * 0.001f / startWidth;
  if (IsFront()) {
    wheelRadius *= model.frontRearWheelDiameterRatio;
    diameter *= model.frontRearWheelDiameterRatio;
    width *= model.frontRearTireWidthRatio;
  }
  object().localScale = {width, diameter, diameter};
  WheelMass(model);
  wheelResizeFinish = true;
}

// The mass changes by 35 % of the difference in volume from the reference tyre.
float WheelScript::MassRatio(float tireDiameter, float tireWidth) {
  float radius = tireDiameter * kInch * 0.5f;
  float reference = startWidth * kRoundedPi * startRadius * startRadius,
        volume = kRoundedPi * radius * radius * tireWidth * 0.001f;
  return 1.f + (volume - reference) / reference * 0.35f;
}

float WheelScript::OwnMassRatio(const Drivetrain& model) const {
  return MassRatio(model.tireDiameter, car == 0 ? CreateCar::tireWidth : model.defaultTireWidth);
}

void WheelScript::WheelMass(Drivetrain& model) {
  wheelMassRatio = OwnMassRatio(model);
  if (GMS::createCar && !CarPanel::lastWheelMassRatioChecked) {  // Elsewhere it may be any car's.
    CarPanel::lastWheelMassRatioChecked = true;
    CarPanel::lastWheelMassRatio = wheelMassRatio;
  }
  model.wheelMass = wheelWeight * wheelMassRatio;
  model.extraTireGrip = extraTireGrip;
  wheelMassDone = true;
  engine::Log::Info("WHeel mass Done");
  engine::Log::Info("wheelMassRatio = " + std::to_string(wheelMassRatio));
}

// The rear right wheel sets the car down on the road; then the others adjust their height.
void WheelScript::WheelPosition(Drivetrain& model) {
  auto centre = object().Position();
  if (posOfWheel == RR) {
    Object* root = &object();
    while (root->Parent()) root = root->Parent();
    root->localPosition.y += wheelRadius - centre.y;
    if (auto shadow = root->Find("StayOnGround")) shadow->localPosition.y = 0.01f - root->localPosition.y;
    model.wheelsOnGround = true;
  } else {
    if (!model.wheelsOnGround) return;
    centre.y = wheelRadius;
    object().SetPosition(centre);
  }
  wheelPosFinished = true;
  if (burn) PlaceOnRoad(*burn);
}

// Puts the effect upright at the contact patch. The right-hand wheels are upside down.
void WheelScript::PlaceOnRoad(Object& effect) {
  effect.SetPosition(object().Position() - engine::Vec3(0, wheelRadius, 0));
  effect.SetRotation(engine::LookRotation(object().Forward()));
}

bool WheelScript::Spins(const Drivetrain& model) const {
  bool underWay = isOwner ? model.canCheckForSpeedRecord : model.carStart;
  if (!underWay || model.currentSpeed <= 0 || RaceFinish::stopCars) return false;
  if (model.wheelSpin) return true;
  return model.driveWheelType == 2 && (IsFront() ? model.wheelSpinFront : model.wheelSpinRear);
}

float WheelScript::Roll(const Drivetrain& model) {
  float turns = 0;
  if (!RaceFinish::stopCars && (typeOfWheel == Steer || typeOfWheel == Motor)) {
    bool driven = typeOfWheel == Motor && model.gear != 1;
    turns = driven && model.wheelSpin ? model.driveWheelRotationPerSeconds : model.wheelRotationPerSeconds;
    if (driven && model.gear == 0) turns = -turns;
  }
  blend = turns / 10.f;
  return turns;
}

bool WheelScript::IsAtStart() const {
  if (GMS::playerHome) return PlayerHome::inst && PlayerHome::inst->isAnimationFinish;
  return !(GMS::race || GMS::drive) || CameraRace::isAnimationFinish;
}

void WheelScript::Turn(const Drivetrain& model) {
  if (!wheel) return;
  float turns = Roll(model);
  angle = std::fmod(angle + turns * Clock::deltaTime * 360.f * (IsRight() ? -1.f : 1.f), 360.f);
  if (wheelPosFinished && IsAtStart() && !resetPositionOnlyOnce) {
    resetPositionOnlyOnce = true;
    angle = 0;
  }
  wheel->SetLocalEuler({angle, 0, 0});
}

bool WheelScript::IsFast(const Drivetrain& model) const {
  return model.wheelRotationPerSeconds > 3 && !RaceFinish::stopCars;
}

// A fast wheel is blurred and uses its low-detail mesh, and so does one that spins at the launch.
void WheelScript::BlurWheels(const Drivetrain& model) {
  if (!wheel) return;
  bool isFast = IsFast(model) || std::abs(blend) > 0.3f;
  auto near = wheel->Find("Rim"), far = wheel->Find("RimFar");
  if (near && far) {
    GMS::SetActiveSafe(near, !isFast);
    GMS::SetActiveSafe(far, isFast);
  }

  float now = engine::Clamp01(blend);
  if (now == shownBlend || !wheelResizeFinish) return;
  shownBlend = now;
  for (auto& part : wheel->GetAllInChildren<engine::MeshRenderer>())
    for (size_t i = 0; i < part->materials.size(); ++i)
      part->OwnMaterial(i).floats[MaterialPropertyCache::blend] = now;
}

void WheelScript::EmitBurn() {
  if (!burn || skidding) return;
  if (auto smoke = burn->GetInChildren<engine::Particles>()) smoke->Play();
}

void WheelScript::EndBurn() {
  if (!burn) return;
  if (auto smoke = burn->GetInChildren<engine::Particles>()) smoke->Stop();
}

// It swells and dies away, so that a slip of a single frame isn't heard as a chirp and none breaks off.
void WheelScript::Squeal(bool isSpinning) {
  auto squeal = burn ? burn->GetInChildren<engine::SoundSource>(false) : nullptr;
  if (!squeal) return;
  squeal->mute = !GMS::SoundCanPlay();
  squeal->volume = engine::MoveTowards(squeal->volume, isSpinning ? 1 : 0, 6 * Clock::deltaTime);
  if (squeal->volume == 0)
    squeal->Stop();
  else if (!squeal->isPlaying() && !squeal->mute)
    squeal->Play();
}

void WheelScript::EmitTyreSmoke() {
  if (!skidding) StartSkidTrail();
}

void WheelScript::StartSkidTrail() {
  skidding = true;
  skidTrail = engine::Templates::Create("Cars/SkidTrail", &object());
  if (skidTrail) PlaceOnRoad(*skidTrail);
}

// The trail stays on the road for ten seconds.
engine::Sequence WheelScript::EndSkidTrail() {
  skidding = false;
  auto trail = std::exchange(skidTrail, nullptr);
  if (!trail) co_return;
  trail->SetParent(&DetachedTrails(), true);
  co_await engine::Seconds(10);
  if (trail) trail->Destroy();
}

}  // namespace game
