// Panels and controls of the garage, the builder and the test drive that no screen of the game uses yet.
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_set_up.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"

namespace game {
namespace {

class GarageLockPanel : public engine::Behaviour {
 public:
  void Started() override { garageNote->text = "You cannot access this upgrade section with Vexa."; }
  void Frame() override {
    if (BlackScreen::isFinish) object().Get<engine::Animator>()->SetBool("Show", GMS::openGarageLock);
  }
  void CloseGarageLock() { GMS::openGarageLock = false; }

 private:
  engine::Wired<engine::Text> garageNote{this, "GarageLockText"};
};
BEHAVIOUR(GarageLockPanel, CloseGarageLock)

// This panel appears while the scene fades in, and then stays.
class SpecPanel : public engine::Behaviour {
 public:
  void Frame() override {
    if (!BlackScreen::isFinish) object().Get<engine::Animator>()->SetBool("Show", true);
  }
};
BEHAVIOUR(SpecPanel)

class SpecSubPanel : public engine::Behaviour {
 public:
  void Frame() override { object().Get<engine::Animator>()->SetBool("Show", GMS::displayStats); }
};
BEHAVIOUR(SpecSubPanel)

// Highlights one of its child tabs. A tab's first child is its accent stripe.
class TestDriveTabMenu : public engine::Behaviour {
 public:
  void Started() override { ReArrangePanelOrder(0); }
  void ReArrangePanelOrder(int active) {
    for (int tab = 0; tab < int(object().Children().size()); ++tab) ResetColors(tab);
    Tint(active, 2, 1);
  }
  void ResetColors(int tab) { Tint(tab, 3, 0); }

 private:
  void Tint(int tab, int background, int stripe) {
    const engine::Color mainImageColor[] = {ColorsAndSprites::dim, ColorsAndSprites::accent,
                                            ColorsAndSprites::white, ColorsAndSprites::dim};
    auto& panel = *object().Children()[tab];
    panel.Get<engine::Image>()->color = mainImageColor[background];
    panel.Children()[0]->Get<engine::Image>()->color = mainImageColor[stripe];
  }
};
BEHAVIOUR(TestDriveTabMenu, ReArrangePanelOrder)

class GarageGallery : public engine::Behaviour {
 public:
  inline static int torqueMultiplier = 1, rpmMultiplier = 1;

  void OpenGarageLock() { GMS::openGarageLock = true; }
  void ToggleStats() { GMS::displayStats = !GMS::displayStats; }
  void PlusTorqueMultiplier() { Step(torqueMultiplier, 1); }
  void MinusTorqueMultiplier() { Step(torqueMultiplier, -1); }
  void PlusRpmMultiplier() { Step(rpmMultiplier, 1); }
  void MinusRpmMultiplier() { Step(rpmMultiplier, -1); }
  void Frame() override {
    multipliers->text =
        "Torque x " + std::to_string(torqueMultiplier) + ", rpm x " + std::to_string(rpmMultiplier);
  }

 private:
  engine::Wired<engine::Text> multipliers{this, "multipliers"};

  static void Step(int& multiplier, int by) {
    if (multiplier + by < 1 || multiplier + by > 3) return;
    multiplier += by;
    CreateCar::Multipliers();
    if (CarControleScript::carScript) CarSetUp::SetupCar({});
  }
};
BEHAVIOUR(GarageGallery, OpenGarageLock, ToggleStats, PlusTorqueMultiplier, MinusTorqueMultiplier,
          PlusRpmMultiplier, MinusRpmMultiplier)

}  // namespace
}  // namespace game
