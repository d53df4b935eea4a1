#include "platform/game_services.h"

#include <algorithm>
#include <optional>

#include "engine/core/utf8.h"
#include "platform/account.h"
#include "platform/clock.h"
#include "platform/data_file.h"
#include "platform/screens/service_screens.h"

namespace platform {
using engine::utf8::WithoutCase;
namespace {
using Board = GameServices::Board;
using Score = GameServices::Score;

constexpr Board kBoards[] = {{"World ranking", "StandingsTitleText", Board::kPoints},
                             {"Fastest 1/4 mile", "BoardQuarterMile", Board::kMilliseconds, 20000},
                             {"Fastest 1/2 mile", "BoardHalfMile", Board::kMilliseconds, 40000},
                             {"Fastest 0 - 62 mph", "BoardAcceleration", Board::kMilliseconds, 10000},
                             {"Fastest racer", "BoardSpeed", Board::kKph, 0},
                             {"Winning streak", "BoardStreak", Board::kCount},
                             {"Richest", "BoardRichest", Board::kCount},
                             {"Most game played", "BoardRaces", Board::kCount},
                             {"Experienced racer", "BoardLevel", Board::kCount}};
constexpr int kAround = 5;  // players on either side of this one

// Each account has one file with its player's name and, for each board, a score and its date.
const std::string kScoresEnding = ".scores";
std::string ScoresFile(const std::string& user) { return Account::Folder() + "/" + user + kScoresEnding; }
std::string AchievementsFile() { return engine::Files::Data("achievements.json"); }

const Board* BoardNamed(const std::string& name) {
  auto found = std::ranges::find(kBoards, name, &Board::name);
  return found == std::end(kBoards) ? nullptr : found;
}

bool IsBetter(const Board& board, long long a, long long b) {
  return board.unit == Board::kMilliseconds ? a < b : a > b;
}

std::optional<Score> ScoreOf(const std::string& user, const Board& board) {
  auto score = ReadJson(ScoresFile(user)).value(board.name, nlohmann::json());
  if (!score.is_array() || score.size() != 2 || !score[0].is_number_integer() || !score[1].is_number())
    return {};
  return Score{0, user, score[0].get<long long>(), std::clamp(score[1].get<double>(), 0., 1e10)};
}

std::vector<Score> Ranking(const std::string& name) {
  std::vector<Score> all;
  auto* board = BoardNamed(name);
  if (!board) return all;
  for (auto& file : engine::Files::List(Account::Folder()))
    if (file.ends_with(kScoresEnding))
      if (auto score = ScoreOf(file.substr(0, file.size() - kScoresEnding.size()), *board))
        all.push_back(*score);
  std::ranges::stable_sort(all, [board](auto& a, auto& b) { return IsBetter(*board, a.value, b.value); });
  for (size_t i = 0; i < all.size(); ++i) all[i].rank = int(i) + 1;
  return all;
}

int OwnRank(const std::string& board) {
  auto ranking = Ranking(board);
  auto own = std::ranges::find(ranking, Account::Name(), &Score::user);
  return own == ranking.end() ? 0 : own->rank;
}

// In a shared folder the old file may be somebody's link to a private one, so nothing else in it is
// published.
void SetInOwnScores(const std::string& key, const nlohmann::json& value) {
  const auto file = ScoresFile(Account::Name());
  auto before = ReadJson(file), scores = nlohmann::json::object();
  for (auto& one : before.items())
    if (one.key() == "name" || BoardNamed(one.key())) scores[one.key()] = one.value();
  scores[key] = value;
  if (scores != before) WriteJson(file, scores);
}

void Advance(const std::string& achievement, GameServices::Progress progress) {
  auto all = ReadJson(AchievementsFile());
  if (all[achievement].is_number() && all[achievement] >= int(progress)) return;
  all[achievement] = int(progress);
  WriteJson(AchievementsFile(), all);
}
}  // namespace

std::span<const Board> GameServices::Boards() { return kBoards; }

void GameServices::Start() {
  state = kReady;
  if (signedIn) signedIn(ProfileName());
}

// The name goes out when it changes and with the scores, not at the start: a new device of the account
// doesn't know it yet.
void GameServices::SetPlayerName(const std::string& name) {
  bool isRenamed = !playerName.empty() && name != playerName;
  playerName = name;
  if (isRenamed && IsReady()) SetInOwnScores("name", name);
}

// ---------------------------------------------------------------- boards

// A board keeps the best score, so a new game on another device takes nothing away.
void GameServices::Report(const std::string& name, long long score) {
  auto* board = BoardNamed(name);
  if (!IsReady() || !board || score == board->unset) return;
  SetInOwnScores("name", playerName);
  auto before = ScoreOf(Account::Name(), *board);
  if (!before ||
      (board->unit == Board::kPoints ? score != before->value : IsBetter(*board, score, before->value)))
    SetInOwnScores(name, {score, UtcClock::Get().Now()});
}

void GameServices::LoadScores(const std::string& board, int firstRank, int count, Scores answered) {
  auto all = Ranking(board);
  std::erase_if(all, [=](auto& score) { return score.rank < firstRank || score.rank >= firstRank + count; });
  answered(all);
}

void GameServices::LoadScoresAroundPlayer(const std::string& board, Scores answered) {
  LoadScores(board, std::max(OwnRank(board) - kAround, 1), 2 * kAround + 1, std::move(answered));
}

void GameServices::LoadRank(const std::string& board, std::function<void(int rank)> answered) {
  answered(OwnRank(board));
}

// Somebody who has the same name as this player is told apart by his account.
void GameServices::LoadProfiles(const std::vector<std::string>& users, Profiles answered) {
  std::vector<std::shared_ptr<Profile>> profiles;
  for (auto& user : users) {
    std::string name = TextAt(ReadJson(ScoresFile(user)), "name");
    if (name.empty()) name = user;
    if (WithoutCase(name) == WithoutCase(playerName) && user != Account::Name()) name += " (" + user + ")";
    profiles.push_back(std::make_shared<Profile>(Profile{name, nullptr}));
  }
  answered(profiles);
}

void GameServices::ShowBoard(const std::string& board) {
  auto* known = BoardNamed(board);
  BoardsScreen::Open(known ? int(known - kBoards) : 0);
}

// ---------------------------------------------------------------- achievements

void GameServices::Unlock(const std::string& achievement) { Advance(achievement, kUnlocked); }
void GameServices::Reveal(const std::string& achievement) { Advance(achievement, kRevealed); }

std::map<std::string, GameServices::Progress> GameServices::Achievements() const {
  std::map<std::string, Progress> all;
  auto stored = ReadJson(AchievementsFile());
  for (auto& one : stored.items()) all[one.key()] = one.value() == int(kUnlocked) ? kUnlocked : kRevealed;
  return all;
}

void GameServices::ShowAchievements() { AchievementsScreen::Open(); }
}  // namespace platform
