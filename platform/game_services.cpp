#include "platform/game_services.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/storage/files.h"
#include "platform/clock.h"
#include "platform/saved_games.h"

namespace platform {
using engine::Files, nlohmann::json;
namespace {
// One file of scores for each player.
const std::string kScoresEnding = ".scores";
constexpr size_t kLargestScores = 64 << 10;
constexpr int kAround = 5;  // on either side of the player

std::string Player() {
  const char* user = std::getenv("USER");
  return user ? user : "--";
}

std::string ScoresFile(const std::string& user) { return SavedGames::Folder() + "/" + user + kScoresEnding; }

json ScoresOf(const std::string& user) {
  auto scores = json::parse(Files::Read(ScoresFile(user), kLargestScores).value_or(""), nullptr, false);
  return scores.is_object() ? scores : json::object();
}

std::vector<GameServices::Score> Board(const std::string& board) {
  std::vector<GameServices::Score> all;
  if (SavedGames::Folder().empty()) return all;
  for (auto& file : Files::List(SavedGames::Folder())) {
    if (!file.ends_with(kScoresEnding)) continue;
    std::string user = file.substr(0, file.size() - kScoresEnding.size());
    auto scores = ScoresOf(user);
    auto score = scores.find(board);
    if (score == scores.end() || !score->is_array() || score->size() != 2) continue;
    auto &value = (*score)[0], &date = (*score)[1];
    if (value.is_number_integer() && date.is_number())
      all.push_back({0, user, value.get<long long>(), date.get<double>()});
  }
  std::ranges::stable_sort(all, std::greater(), &GameServices::Score::value);
  for (size_t i = 0; i < all.size(); ++i) all[i].rank = int(i) + 1;
  return all;
}

int RankOf(const std::string& user, const std::vector<GameServices::Score>& board) {
  auto own = std::ranges::find(board, user, &GameServices::Score::user);
  return own == board.end() ? 0 : own->rank;
}
}  // namespace

void GameServices::Start() {
  state = SavedGames::Folder().empty() ? kUnavailable : kReady;
  if (IsReady() && signedIn) signedIn(Player());
}

void GameServices::Report(const std::string& board, long long score) {
  if (!IsReady()) return;
  auto scores = ScoresOf(Player());
  scores[board] = {score, UtcClock::Get().Now()};
  Files::Write(ScoresFile(Player()), scores.dump());
}

void GameServices::LoadScores(const std::string& board, int firstRank, int count, Scores answered) {
  auto all = Board(board);
  std::erase_if(all, [=](auto& score) { return score.rank < firstRank || score.rank >= firstRank + count; });
  answered(all);
}

void GameServices::LoadScoresAroundPlayer(const std::string& board, Scores answered) {
  int rank = RankOf(Player(), Board(board));
  LoadScores(board, std::max(rank - kAround, 1), 2 * kAround + 1, std::move(answered));
}

void GameServices::LoadRank(const std::string& board, std::function<void(int rank)> answered) {
  answered(RankOf(Player(), Board(board)));
}

void GameServices::LoadProfiles(const std::vector<std::string>& users, Profiles answered) {
  std::vector<std::shared_ptr<Profile>> profiles;
  for (auto& user : users) profiles.push_back(std::make_shared<Profile>(Profile{user, nullptr}));
  answered(profiles);
}
}  // namespace platform
