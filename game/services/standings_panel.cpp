/*
 * Fills a scrolling list with the best players and those ranked around the player. Frame starts
 * the loading once the services are ready; then three requests follow one another, each sent from
 * the answer to the one before: best scores, scores around the player, and profiles. rows and
 * playerList grow together, so an index means the same player in both. startPopulating and
 * donePopulating mark the progress, and they decide when a new load may start and when the panel
 * may be closed.
 */
#include "game/services/standings_panel.h"

#include <algorithm>
#include <ctime>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/utf8.h"
#include "engine/scene/templates.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/my_ui_check_visibility.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
using engine::Clock, engine::Log, engine::Object, engine::Ref, engine::Text;
BEHAVIOUR(StandingsPanel, CloseStandings, OpenWorldRankingLeaderBoards)

namespace {
constexpr const char* kBoard = "World ranking";
constexpr int kBest = 3;
constexpr double kPatience = 8;       // seconds; then the player may leave without an answer
constexpr float kScrollSpeed = 0.5f;  // The fraction of the list scrolled per second.

// Gives the day in local time, or an empty text if the time can't be converted. The ten characters
// and the end mark fit the buffer.
std::string Date(double seconds) {
  auto time = std::time_t(seconds);
  char text[16] = "";
  if (tm* date = std::localtime(&time)) std::strftime(text, sizeof text, "%d/%m/%Y", date);
  return text;
}

// Compares display names without regard to case, so "Ana" and "ANA" count as the same player.
bool IsMe(const std::string& name) {
  return engine::utf8::WithoutCase(name) == engine::utf8::WithoutCase(GMS::playerProfileName);
}

// A function of its own: g++ 12 destroys a lambda's captures twice when it stands behind co_await.
engine::Wait Pictured(std::shared_ptr<platform::GameServices::Profile> profile) {
  return engine::Until([profile] { return profile->picture != nullptr; });
}
}  // namespace

void StandingsPanel::Enabled() {
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  // Only a finished list is thrown away. A load still under way keeps its rows and flags, because
  // its answers will go on filling them.
  if (donePopulating) {  // What it showed last time may be out of date.
    for (auto& row : rows) row->Destroy();
    rows.clear();
    playerList.clear();
    startPopulating = donePopulating = false;
  }
  auto& services = Services::Get();
  // The services may become ready later, so the offline text is provisional: Frame keeps checking,
  // and Populate puts the loading text and the button back.
  if (!services.IsReady()) services.Start();
  showMoreButton->SetActive(services.IsReady());
  if (!services.IsReady()) loadingPlayersText->SetKey("Offline");
}

void StandingsPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition,
                      GMS::openStandings && !GMS::openRefill && !GMS::openInApp, false,
                      GMS::normalPanelSpeed);
  if (!startPopulating && Services::Get().IsReady()) Populate();
  // The text gives way once five rows fill the space, even if names are still on their way.
  // Offline there are no rows, so it stays.
  loadingPlayersText->enabled = !donePopulating && rows.size() < 5;
  ScrollToPlayer();
}

// ---------------------------------------------------------------- rows

// Answers may come when the panel is gone.
void StandingsPanel::Populate() {
  // Set before the request so that Frame doesn't send another one while the answer is pending.
  startPopulating = true;
  patienceEnds = Clock::unscaledTime + kPatience;
  loadingPlayersText->SetKey("LoadingPlayersText");
  showMoreButton->SetActive(true);
  Services::Get().LoadScores(kBoard, 1, kBest, [self = Ref<StandingsPanel>(this)](auto& scores) {
    if (self) self->OnScoresLoaded(scores);
  });
}

void StandingsPanel::OnScoresLoaded(const std::vector<Services::Score>& best) {
  AddRows(best);
  // An empty answer has ended the load in AddRows, so the remaining requests are skipped.
  if (donePopulating) return;
  Services::Get().LoadScoresAroundPlayer(kBoard, [self = Ref<StandingsPanel>(this)](auto& scores) {
    if (self) self->OnScoresLoadedAroundPlayer(scores);
  });
}

void StandingsPanel::OnScoresLoadedAroundPlayer(const std::vector<Services::Score>& around) {
  AddRows(around);
  if (donePopulating) return;
  Services::Get().LoadProfiles(playerList, [self = Ref<StandingsPanel>(this)](auto& profiles) {
    if (self) self->OnLoadUsers(profiles);
  });
}

