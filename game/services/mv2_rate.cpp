/*
 * Each scene load tests the play counters once the hub is up, and passing sets onlyOnce, which
 * makes later loads return early.
 */
#include "game/services/mv2_rate.h"

#include "engine/core/log.h"
#include "engine/scene/scenes.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MV2Rate)

void MV2Rate::Created() {
  if (!inst) engine::Scenes::OnLoaded([](auto&) { OnSceneLoaded(); }, 10);
  inst = this;
}

void MV2Rate::CallBack() { engine::Log::Info("CallBack executed for requestFlowOperation.Completed"); }

void MV2Rate::OnSceneLoaded() {
  if (!inst || !inst->IsEnabled() || !GMS::mainMenu) return;
  if (onlyOnce || alreadyShown || tries > maxRequestPerSession) return;
  if (GMS::isInDevelopment) engine::Log::Info("Request rating test");
  // Development passes at once; otherwise all three must hold, so 5 races with a streak of 2 fail.
  onlyOnce =
      GMS::isInDevelopment || (GMS::totalTimePlayed > 10800 && GMS::todayRaces > 4 && GMS::winningStreak > 2);
}
}  // namespace game
