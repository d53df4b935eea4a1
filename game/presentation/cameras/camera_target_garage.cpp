#include "game/presentation/cameras/camera_target_garage.h"

#include <algorithm>

#include "game/car/cars_in_play.h"
#include "game/garage/garage_stage.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraTargetGarage)

namespace {
constexpr int kKits = 7;
// For each part: the object that each kit adds, and last the whole part.
const char* const kShown[CarPart::kCount][kKits + 1] = {
    {"CrankAssembly", "CamAssembly", "PropellerAssembly", "AirAssembly", "EFIAssembly",
     "WaterAndOilPumpAssembly", "EngineBearings", "EngineModelBoundingBox"},
    {"ClutchDisk", "ClutchDiaphragm", "TransmissionAssembly", "DriveShaftAssembly", "PlanetaryAssembly",
     "AxlesAssembly", "TransmissionBearings", "TransmissionModel"},
    {},
    {},
    {"NitroBottleL", "NitroBottleR", "NitroPlumbing", "NitroInjectorAssembly", "NitroModule",
     "NitroValvesAssembly", "NitroInsulator", "NitroModelBoundingBox"}};
}  // namespace

void CameraTargetGarage::CamTarget() {
  constexpr Preset kViews[] = {{-145, 20, 4.5f, 2, 7},        {-145, 20, 3, 1.3f, 6, 0.05f},
                               {-145, 20, 3.5f, 2, 6},        {-145, 2, 6, 4, 8},
                               {-120, 10, 3.5f, 2, 6, 0.15f}, {-145, 20, 3.5f, 2, 6, 0.1f},
                               {-145, 20, 4.5f, 2, 7}};
  auto& open = GarageStage::open;
  int part = int(std::find(open.begin(), open.end(), true) - open.begin());
  // All parts are seen from afar: near an engine behind the seats, the camera would be in the cabin.
  constexpr int kClosed = 0, kAllParts = CarPart::kCount + 1;
  bool isPage = GarageStage::showTabMenu && part < CarPart::kCount;
  bool isOpen = isPage && !GarageStage::showAll;
  int number = isOpen ? part + 1 : isPage ? kAllParts : kClosed;
  if (number == kClosed || number != lastMenuNumber) Apply(kViews[number]);
  lastMenuNumber = number;

  if (isOpen && part == CarPart::kChassis) {
    if (auto center = PartOfCar("CarCenter")) targetDestination = center->Position();
    auto wheel = PartOfCar("CarBodyWithWheels/WheelColliders/WheelFL_collider");
    if (wheel) Focus(wheel->Position().z, wheel->Position().z - Wheelbase(), wheel->Position().x * 0.5f);
    return;
  }
  const char* name = "MainBoundingBox";
  bool isWhole = true;
  if (isOpen && part == CarPart::kTires) {
    name = "TireModel";
    isWhole = false;
  } else if (isOpen) {
    int browsed = GarageStage::inst->currentUpgrade[part];
    bool isNew = browsed > GMS::carTopUpgrade[part];
    bool isNext = isNew && browsed - GMS::carUpgrade[part] < 2;
    name = kShown[part][isNext ? std::clamp(browsed, 1, kKits) - 1 : kKits];
    isWhole = part != CarPart::kEngine && !isNew;
  }
  auto shown = Heart(name);
  if (!shown) return;
  targetDestination = shown->Position();
  boundingBox = Bounds::Of(*shown);
  auto [middle, size] = boundingBox;
  float half = isWhole ? size.z / 2 : 0;
  Focus(middle.z + half, middle.z - half, middle.x - size.x / 2);
}

void CameraTargetGarage::Focus(float maxFront, float maxBack, float maxLeft) {
  engine::Vec3 middle = boundingBox.middle;
  if (boundingMinZ) boundingMinZ->SetPosition({middle.x, middle.y, maxBack});
  if (boundingMaxZ) boundingMaxZ->SetPosition({middle.x, middle.y, maxFront});
  if (boundingMinX) boundingMinX->SetPosition({maxLeft, middle.y, middle.z});
  ShowLength(maxFront - maxBack);
}

void CameraTargetGarage::Frame() {
  auto car = PlayerCar();
  if (!car) return;
  Slide(*car, offsetX);
  MoveTarget();
}

}  // namespace game
