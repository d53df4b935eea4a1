#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"
#include "game/online/network.h"
#include "game/wired.h"

namespace game {

// Owns the session of online play. It connects a while after the lobby was entered, looks for a room that
// suits the player or opens one, and brings both players to the strip. It lives from the first visit to the
// lobby on.
class MyLobbyManager : public GlobalEventListener {
 public:
  // Why a session ends.
  enum Reason {
    kNone = -1,
    kNoSuitableRoom,
    kLeft,
    kChallengerLeftRoom,
    kChallengerLeftRace,
    kNotAvailable,
    kCreationFailed,
    kConnectionFailed,
    kOffline
  };
  static constexpr float refreshTime = 5;  // s until it connects, and then until it searches the rooms
  static constexpr int regionIndex = 3;    // of private rooms

  inline static engine::Ref<MyLobbyManager> inst;
  inline static Reason disconnectReason = kNone;
  inline static bool dontWantToAutoConnect = false;  // The player holds the countdown.
  inline static bool isTryingToConnect = false, wantToQuit = false, shutDownNet = false;
  inline static bool clearComputer = false;    // Both cars leave the registry at the end of the frame.
  inline static bool lastQuarterMile = false;  // Players who want different distances take turns.
  inline static std::string removedFrom;  // The search leaves out the room whose host removed this player.

  static bool HasNetwork();  // A relay can do without the internet.
  static void ResumeAutoConnect();
  static void Disconnect(Reason reason);
  static bool IsNextRaceAQuarterMile();
  static std::vector<platform::Relay::Room> SuitableRooms();

  void OnClickOpenServerList();
  void OnClickCreateMatchmakingGame() { Run(WaitBeforeStartingServer()); }
  void GoBackButton();
  void IsCheckingInfo();  // Holds the notice on the screen for a while.
  void ShutDownCallback();
  void EnableCanvas() { myCanvas->enabled = true; }
  void DisableCanvas() { myCanvas->enabled = false; }
  void GoTo(const std::string& scene);  // on this device only

  void Created() override;
  void PhysicsStep() override;
  void LateFrame() override;

  using GlobalEventListener::OnEvent;
  void NetStartBegin() override;
  void SceneRequested(const std::string& scene) override;
  void SceneLoadLocalDone(const std::string& scene) override;
  void OnEvent(const LoadLevel& event) override;

 private:
  Wired<engine::Canvas> myCanvas{this, "LobbyManagerCanvas"};
  Wired<engine::Rectangle> myRectTransform{this, "LobbyBottomPanel"};
  float wait = 0, waitForAutomaticReconnection = 0;  // s
  bool isCheckingInfo = false;
  int closingInfo = -1, loadingRace = -1;  // sequences
  std::shared_ptr<engine::SceneLoad> load;

  static bool MayConnect();
  void CountDownToConnect();
  void MySessionListUpdate();
  static void JoinAnEarlierRoom();
  engine::Sequence WaitBeforeStartingServer();
  engine::Sequence WaitBeforeClosingInfo();
  engine::Sequence WaitForLoading();
  static void StartRacing();
};

}  // namespace game
