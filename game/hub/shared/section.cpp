#include "game/hub/shared/section.h"

#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(Section, Toggle)

void Section::Created() { TurnArrow(); }

void Section::Toggle() {
  GameSounds::EntrySound();
  isOpen = !isOpen;
  auto& rows = object().Children();
  for (size_t i = 1; i < rows.size(); ++i) GMS::SetActiveSafe(*rows[i], isOpen);
  TurnArrow();
}

void Section::TurnArrow() {
  if (auto arrow = engine::FindNear(object(), object().name + "HeaderArrow"))
    arrow->SetLocalEuler(GMS::ArrowRotation(isOpen));
}

}  // namespace game
