#pragma once
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/service.h"

namespace engine {
class Texture;
}

namespace platform {
// Sign-in, achievements and leaderboards. The desktop signs the player in under his name in the game and
// keeps his achievements in the data folder. Its boards list everyone who has an account in the same folder.
class GameServices : public StartedService<GameServices> {
 public:
  struct Score {
    int rank = 0;  // from 1
    std::string user;
    long long value = 0;
    double date = 0;  // seconds since 1970
  };
  struct Profile {
    std::string name;
    std::shared_ptr<engine::Texture> picture;  // The avatar may arrive later, or never.
  };
  using Scores = std::function<void(const std::vector<Score>&)>;
  using Profiles = std::function<void(const std::vector<std::shared_ptr<Profile>>&)>;

  std::function<void(const std::string& player)> signedIn;
  std::function<void()> signInFailed;

  // How a board is sorted and shown.
  struct Board {
    const char *name, *titleKey;
    enum Unit { kCount, kMilliseconds, kKph, kPoints } unit;  // A shorter time is better; points can be lost.
    long long unset = -1;                                     // The score before the first race.
  };
  static std::span<const Board> Boards();
  enum Progress { kUntouched, kRevealed, kUnlocked };

  void Start() override;
  virtual void SetPlayerName(const std::string& name);  // Call it whenever the name changes.
  virtual std::string ProfileName() const { return playerName; }

  // Speeds are kept in km/h. The boards show them in the player's unit.
  inline static float speedConversion = 1;
  inline static std::string speedUnit = "km/h";

  // Boards and achievements go by their names.
  virtual void Report(const std::string& board, long long score);
  virtual void LoadScores(const std::string& board, int firstRank, int count, Scores answered);
  virtual void LoadScoresAroundPlayer(const std::string& board, Scores answered);
  virtual void LoadRank(const std::string& board, std::function<void(int rank)> answered);  // 0 if unranked.
  virtual void LoadProfiles(const std::vector<std::string>& users, Profiles answered);
  virtual void Unlock(const std::string& achievement);
  virtual void Reveal(const std::string& achievement);
  std::map<std::string, Progress> Achievements() const;

  // The service's own screens.
  virtual void ShowBoard(const std::string& board);  // An empty name shows all boards.
  virtual void ShowAchievements();

 private:
  std::string playerName;
};
}  // namespace platform