void StandingsPanel::AddRows(const std::vector<Services::Score>& scores) {
  if (scores.empty()) {
    Log::Info("No score loaded.");
    donePopulating = true;
  }
  for (auto& score : scores) {
    // The two answers can overlap. If the first brought ranks 1 to 3 and the second brings 2 to 6,
    // only 4, 5 and 6 get new rows. Skipping before both push_backs keeps the lists aligned.
    if (std::ranges::count(playerList, score.user)) continue;
    playerList.push_back(score.user);
    auto row = engine::Templates::Create("UI/StandingsRow", &myScrollRect->content->object());
    rows.push_back(row);
    auto write = [&](const char* name, const std::string& text) {
      engine::FindNear(*row, name)->Get<Text>()->text = text;
    };
    write("standingRank", std::to_string(score.rank));
    write("standingTitle", "<sprite=rank>" + GMS::RankName(float(score.value)));
    // The level is the whole thousands of the score: 12750 points show level 12.
    write("standingLevel", std::to_string(int(float(score.value) / 1000)));
    write("standingPoints", "<sprite=points>" + std::to_string(score.value));
    write("standingDate", Date(score.date));
  }
}

void StandingsPanel::OnLoadUsers(const std::vector<std::shared_ptr<Services::Profile>>& profiles) {
  donePopulating = true;
  if (profiles.empty()) Log::Info("No user image loaded.");
  // Profiles were requested with playerList, so profile i belongs to row i. The smaller size
  // bounds the loop, and a missing profile leaves its row as it was.
  for (size_t i = 0; i < std::min(profiles.size(), rows.size()); ++i) {
    if (!profiles[i]) continue;
    auto& row = *rows[i];
    engine::FindNear(row, "standingName")->Get<Text>()->text = profiles[i]->name;
    auto image = engine::FindNear(row, "standingImage")->Get<engine::Image>();
    Run(WaitForImage(profiles[i], image));
    if (!IsMe(profiles[i]->name)) continue;
    engine::FindNear(row, "standingIsMe")->SetActive(true);
    focusOnMe = image->object().rectangle;
    // The new rows must be laid out before the jump to the bottom, from where ScrollToPlayer
    // starts its climb.
    myScrollRect->content->object().Get<engine::LayoutGroup>()->Rebuild();
    myScrollRect->SetNormalizedPosition({0, 0});
  }
}

engine::Sequence StandingsPanel::WaitForImage(std::shared_ptr<Services::Profile> profile,
                                              Ref<engine::Image> image) {
  co_await Pictured(profile);
  image->texture = profile->picture;
  image->color = {};
}

// Scrolls up from the bottom until the player's row is visible.
void StandingsPanel::ScrollToPlayer() {
  if (!focusOnMe) return;
  // The place runs from 0 at the bottom to 1 at the top, so at half the list per second the climb
  // takes 2 seconds at most. Reaching the top also ends it, even if the row never counts as fully
  // visible.
  float place = myScrollRect->normalizedPosition().y;
  if (place >= 1 ||
      MyUICheckVisibility::IsFullyVisibleFromRectTransform(myScrollRect->object().rectangle, focusOnMe))
    focusOnMe = nullptr;
  else
    myScrollRect->SetNormalizedPosition({0, std::min(place + Clock::deltaTime * kScrollSpeed, 1.f)});
}

// ---------------------------------------------------------------- buttons

bool StandingsPanel::IsFilling() const {
  // Unscaled time keeps the limit running while the game's clock is slowed or stopped. A load
  // begun at 100 seconds blocks closing until 108 unless it finishes sooner.
  return startPopulating && !donePopulating && Clock::unscaledTime < patienceEnds;
}

void StandingsPanel::CloseStandings() {
  if (IsFilling()) return;
  GameSounds::EntrySound();
  InstantiatePanel::DisableStandingsPanel();
  MyLobbyManager::ResumeAutoConnect();
}

void StandingsPanel::OpenWorldRankingLeaderBoards() {
  // While the services aren't ready, a press only tries to start them; the board needs another
  // press.
  if (!Services::Get().IsReady()) return Services::Get().Start();
  GameSounds::EntrySound();
  Services::Get().ShowBoard(kBoard);
}
}  // namespace game
