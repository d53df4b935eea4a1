#include "game/race/hud/shift_text_move.h"

#include "engine/core/clock.h"
#include "engine/ui/rectangle.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ShiftTextMove)

void ShiftTextMove::Created() { startPosition = object().rectangle->anchoredPosition; }
void ShiftTextMove::Restart() { object().rectangle->anchoredPosition = startPosition; }

void ShiftTextMove::Frame() {
  constexpr float kRise = 36;  // canvas units a second
  engine::Vec2& position = object().rectangle->anchoredPosition;
  float height = position.y + kRise * engine::Clock::deltaTime;
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, true, false,
                      GMS::normalPanelSpeed);
  position.y = height;
}

}  // namespace game
