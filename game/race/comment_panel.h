#pragma once

namespace game {

// Comments over the race cluster.
struct CommentPanel {
  static void ReactionComment(int launchQuality, float time, int launchRpm) {}  // -1: false start
  static void ShiftComment(int shiftQuality) {}  // -1 very poor, 0 poor, 1 good, 2 perfect, 3 penalty
  static void WhoWonComment(int winner) {}       // 0 the player, 1 the opponent, 2 disqualified
  static void PersonalBest(int best) {}          // 0 of all cars, 1 of this car
};

}  // namespace game
