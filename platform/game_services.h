#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/service.h"

namespace engine {
class Texture;
}

namespace platform {
// Sign-in, achievements and leaderboards of the store that the game came from. On a desktop the player is
// signed in where a folder keeps his saved games; everyone who uses that folder is on its leaderboards.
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
    std::shared_ptr<engine::Texture> picture;  // may come later, or never
  };
  using Scores = std::function<void(const std::vector<Score>&)>;
  using Profiles = std::function<void(const std::vector<std::shared_ptr<Profile>>&)>;

  std::function<void(const std::string& player)> signedIn;
  std::function<void()> signInFailed;

  void Start() override;

  // Boards and achievements go by their names.
  virtual void Report(const std::string& board, long long score);
  virtual void LoadScores(const std::string& board, int firstRank, int count, Scores answered);
  virtual void LoadScoresAroundPlayer(const std::string& board, Scores answered);
  virtual void LoadRank(const std::string& board, std::function<void(int rank)> answered);  // 0: none yet
  virtual void LoadProfiles(const std::vector<std::string>& users, Profiles answered);
  virtual void Unlock(const std::string& achievement) {}
  virtual void Reveal(const std::string& achievement) {}

  // The service's own screens, where it has some.
  virtual bool HasScreens() const { return false; }
  virtual void ShowBoard(const std::string& board) {}  // "": all of them
  virtual void ShowAchievements() {}
};
}  // namespace platform
