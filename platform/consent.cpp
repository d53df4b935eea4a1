/*
 * Judges the player's region by the system's locale and holds the one consent dialog on show until
 * it is dismissed or completed.
 */
#include "platform/consent.h"

#include <string_view>
#include <utility>

#include "engine/core/log.h"
#include "platform/web.h"

namespace platform {
void Consent::CheckRegion(std::function<void(Region)> answered) {
  constexpr std::string_view kEea =
      "AT BE BG CY CZ DE DK EE ES FI FR GR HR HU IE IS IT LI LT LU LV MT NL NO PL PT RO SE SI SK";
  std::string locale;  // such as "fr_FR.UTF-8"
  for (auto* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (locale.empty()) locale = Environment(variable);
  // In "fr_FR.UTF-8" the mark is at 2 and the letters after it are FR, which is inside; "en_US" is
  // outside. A plain "C" has no mark, so the region is unknown.
  auto mark = locale.find('_');
  if (Web::Host().empty() || mark == locale.npos || locale.size() < mark + 3) return answered(kUnknown);
  answered(kEea.find(locale.substr(mark + 1, 2)) == kEea.npos ? kOutside : kInside);
}

void Consent::Show(std::shared_ptr<ConsentDialog> dialog) {
  showing = std::move(dialog);
  if (draw) draw(showing);
}

// A dismissed dialog doesn't call `completed`.
void Consent::Dismiss() {
  if (showing && showing->canBeDismissed) showing = nullptr;
}

void Consent::Complete(const std::string& button) {
  // The dialog is taken down before its callback runs, so the callback can show another one
  // without losing it.
  auto dialog = std::exchange(showing, nullptr);
  if (dialog && dialog->completed) dialog->completed(button);
}

void Consent::Alert(const std::string& title, const std::string& message) {
  engine::Log::Info(title + ": " + message);
}
}  // namespace platform
