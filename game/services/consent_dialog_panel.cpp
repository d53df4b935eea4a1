/*
 * Registers a drawing function with platform::Consent during static initialisation. That function
 * builds the dialog on a canvas of its own and adds a row for each text and toggle. A changed
 * toggle is reported to the dialog at once, while accepting or closing informs Consent and then
 * destroys the whole canvas.
 */
#include "game/services/consent_dialog_panel.h"

#include <regex>

#include "engine/scene/templates.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
using namespace engine;
using platform::Consent, platform::ConsentDialog;
namespace {
// Converts HTML links to the interface's rich-text tags.
std::string WithLinks(const std::string& text) {
  // The lazy match ends at the nearest closing tag, so two links in one text stay separate.
  static const std::regex link("<a href=([^>]*)> *(.*?) *</a>");
  return std::regex_replace(text, link, "<link=\"$1\"><color=accent>$2</color></link>");
}

// The constant exists for its initialiser, which sets the hook without any call from elsewhere.
const bool draws = [] {
  Consent::draw = ConsentDialogPanel::Draw;
  return true;
}();
}  // namespace

void ConsentDialogPanel::Draw(std::shared_ptr<ConsentDialog> dialog) {
  auto canvas = Templates::Create("UI/ConsentDialog");
  if (!canvas) return;
  InstantiatePanel::consentDialog.Join(*canvas);
  auto panel = canvas->GetInChildren<ConsentDialogPanel>();
  // Fill reads the dialog, so it has to be handed over first.
  panel->dialog = std::move(dialog);
  panel->Fill();
}

void ConsentDialogPanel::Fill() {
  if (auto animator = object().Get<Animator>()) animator->Play();
  title->text = dialog->title;
  close->SetActive(dialog->canBeDismissed);
  for (auto& element : dialog->elements) {
    if (element.kind == ConsentDialog::Element::kButton) {
      // A button gets no row, only its title on the accept button. With several buttons the last
      // title stays.
      acceptText->text = element.title;
      continue;
    }
    bool isToggle = element.kind == ConsentDialog::Element::kToggle;
    auto row = Templates::Create(isToggle ? "UI/parts/ConsentToggle" : "UI/parts/ConsentText", rows.Get());
    auto text = row->Find("Text")->Get<Text>();
    text->text = WithLinks(element.text);
    if (!isToggle) continue;
    row->name = element.id;
    auto toggle = row->GetInChildren<Toggle>();
    row->Find("Toggle")->GetInChildren<Text>()->text = element.title;
    toggle->SetQuietly(element.isOn);
    toggle->interactable = element.isInteractable;
    // The listener is added after the initial state is set, so filling the row isn't reported as a
    // choice. It holds a share of the dialog and a copy of the id, since it outlives this loop.
    toggle->changed.Add([dialog = dialog, id = element.id](bool isOn) { dialog->toggled(id, isOn); });
  }
}

void ConsentDialogPanel::Accept() {
  GameSounds::AcceptSound();
  Consent::Get().Complete("Accept_Id");
  object().Parent()->Destroy();  // The parent is the dialog's own canvas.
}

void ConsentDialogPanel::Close() {
  if (!dialog->canBeDismissed) return;
  GameSounds::CancelSound();
  Consent::Get().Dismiss();
  object().Parent()->Destroy();
}

BEHAVIOUR(ConsentDialogPanel, Accept, Close)
}  // namespace game
