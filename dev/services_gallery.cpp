/*
 * Calls offers, ads, notifications, rating, saved games and sharing straight from buttons. The
 * handlers don't depend on one another and pass the work on to the game's own classes, some after
 * preparing the state these start from. The wired offer is the one reference the gallery holds
 * itself; handlers that go through an inst pointer need that object to exist already.
 */
#include "engine/core/behaviour.h"
#include "engine/core/log.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/mv2_mobile_services.h"
#include "game/services/mv2_push_notifications.h"
#include "game/services/mv2_rate.h"
#include "game/services/mv2_sharing.h"
#include "game/state/gms.h"
#include "game/store/mv2_ads.h"
#include "game/store/mv2_in_app.h"
#include "game/store/mv_watch_ad_panel.h"
#include "game/store/refill_panel.h"
#include "game/store/watch_ad_panel.h"

namespace game {
// Has a button for each offer and service call that the game itself has no occasion for on a desktop.
class ServicesGallery : public engine::Behaviour {
 public:
  void OfferSafe() {
    InstantiatePanel::watchAdPanel.Join(*offer);
    // Off and on again, so that an offer already open is switched on afresh too.
    offer->SetActive(false);
    offer->SetActive(true);
  }
  void DrawReward() { offer->Get<WatchAdPanel>()->CollectReward(); }
  void LowOil() {
    // The oil level is set before the panel is made, and the panel is made before
    // RefillPanel::inst is used.
    GMS::oilLife = 50;
    InstantiatePanel::InstantiateRefillPanel();
    RefillPanel::inst->CarNotFull();
    RefillPanel::inst->Cost();
  }
  void ResetAds() { MV2Ads::RestartAllAdsAndInterstitialRequestCounts(); }
  void StartNetwork2() {
    MV2Ads::InitalizeAdNetwork(1);
    MV2Ads::LoadRewardedAds();
  }
  void OfferPoints() { InstantiatePanel::mvWatchAdPanel.Show(); }
  void Standings() { InstantiatePanel::standingsPanel.Show(); }
  void CollectPoints() { MVWatchAdPanel::CollectReward(); }
  void ShopTitle() { engine::Log::Info(MV2InApp::RenameTitle("Starter pack (Mirovane 2)")); }
  void Tracking() {
    MV2MobileServices::ShowRequestTrackingAuthorizationPopup();
    engine::Log::Info("Tracking status: " +
                      std::to_string(MV2MobileServices::GetTrackingAuthorizationStatus()));
  }
  void SaveServices() {
    // Both behaviours must sit on one object: the services are looked up on the object of the push
    // notifications.
    MV2PushNotifications::inst->object().Get<MV2MobileServices>()->Save("MobileServices");
  }
  void ClearPush() { MV2PushNotifications::inst->ClearAllPushServiceNotifications(); }
  void OpenReminder() {
    // The callback is called directly with a category, ahead of the panel, so its effects are in
    // place when the panel is made.
    platform::Notifications::Get().opened({"notification.category.day6"});
    InstantiatePanel::InstantiateNotificationPanel();
  }
  void OpenPush() { platform::Notifications::Get().pushOpened({}); }
  void SaveMegaSale() { GMS::SaveMegaSale(); }
  void LoadMegaSale() { GMS::LoadMegaSale(); }
  void Rated() {
    MV2Rate::RequestRatingIOS();
    MV2Rate::CallBack();
  }
  void FetchGames() { MV2SavedGame::inst->FetchAllSavedGamesButton(); }
  // The capture is a sequence, so Run() has to carry it on; it then belongs to this behaviour.
  void Capture() { Run(MV2Sharing::CaptureScreenshot()); }
  void SaveScreen() { Run(MV2Sharing::SaveScreenshot()); }
  void ShareNothing() { MV2Sharing::ShareGame(); }
  void ShareScreen() { MV2Sharing::ShareASavedImage(); }

 private:
  engine::Wired<engine::Object> offer{this, "WatchAdPanel"};
};
BEHAVIOUR(ServicesGallery, OfferSafe, DrawReward, LowOil, ResetAds, ShopTitle, Tracking, SaveServices,
          ClearPush, OpenReminder, SaveMegaSale, LoadMegaSale, Rated, FetchGames, Capture, SaveScreen,
          ShareScreen, ShareNothing, StartNetwork2, OfferPoints, CollectPoints, Standings, OpenPush)
}  // namespace game
