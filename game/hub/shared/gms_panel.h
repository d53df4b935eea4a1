#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The bar at the top of the menus. Code that changes a value shown here calls the matching Refresh.
class GMSPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<GMSPanel> inst;
  // The player has opened the update notice from the bar.
  inline static bool alreadyCheckedUpgradeNotification = false;
  inline static bool refreshDueToAdLoaded = false;  // A video ad became ready, so the store badge is stale.

  void RefreshCurrency();
  void RefreshMaintenance();
  void RefreshPotential();
  void RefreshGlobalRanking();
  void RefreshCarSelected();
  void RefreshCarTierTextTranslation();
  void RefreshPlayer();
  void RefreshName();
  void RefreshInAppNotification();
  void RefreshUpdateNotification();
  void RankedEffect(int rankedUp) {}  // The bar shows nothing for a change of rank.
  // These pulse a block when a prize arrives there.
  void RefreshCurrencyEffect();
  void RefreshRankingEffect();
  void RefreshMaintenanceEffect();
  void DeactivateInputField();

  void OpenRefill();
  void OpenInApp();
  void OpenStandings();
  void OpenUpdate();
  void OpenMechanicTune();
  void OpenVideoShare();  // There is no video to share: it only plays the menu sound.
  void PlaySound();
  void NameInputEnded();

  void Created() override;
  void Started() override;
  void Refreshed() override { Run(RefreshAll()); }
  void Frame() override;
  void Destroyed() override;

 private:
  using Object = engine::Object;
  using Text = engine::Text;

  Wired<Object> versionPanel{this, "versionPanel"}, backButton{this, "backButton"},
      carPanel{this, "SelectedCar"};
  Wired<Text> versionNumberText{this, "versionNumberText"};
  Wired<Text> playerLevel{this, "playerLevel"};
  Wired<engine::Image> experienceFillImage{this, "experienceFillImage"};
  Wired<engine::InputField> playerNameInputField{this, "NameInputField"};
  Wired<Text> playerProfileName{this, "playerProfileName"}, mvValueText{this, "mvValueText"},
      globalRankingText{this, "globalRankingText"};
  Wired<Object> mvPointBonusPanel{this, "mvPointBonusPanel"};
  Wired<Text> potentialValueText{this, "potentialValueText"};
  Wired<Text> carName{this, "selectedCarName"}, carTierText{this, "selectedCarTierText"};
  Wired<engine::Image> carTierImage{this, "carTierImage"}, carBckgImage{this, "carBckgImage"};
  Wired<Object> wirelessErrorIcon{this, "wirelessErrorIcon"};
  Wired<Object> upgradeNotificationPanel{this, "upgradeNotificationPanel"};
  Wired<Text> playerMoney{this, "playerMoney"}, playerToken{this, "playerToken"};
  Wired<Text> bronzeValueText{this, "bronzeValueText"}, silverValueText{this, "silverValueText"},
      goldValueText{this, "goldValueText"};
  Wired<Text> inAppNotificationValue{this, "inAppNotificationValue"};
  Wired<engine::Button> mechanicTuneButton{this, "MechanicTuneButton"};
  Wired<Object> currencyPanel{this, "CurrencyPanel"}, rankingPanel{this, "RankingPanel"},
      maintenancePanel{this, "MaintenancePanel"};
  Wired<engine::CanvasGroup> refill{this, "refreshMaintenanceToInstantiate"};  // It rises after a refill.

  bool IsWanted() const;
  void BackKey();
  void Rise();
  engine::Sequence RefreshAll();
};

// The bar as the top panel of the garage, the builder and the body shop.
struct PlayerHomePanel {
  static bool MakesWay();  // A dialog about paying is open.
};

// The strip that replaces the bar in the full view of the car.
class TopPanel : public engine::Behaviour {
 public:
  void CameraButton();  // Leaves the full view.
  void Created() override;
  void Frame() override;
};

// What the player owns; the boosts come into view when it is dragged. It never rests between the two, and
// glides back after some seconds and when a sum changes.
class ScrollRectCurrencyPanel : public engine::Behaviour {
 public:
  void TouchedScrollRect();
  void Refreshed() override { secondsAway = 0; }
  void Frame() override;

 private:
  float secondsAway = 0;  // until it glides back
};

}  // namespace game
