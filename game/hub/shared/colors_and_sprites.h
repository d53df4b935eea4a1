#pragma once
#include "engine/core/math.h"

namespace game {
// The colours that screens share.
struct ColorsAndSprites {
  using Color = engine::Color;
  // By reward: money, tokens, mechanic, grip and shift boosts, bronze, silver and gold medals.
  inline static constexpr Color rewardFontColor[] = {
      Color::Hex(0xB5E6A4), Color::Hex(0xCDB4FF), Color::Hex(0xFFB489), Color::Hex(0xE3E58C),
      Color::Hex(0xA9C4FF), Color::Hex(0xE3A070), Color::Hex(0xD3DAE2), Color::Hex(0xFFCB4D)};
  inline static constexpr Color stageColors[] = {
      Color::Hex(0x8A9099), Color::Hex(0xEBD9A0), Color::Hex(0xF3B64A), Color::Hex(0xE9804C),
      Color::Hex(0xDD5A8E), Color::Hex(0x9E62E6), Color::Hex(0x4F7CF5), Color::Hex(0x3FD0FF)};
  inline static constexpr Color selectionColors[] = {Color::Hex(0x9AA3B2),
                                                     Color::Hex(0x00CAFF)};  // chosen: 1
  // Unchanged, unchanged but emphasised, raised, lowered.
  inline static constexpr Color specColors[] = {Color::Hex(0xF4F5F7), Color::Hex(0xFFD98A),
                                                Color::Hex(0x00CAFF), Color::Hex(0xFF5247)};
  inline static constexpr Color requirementColors[] = {Color::Hex(0xFF5247), Color::Hex(0x00CAFF)};  // met: 1
  inline static constexpr Color raceRequirementColors[] = {Color::Hex(0x00CAFF),
                                                           Color::Hex(0xFF5247)};  // met: 0
  // Worse, better, lost, won.
  inline static constexpr Color resultsColors[] = {Color::Hex(0x8A9099), Color::Hex(0xF4F5F7),
                                                   Color::Hex(0xFF5247), Color::Hex(0x00CAFF)};
  // Bad, good, perfect, winner.
  inline static constexpr Color commentColors[] = {Color::Hex(0xFF5247), Color::Hex(0xF4F5F7),
                                                   Color::Hex(0x00CAFF), Color::Hex(0x00CAFF)};
  // Calculating, very easy .. very hard.
  inline static constexpr Color difficultyColors[] = {Color::Hex(0x7C828C), Color::Hex(0x8FD694),
                                                      Color::Hex(0xC9DB6A), Color::Hex(0xFFC53D),
                                                      Color::Hex(0xFF8F3D), Color::Hex(0xFF5247)};
  inline static constexpr Color timerColors[] = {Color::Hex(0xF4F5F7),
                                                 Color::Hex(0xFF5247)};  // false start: 1
  inline static constexpr Color pauseColors[] = {Color::Hex(0x9AA3B2), Color::Hex(0x00CAFF)};  // paused: 1
  // Offers, not used, discounts and free things, loot.
  inline static constexpr Color headersColors[] = {Color::Hex(0xFFCB4D), Color::Hex(0xD3DAE2),
                                                   Color::Hex(0x00CAFF), Color::Hex(0xCDB4FF)};
  inline static constexpr Color canTuneStageColors[] = {Color::Hex(0x9AA3B2), Color::Hex(0x00CAFF)};
  // Icon at rest, icon chosen, tab chosen, tab at rest.
  inline static constexpr Color mainImageColor[] = {Color::Hex(0x9AA3B2), Color::Hex(0xF4F5F7),
                                                    Color::Hex(0x00CAFF), Color::Hex(0x9AA3B2)};
  inline static constexpr Color mvPointColor = Color::Hex(0xFF9FB2), xpColor = Color::Hex(0x8FE3FF);
  inline static constexpr Color currentChallengerColor = Color::Hex(0x00CAFF);

  inline static constexpr const char* carStageGridSprites[] = {"segments5", "segments6", "segments7"};
  inline static constexpr const char* gameModeIconSprites[] = {"timer", "distance", "gauge"};
  // Offline, not signed in, conflict, error, saving, saved.
  inline static constexpr const char* saveSprites[] = {"offline", "person", "warning",
                                                       "close",   "cloud",  "check"};
};
}  // namespace game
