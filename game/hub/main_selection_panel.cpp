#include "game/hub/main_selection_panel.h"

#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/builder/create_car.h"
#include "game/drive/test_drive.h"
#include "game/garage/garage_stage.h"
#include "game/hub/black_screen.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MainSelectionPanel)

void MainSelectionPanel::Created() { column = *object().Children().at(0); }

void MainSelectionPanel::Frame() {
  if (!BlackScreen::isFinish) return;
  struct Screen {
    bool isOn, isOpen, isLeaving;  // leaving: it asks what shall become of the changes
  };
  for (auto& screen : {Screen{GMS::drive, TestDrive::showTabMenu, !CameraRace::isAnimationFinish},
                       {GMS::bodyShop, BodyShop::showTabMenu, GMS::openSaveCustom},
                       {GMS::garage, GarageStage::showTabMenu, GMS::openSaveTuneRegularCars},
                       {GMS::createCar, CreateCar::showTabMenu, GMS::openSaveTune}}) {
    if (!screen.isOn) continue;
    bool isWanted = !GMS::cameraCheck && !GMS::openRefill && !screen.isLeaving;
    GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, isWanted, false,
                        GMS::normalPanelSpeed);
    GMS::TranslatePanel(column->rectangle, GMS::rightSubPanelPosition, GMS::zeroPosition,
                        screen.isOpen && !screen.isLeaving, false, GMS::subPanelSpeed);
  }
}

}  // namespace game
