#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "platform/game_services.h"

namespace game {
// The world ranking: the best three players and those around this one.
class StandingsPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<StandingsPanel> inst;

  bool IsFilling() const;  // It can't be closed meanwhile.
  void CloseStandings();
  void OpenWorldRankingLeaderBoards();  // Opens the game services' own view of the board.

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  using Services = platform::GameServices;
  engine::Wired<engine::ScrollView> myScrollRect{this, "standingsRows"};
  engine::Wired<engine::Text> loadingPlayersText{this, "loadingPlayersText"};
  engine::Wired<engine::Object> showMoreButton{this, "showMoreButton"};

  std::vector<std::string> playerList;  // user of each row
  std::vector<engine::Ref<engine::Object>> rows;
  engine::Ref<engine::Rectangle> focusOnMe;  // The list scrolls until this is visible.
  bool startPopulating = false, donePopulating = false;
  double patienceEnds = 0;

  void Populate();
  void AddRows(const std::vector<Services::Score>& scores);
  void OnScoresLoaded(const std::vector<Services::Score>& best);
  void OnScoresLoadedAroundPlayer(const std::vector<Services::Score>& around);
  void OnLoadUsers(const std::vector<std::shared_ptr<Services::Profile>>& profiles);
  void ScrollToPlayer();
  engine::Sequence WaitForImage(std::shared_ptr<Services::Profile> profile, engine::Ref<engine::Image> image);
};
}  // namespace game
