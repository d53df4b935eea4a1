#include "game/garage/tune_warning_panel.h"

namespace game {
BEHAVIOUR(TuneWarningPanel, CloseWarning, DontShowAgainButton)

void TuneWarningPanel::InfoMessage(int) {}
void TuneWarningPanel::WarningMessage(int) {}
void TuneWarningPanel::CloseWarning() {}
void TuneWarningPanel::DontShowAgainButton() {}

}  // namespace game
