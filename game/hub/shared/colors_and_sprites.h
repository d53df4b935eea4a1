#pragma once
#include "engine/ui/style.h"

namespace game {
// The colours that screens share. Their values are in content/style.xml.
struct ColorsAndSprites {
  using Color = engine::StyleColor;
  static constexpr Color accent{"accent"}, white{"white"}, muted{"muted"}, dim{"dim"}, surface{"surface"},
      amber{"amber"}, red{"red"};

  // By reward: money, tokens, mechanic, grip and shift boosts, bronze, silver and gold medals.
  static constexpr Color rewardFontColor[] = {{"money"}, {"tokens"}, {"mechanic"}, {"grip"},
                                              {"shift"}, {"bronze"}, {"silver"},   {"gold"}};
  static constexpr Color stageColors[] = {{"stage0"}, {"stage1"}, {"stage2"}, {"stage3"},
                                          {"stage4"}, {"stage5"}, {"stage6"}, {"stage7"}};
  static constexpr Color selectionColors[] = {muted, accent};  // chosen: 1
  // Unchanged, unchanged but emphasised, raised, lowered.
  static constexpr Color specColors[] = {white, {"emphasis"}, accent, red};
  static constexpr Color differenceColors[] = {{"pure-red"}, {"pure-green"}};  // better: 1
  static constexpr Color requirementColors[] = {red, accent};                  // met: 1
  static constexpr Color raceRequirementColors[] = {accent, red};              // met: 0
  // Worse, better, lost, won.
  static constexpr Color resultsColors[] = {{"worse"}, white, red, accent};
  // Bad, good, perfect, winner.
  static constexpr Color commentColors[] = {red, white, accent, accent};
  // Calculating, very easy .. very hard.
  static constexpr Color difficultyColors[] = {dim, {"very-easy"}, {"easy"}, {"medium"}, {"hard"}, red};
  static constexpr Color timerColors[] = {white, red};     // false start: 1
  static constexpr Color pauseColors[] = {muted, accent};  // paused: 1
  // Offers, not used, discounts and free things, loot.
  static constexpr Color headersColors[] = {{"gold"}, {"silver"}, accent, {"tokens"}};
  static constexpr Color canTuneStageColors[] = {muted, accent};
  // Icon at rest, icon chosen, tab chosen, tab at rest.
  static constexpr Color mainImageColor[] = {muted, white, accent, muted};
  static constexpr Color mvPointColor = {"points"}, xpColor = {"xp"};
  static constexpr Color currentChallengerColor = accent, closedZoneColor = {"closed-zone"};

  static constexpr const char* carStageGridSprites[] = {"segments5", "segments6", "segments7"};
  static constexpr const char* bossSprites[] = {"boss1", "boss2", "boss3", "boss4",
                                                "boss5", "boss6", "boss7"};
  static constexpr const char* gameModeIconSprites[] = {"timer", "distance", "gauge"};
  // Offline, not signed in, conflict, error, saving, saved.
  static constexpr const char* saveSprites[] = {"offline", "person", "warning", "close", "cloud", "check"};
};
}  // namespace game
