#include "platform/consent.h"

#include <utility>

namespace platform {
void Consent::Show(std::shared_ptr<ConsentDialog> dialog) {
  showing = std::move(dialog);
  if (draw) draw(showing);
}

void Consent::Dismiss() {
  if (!showing || !showing->canBeDismissed) return;
  auto dialog = std::exchange(showing, nullptr);
  if (dialog->dismissed) dialog->dismissed();
}

void Consent::Complete(const std::string& button) {
  auto dialog = std::exchange(showing, nullptr);
  if (dialog && dialog->completed) dialog->completed(button);
}
}  // namespace platform
