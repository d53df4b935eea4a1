#include "game/records/livery.h"

#include <utility>

#include "engine/graphics/renderables.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/career/map_event.h"
#include "game/race/instantiate_cars.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(Livery)

using engine::MeshRenderer;

void Livery::AddTo(engine::Object& carObject, int car) {
  if (CarUpgrades::Has(car)) carObject.Attach(std::make_unique<Livery>(car));
}

void Livery::Created() {
  const CarLogos& installed = CarLogos::Of(car);
  SetUpCarStyle();
  auto decal = [&](PaintJob::Layer layer) { return installed.decals[layer].logoNumber; };
  GMS::totalMoneyBonus = Bonus::CarPaintMoneyBonus(installed.carPaintLogoNumber);
  GMS::totalXpBonus =
      Bonus::TotalXPBonus(decal(PaintJob::kComplete), decal(PaintJob::kHood), decal(PaintJob::kSide));

  if (GMS::bodyShop) {
    Wear(BodyShop::shown);
  } else if (auto* lent = MapEvent::CarLent()) {
    WheelLook drawn;
    drawn.wheelNumber = lent->wheels;
    drawn.wheelSmoothnessValue = 0.95f;
    WheelsSelection(drawn);
  } else {
    Wear(CarStyle::look);
  }
}

void Livery::Frame() {
  if (GMS::bodyShop) Wear(BodyShop::shown);
}

void Livery::Disabled() { InstantiateWheels::ResetWheelAndTireShader(object()); }

void Livery::SetUpCarStyle() const {
  CarStyle::look = CarLogos::Of(car);
  if (car == 0) CarStyle::chassisNumber = CarStyle::look.chassisNumber;
}

void Livery::Wear(const CarLook& look) {
  look.Body().Put(object().Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial());
  WheelsSelection(look);
  InstantiateSpoilers(look);
}

void Livery::WheelsSelection(const WheelLook& look) {
  if (std::exchange(wheels, look.wheelNumber) != look.wheelNumber) {
    InstantiateWheels::wheelsSelected = wheels;
    auto& record = CarUpgrades::Of(car);
    InstantiateWheels::Mount(object(), wheels,
                             car == 0           ? CreateCar::driveWheelType
                             : GMS::IsCarLent() ? record.defaultDriveWheelType
                                                : record.driveWheelType);
  }
  InstantiateWheels::WheelsColor(object(), look.wheelColor, look.caliperColor,
                                 look.canUseWheelsMetallicPaint ? look.wheelMetallicValue : 0,
                                 look.wheelSmoothnessValue);
}

void Livery::InstantiateSpoilers(const CarLook& look) {
  auto& mounted = InstantiateSpoiler::playerSpoiler;
  bool isNew = std::exchange(spoiler, look.spoilerNumber) != look.spoilerNumber;
  if (isNew) mounted = InstantiateSpoiler::Mount(object(), spoiler);
  if (mounted && !GMS::garage && !GMS::createCar)
    look.Spoiler().Put(mounted->Get<MeshRenderer>()->OwnMaterial());
  PlayerResize(look, isNew);
}

void Livery::PlayerResize(const CarLook& look, bool isNew) {
  // Fitting casts rays at the body, so it is done only after a change.
  if (auto& mounted = InstantiateSpoiler::playerSpoiler; mounted && (isNew || spoilerPosition != look)) {
    InstantiateSpoiler::Fit(object(), *mounted, CarUpgrades::Of(car).defaultChassisWidth, look);
    if (GMS::bodyShop) BodyShop::spoilerReach = InstantiateSpoiler::Reach(object(), *mounted);
  }
  spoilerPosition = look;

  InstantiateSpoiler::SpoilerSpecs(spoiler, look.spoilerScaleValue, *CarControleScript::carScript);
}

}  // namespace game
