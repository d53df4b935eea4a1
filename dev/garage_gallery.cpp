// Panels and controls of the garage, the builder and the test drive that no screen of the game uses yet.
#include <map>

#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/graphics/renderables.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
namespace {

Popup garageLockPanel{"GarageLockPanel", Popup::kJoins, &GMS::openGarageLock};

class GarageLockPanel : public engine::Behaviour {
 public:
  void Started() override { garageNote->text = "You cannot access this upgrade section with Vexa."; }
  void Frame() override {
    if (BlackScreen::isFinish) object().Get<engine::Animator>()->SetBool("Show", GMS::openGarageLock);
  }
  void CloseGarageLock() { garageLockPanel.Hide(); }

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

// Marks an object of the garage; it has no state and no effect.
class GarageDiscovered : public engine::Behaviour {};
BEHAVIOUR(GarageDiscovered)

// Keeps the material of a mirror on the test track; it does nothing per frame.
class TestDriveMirror : public engine::Behaviour {
 public:
  std::shared_ptr<engine::Material> material;
  void Created() override { material = object().Get<engine::MeshRenderer>()->materials.at(0); }
};
BEHAVIOUR(TestDriveMirror)

// A single piece of an exploded view, with a scale curve of its own. Its parent's name says which page of the
// builder it belongs to.
class Boom : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kFollow = 36;
    static const std::map<std::string, int> pages{{"EngineModel", CreateCar::kEngine},
                                                  {"TransmissionModel", CreateCar::kTransmission},
                                                  {"TireModel", CreateCar::kWheels},
                                                  {"NitroModel", CreateCar::kNitro}};
    float step = engine::Clock::deltaTime;
    time = engine::Clamp01(time + (goFullSize ? step : -step));
    if (!CreateCar::showTabMenu)
      goFullSize = true;
    else if (auto page = pages.find(object().Parent()->name); page != pages.end())
      goFullSize = CreateCar::open[page->second];
    auto& scale = object().localScale;
    scale = engine::Lerp(scale, engine::Vec3(theCurve.Evaluate(time)), engine::Clamp01(kFollow * step));
  }

 private:
  engine::Curve theCurve = engine::Curve::Smooth({{0, 0.2f}, {0.7f, 1.15f}, {1, 1}});
  float time = 0;
  bool goFullSize = true;
};
BEHAVIOUR(Boom)

class GarageGallery : public engine::Behaviour {
 public:
  void OpenGarageLock() { garageLockPanel.Join(*lock); }
  void ToggleStats() { GMS::displayStats = !GMS::displayStats; }
  void ToggleEnginePage() {
    CreateCar::open[CreateCar::kEngine] = CreateCar::showTabMenu = !CreateCar::showTabMenu;
  }
  void Disabled() override { CreateCar::open[CreateCar::kEngine] = CreateCar::showTabMenu = false; }

 private:
  engine::Wired<engine::Object> lock{this, "GarageLockPanel"};
};
BEHAVIOUR(GarageGallery, OpenGarageLock, ToggleStats, ToggleEnginePage)

}  // namespace
}  // namespace game
