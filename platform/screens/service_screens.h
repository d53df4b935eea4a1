#pragma once
#include "platform/screens/screen.h"

namespace platform {
// The achievements of content/achievements.txt, the unlocked ones first.
class AchievementsScreen : public Screen {
 public:
  static void Open();

 private:
  engine::Wired<engine::ScrollView> rows{this, "achievementRows"};
  engine::Wired<engine::Text> countText{this, "achievementCount"};
};

// The leaderboards, one at a time: the best players, and those around this one.
class BoardsScreen : public Screen {
 public:
  static void Open(int board) { Create<BoardsScreen>("Boards").Show(board); }
  void Show(int board);

 private:
  engine::WiredList<engine::Image> tabs{this, "BoardTab"};
  engine::Wired<engine::ScrollView> rows{this, "boardRows"};
  engine::Wired<engine::Object> emptyText{this, "boardEmpty"};
};
}  // namespace platform
