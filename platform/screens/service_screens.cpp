#include "platform/screens/service_screens.h"

#include <algorithm>
#include <cmath>

#include "engine/core/strings.h"
#include "engine/storage/files.h"
#include "engine/ui/style.h"
#include "platform/account.h"
#include "platform/game_services.h"

namespace platform {
using engine::Style;
BEHAVIOUR(AchievementsScreen, Close)
BEHAVIOUR(BoardsScreen, Show, Close)

void AchievementsScreen::Open() {
  auto& screen = Create<AchievementsScreen>("Achievements");
  auto progress = GameServices::Get().Achievements();
  const auto table = engine::Files::Rows("achievements.txt");
  int shown = 0, unlocked = 0;
  for (bool isUnlocked : {true, false})
    for (auto& line : table) {
      auto cells = engine::Split(line, ';');
      if (cells.size() != 4) continue;
      auto &name = cells[0], &goalKey = cells[1], &number = cells[2];
      bool isHidden = !cells[3].empty() && progress[name] == GameServices::kUntouched;
      if (isHidden || isUnlocked != (progress[name] == GameServices::kUnlocked)) continue;
      ++shown, unlocked += isUnlocked;
      auto row = engine::Templates::Create("UI/Desktop/Achievement", &screen.rows->content->object());
      std::string goal = Translate(goalKey);
      if (auto gap = goal.find("{0}"); gap != goal.npos) goal.replace(gap, 3, number);
      TextIn(*row, "achievementName").text = Translate("Achievement " + name);
      TextIn(*row, "achievementGoal").text = goal;
      row->Find("unlocked")->SetActive(isUnlocked);
      row->Find("locked")->SetActive(!isUnlocked);
    }
  screen.countText->text = std::to_string(unlocked) + " / " + std::to_string(shown);
}

static std::string ScoreText(const GameServices::Board& board, long long score) {
  if (board.unit == GameServices::Board::kMilliseconds)
    return (score < 10000 ? "0" : "") + engine::Decimals(float(score) / 1000, 3) + " s";  // 06.818 s
  bool isSpeed = board.unit == GameServices::Board::kKph;
  if (isSpeed) score = std::lround(float(score) * GameServices::speedConversion);
  std::string digits = std::to_string(score);
  for (int i = int(digits.size()) - 3; i > (score < 0); i -= 3) digits.insert(size_t(i), ",");
  return isSpeed ? digits + " " + GameServices::speedUnit : digits;
}

// The desktop's provider answers at once.
void BoardsScreen::Show(int number) {
  constexpr int kBest = 20;
  auto& services = GameServices::Get();
  auto boards = GameServices::Boards();
  for (size_t i = 0; i < tabs.size(); ++i) {
    bool isChosen = int(i) == number;
    tabs[i]->color = Style::ColorOf(isChosen ? "accent" : "clear");
    auto title = tabs[i]->object().GetInChildren<engine::Text>();
    title->SetKey(boards[i].titleKey);
    title->color = Style::ColorOf(isChosen ? "accent" : "muted");
  }
  auto& board = boards[size_t(number)];
  auto& list = rows->content->object();
  while (!list.Children().empty()) list.Children().back()->DestroyNow();
  int lastRank = 0;
  auto addRows = [&](const std::vector<GameServices::Score>& scores) {
    for (auto& score : scores) {
      if (score.rank <= lastRank) continue;
      auto row = engine::Templates::Create("UI/Desktop/Score", &list);
      row->Find("scoreGap")->SetActive(score.rank > lastRank + 1);
      lastRank = score.rank;
      TextIn(*row, "scoreRank").text = std::to_string(score.rank);
      TextIn(*row, "scoreValue").text = ScoreText(board, score.value);
      services.LoadProfiles({score.user}, [&](auto& one) { TextIn(*row, "scoreName").text = one[0]->name; });
      row->Find("scoreIsMine")->SetActive(score.user == Account::Name());
    }
  };
  services.LoadScores(board.name, 1, kBest, addRows);
  services.LoadScoresAroundPlayer(board.name, addRows);
  emptyText->SetActive(lastRank == 0);
  rows->content->anchoredPosition = {0, 0};
}
}  // namespace platform
