/*
 * Listens to the remote settings while enabled, drives their Update every frame and copies their
 * values into GMS. Created sets the version and the sale to defaults that hold until a fetch
 * completes. The completion handler also copes with a fetch that brought nothing from the server,
 * and it ends by raising the flag that scene changes wait for.
 */
#include "game/services/handle_remote_settings.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/store/mv2_in_app.h"
#include "platform/relay.h"
#include "platform/remote_settings.h"

namespace game {
using namespace engine;
using platform::RemoteSettings;

namespace {
void RemoteSettingsBeforeFetchFromServer() { Log::Info("Remote settings: asking the server"); }
void RemoteSettingsUpdated() { Log::Info("Remote settings: updated"); }
}  // namespace

void HandleRemoteSettings::Created() {
  GMS::versionNumberOnOurSite = GMS::version;
  GMS::megaSaleOn = false;
}

void HandleRemoteSettings::Enabled() {
  auto& settings = RemoteSettings::Get();
  settings.beforeFetch = RemoteSettingsBeforeFetchFromServer;
  settings.updated = RemoteSettingsUpdated;
  settings.completed = RemoteSettingsUpdateCompleted;
}

void HandleRemoteSettings::Disabled() {
  auto& settings = RemoteSettings::Get();
  settings.beforeFetch = settings.updated = nullptr;
  settings.completed = nullptr;
}

void HandleRemoteSettings::Frame() { RemoteSettings::Get().Update(); }

void HandleRemoteSettings::RemoteSettingsUpdateCompleted(bool wasUpdatedFromServer, bool, int) {
  auto& settings = RemoteSettings::Get();
  GMS::remoteSettingsHasBeenCompleted = wasUpdatedFromServer;
  // Without a setting, the relay's own availability decides.
  GMS::multiplayerAvailable = settings.GetBool("MultiplayerAvailable", platform::Relay::Get().IsAvailable());
  // In less time than this, a slow machine hasn't even loaded the strip.
  constexpr float kLeastTimeout = 10;  // s
  auto timeout = [&](const char* key, float now) {
    // The present value is the default, so a missing key keeps it, raised to the minimum if need
    // be. A setting of 4 gives 10, and 25 stays 25.
    return std::max(settings.GetFloat(key, now), kLeastTimeout);
  };
  GMS::multiplayerRoomCreateTimeout =
      timeout("MultiplayerCreateRoomTimeOut", GMS::multiplayerRoomCreateTimeout);
  GMS::multiplayerRoomJoinTimeout = timeout("MultiplayerRoomJoinTimeOut", GMS::multiplayerRoomJoinTimeout);
  GMS::fixedMultiplayerRegionIndex = settings.GetInt("FixedMultiplayerRegionIndex", 0);
  GMS::versionNumberOnOurSite = settings.GetString("version", GMS::version);
  GMS::megaSaleOn =
      settings.GetBool("megaSale", false) && GMS::totalTimePlayed > GMS::timePlayedToShowAnyOffers;

  // Without news from the server the offer flags below keep their state.
  if (wasUpdatedFromServer) {
    GMS::CheckForUpdate();
    if (!GMS::megaSaleOn) {
      // Clearing the marks at the end of a sale lets the next one be offered again.
      GMS::megaSaleAlreadyCheckedInApp = GMS::megaSaleOnlyOnce = GMS::openMegaSaleOffer = false;
    } else if (!GMS::megaSaleOnlyOnce && MV2InApp::IsInitialized()) {
      // If the store isn't ready, nothing is marked, and a later fetch can still open the offer.
      GMS::openMegaSaleOffer = true;
      GMS::megaSaleAlreadyCheckedInApp = false;
    }
  }
  // Raised last, when the values are in place, and after a failed fetch too, so that a scene
  // change needn't wait out its grace time.
  CheckForInternetScript::checkingRemoteSettingsDone = true;
}

BEHAVIOUR(HandleRemoteSettings)
}  // namespace game
