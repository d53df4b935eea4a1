#include "game/online/race/race_verdict.h"

namespace game {

RaceVerdict Judge(RaceEnd end, const KnownRun& own, const KnownRun& other) {
  // The quicker run wins and so does the first at the line, so both players can.
  if (own.hasFinished && other.hasFinished)
    return {own.time <= other.time, !own.falseStart && own.sinceGreen <= other.sinceGreen, true};

  // Whoever goes keeps what is certain: he was first at the line, but the other may still be quicker.
  if (end == RaceEnd::kPlayerLeft || end == RaceEnd::kLineLost)
    return {false, own.hasFinished && !own.falseStart, own.hasFinished};

  bool isWalkover = own.hasFinished || (end == RaceEnd::kChallengerLeft && !other.hasFinished);
  return {isWalkover, isWalkover, true};
}

}  // namespace game
