/*
 * Plays and adjusts the start effect of one panel. The wired effect manager holds the loop flag
 * and the start number; the controls change them there, and Show() then writes them back into the
 * texts. Copy() and Paste() both work on whatever is the start effect at that moment, so picking
 * another one in between carries values across.
 */
#include <charconv>

#include "engine/core/log.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/effect_manager.h"

namespace game {

// A strip of controls that previews the effects of one panel. One effect's values can be tried in another.
class SceneScript : public engine::Behaviour {
 public:
  void Play() { effectManager->Play(effectManager->playOnStartEffect); }
  void ToggleLoop() {
    effectManager->loop = !effectManager->loop;
    Show();
  }
  void SetStartEffect(const std::string& typed) {
    int number = 0;
    auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), number);
    // The whole text must be a number: "12a", an empty field or a number too large for int is
    // refused and leaves the start effect as it was.
    if (error != std::errc() || end != typed.data() + typed.size())
      return engine::Log::Warning("The start effect is not a number: " + typed);
    effectManager->playOnStartEffect = effectManager->Clamped(number);
    Show();
  }

  void Copy() { StartEffect().Load(clipboard); }
  void Paste() { StartEffect().Save(clipboard); }

  void Started() override { Show(); }

 private:
  engine::Wired<EffectManager> effectManager{this, "PreviewPanel"};
  engine::Wired<engine::Text> loopButton{this, "PreviewLoop"};
  engine::Wired<engine::InputField> field{this, "PreviewStart"};

  Effect clipboard;

  Effect& StartEffect() {
    return *Effect::Named((*effectManager->effectsList)[size_t(*effectManager->playOnStartEffect)]);
  }
  void Show() {
    loopButton->text = std::string("Loop = ") + (effectManager->loop ? "True" : "False");
    field->text = std::to_string(effectManager->playOnStartEffect);
    field->caret = field->anchor = field->text.size();
  }
};
BEHAVIOUR(SceneScript, Play, ToggleLoop, SetStartEffect, Copy, Paste)

}  // namespace game
