#pragma once
#include <functional>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/in_apps_tabs.h"
#include "game/store/store_card.h"
#include "game/wired.h"

namespace game {
struct Product;

// The store.
class InApp : public engine::Behaviour {
 public:
  inline static engine::Ref<InApp> inst;
  enum Page {
    kFirstPage = -2,
    kMegaSalePage,
    kWeekEndPage = 2,
    kBundlePage,
    kMoneyPage,
    kTokenPage,
    kMedalPage,
    kLootPage = 10
  };
  inline static int inAppPage = 0;  // The page to open on.
  inline static bool dailyOfferMoneyActive = false, dailyOfferTokenActive = false;

  static void Open(int page);
  static StoreCard::Offer MegaSale();
  void GoToPage();
  void CloseInApp();
  void ShowOffers();                      // Refreshes all cards.
  void LootTabButton();                   // Refreshes the loot cards.
  void SectionBeingChecked(int section);  // Marks a section of InApps_Tabs as seen.
  void RestartAdvertising();              // Call it after a loot reward.
  void ThankYou();
  void PurchaseFailed();

  void Created() override { inst = this; }
  void Enabled() override;
  void Refreshed() override;
  void Frame() override;

 private:
  using Cards = engine::WiredList<StoreCard>;
  Wired<InApps_Tabs> inAppTabs{this, "StoreMainPanel"};
  Wired<engine::Object> purchasePanel{this, "purchasePanel"};
  Wired<engine::Text> purchaseText{this, "purchaseText"}, playerCurrencyText{this, "playerCurrencyText"};
  Cards bundles{this, "BundlesSection"}, money{this, "MoneySection"}, tokens{this, "TokensSection"},
      medals{this, "MedalsSection"}, loot{this, "LootSection"};
  engine::WiredList<engine::Object> notes{this, "StoreNote"};  // Shown when there is no shop.
  Wired<StoreCard> banner{this, "StoreBanner"};
  Wired<engine::Object> lootNote{this, "LootNote"}, noShopNote{this, "NoShopNote"};
  Wired<engine::Button> closeButton{this, "CloseStore"};

  float updateTimer = 0;
  int loopTime = 0, loopNumber = 0, lootShowedInLoop = 0;   // The banner's rotation.
  using InAppTemplate = std::function<StoreCard::Offer()>;  // Called whenever the cards are refreshed.
  InAppTemplate inAppToAdvertise;
  const Product* advertisedBundle = nullptr;
  bool isAdvertisingLoot = false;
  int notice = 0;  // The id of the running notice sequence.

  void CreateNewAdvertising();
  void ShowBannerOrNote();
  bool CheckOffersSeen();
  engine::Sequence Notice(std::string key, float seconds, bool hidesStore);
  void ShowNotice(bool isShown);
};
}  // namespace game
