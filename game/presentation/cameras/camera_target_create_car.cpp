#include "game/presentation/cameras/camera_target_create_car.h"

#include <algorithm>

#include "game/builder/create_car.h"
#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_rotate.h"

namespace game {
BEHAVIOUR(CameraTargetCreateCar)

void CameraTargetCreateCar::CamTarget() {
  const struct {
    Preset view;
    const char* shown;
    bool isWhole;  // The look slides along it.
  } kSections[] = {{{-145, 20, 3, 1.3f, 6, 0.05f}, "EngineModelBoundingBox", false},
                   {{-180, 90, 11, -1, 14}, "Player1", false},
                   {{-145, 20, 3.5f, 2, 6}, "TransmissionModel", true},
                   {{-145, 2, 6, 4, 8}, nullptr, true},
                   {{-120, 10, 3.5f, 2, 6, 0.15f}, "TireModel", false},
                   {{-145, 20, 3.5f, 2, 6, 0.1f}, "NitroModelBoundingBox", true},
                   {{-145, 20, 4.5f, 2, 7}, "MainBoundingBox", true}};
  auto& open = CreateCar::open;
  auto section = CreateCar::showTabMenu ? std::find(open.begin(), open.end(), true) - open.begin()
                                        : int(CreateCar::kSections);
  auto& [view, name, isWhole] = kSections[section];
  Apply(view);
  // The dyno's view is higher than the hall, so it must not be dragged down through the walls.
  CameraRotate::inst->yMinLimit = section == CreateCar::kDyno ? CameraRotate::kPlanViewPitch : -80;
  auto shown = name ? Heart(name) : PartOfCar("CarCenter");
  if (!shown) return;
  targetDestination = shown->Position();
  ShowLength(!name ? Wheelbase() : isWhole ? Bounds::Of(*shown).size.z : 0);
}

void CameraTargetCreateCar::Frame() {
  auto car = PlayerCar();
  if (!car) return;
  Slide(*car, offsetX);
  MoveTarget();
}

}  // namespace game
