#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"
#include "game/online/network.h"
#include "game/wired.h"

namespace game {

// Owns the session of online play. It connects a few seconds after the player has entered the lobby, joins a
// room that suits him or opens one, and brings both players to the strip. It is created at the first visit to
// the lobby and outlives every scene.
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
  static constexpr float refreshTime = 5;  // Seconds until it connects, and again until it searches.
  static constexpr int regionIndex = 3;    // The region of private rooms.

  inline static engine::Ref<MyLobbyManager> inst;
  inline static Reason disconnectReason = kNone;
  inline static bool dontWantToAutoConnect = false;  // The countdown is on hold.
  inline static bool isTryingToConnect = false, wantToQuit = false, shutDownNet = false;
  inline static bool clearComputer = false;    // Both cars leave the registry at the end of the frame.
  inline static bool lastQuarterMile = false;  // Players who want different distances take turns.
  inline static bool isInRoom = false;         // This session has created or joined a room.
  // Their hosts removed this player or never answered him.
  inline static std::set<std::string> avoidedRooms;

  static bool HasNetwork();  // A relay in the local network needs no internet.
  static void ResumeAutoConnect();
  static void Disconnect(Reason reason);
  static void HandleException(const std::string& message, const std::exception& ex);
  static bool IsNextRaceAQuarterMile();
  static std::vector<platform::Relay::Room> SuitableRooms();

  void OnClickOpenServerList();
  void OnClickCreateMatchmakingGame() { Run(WaitBeforeStartingServer()); }
  void GoBackButton();
  void IsCheckingInfo();  // Holds the notice on the screen for a while.
  void ShutDownCallback();
  void EnableCanvas() { myCanvas->enabled = true; }
  void DisableCanvas() { myCanvas->enabled = false; }
  void GoTo(const std::string& scene);  // Loads it on this device only.

  void Created() override;
  void PhysicsStep() override;
  void LateFrame() override;

  using GlobalEventListener::OnEvent;
  void NetStartBegin() override;
  void SceneRequested(const std::string& scene) override;
  void SceneLoadLocalDone(const std::string& scene) override;
  void EntityAttached(EntityEventListener<>& entity) override;
  void OnEvent(const LoadLevel& event) override;

 private:
  Wired<engine::Canvas> myCanvas{this, "LobbyManagerCanvas"};
  Wired<engine::Rectangle> myRectTransform{this, "LobbyBottomPanel"};
  Wired<engine::Object> roomList{this, "RoomListPanel"};
  float wait = 0, waitForAutomaticReconnection = 0;  // seconds
  float silence = 0;                                 // Seconds for which the peer has kept the room busy.
  bool isCheckingInfo = false;
  const engine::Wait waitForShutdown = engine::Until([] { return !Network::IsRunning(); });
  int closingInfo = -1, loadingRace = -1;  // The numbers of these sequences.
  std::shared_ptr<engine::SceneLoad> load;

  static bool MayConnect();
  void CountDownToConnect();
  void MySessionListUpdate();
  static void JoinAnEarlierRoom();
  void DropSilentPeer();
  engine::Sequence WaitBeforeStartingServer();
  engine::Sequence WaitBeforeClosingInfo();
  engine::Sequence WaitForLoading();
  static void StartRacing();
};

}  // namespace game
