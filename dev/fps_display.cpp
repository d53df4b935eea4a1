#include <cmath>

#include "engine/core/strings.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/state/gms.h"

namespace game {
namespace {

// Shows the frame time and the size of the 3D view over every scene from its own on.
class FPSDisplay : public engine::Behaviour {
 public:
  inline static engine::Ref<FPSDisplay> inst;

 private:
  void Created() override {
    if (!GMS::isInDevelopment || inst) return object().Destroy();
    inst = this;
    object().Persist();
  }
  void Frame() override {
    using engine::Decimals, engine::Renderer;
    auto size = glm::ceil(engine::Vec2(Renderer::ScreenSize()) * Renderer::ResolutionScale());
    label->text = Decimals(GMS::deltaTime * 1000, 1) + " ms (" + Decimals(GMS::fps, 0) + " fps)\n(" +
                  Decimals(size.x, 0) + " x " + Decimals(size.y, 0) + ")\n" +
                  engine::DecimalsAtMost(MyDynamicResolutionScript::m_widthScale, 2);
    constexpr engine::Vec2 kCorner{56, 56};
    label->color.a = engine::Interface::At(kCorner) ? 0.4f : 1;  // A control under it can still be read.
  }
  engine::Wired<engine::Text> label{this, "FPSLabel"};
};
BEHAVIOUR(FPSDisplay)

// In a window it is always there. Tours get it only where a scene asks for it, to keep their screenshots
// clean.
void AddFPSDisplay(const std::string&) {
  if (engine::Renderer::CurrentMode() == engine::Renderer::kWindow && !FPSDisplay::inst)
    engine::Templates::Create("scenes/dev/FPSDisplay");
}
[[maybe_unused]] const bool fpsDisplayHooked = (engine::Scenes::OnLoaded(AddFPSDisplay, 100), true);

}  // namespace
}  // namespace game
