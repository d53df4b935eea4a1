#include "game/store/in_app.h"

#include <utility>

#include "engine/core/clock.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/loot.h"
#include "game/store/mv2_in_app.h"
#include "game/store/product.h"
#include "platform/remote_settings.h"

namespace game {
using engine::Clock;
BEHAVIOUR(InApp, CloseInApp)

namespace {
constexpr Product::Kind kTimed[] = {Product::kStarterPack, Product::kLimitedOffer, Product::kWeekEndOffer};

bool IsOffered(Product::Kind kind) { return MV2InApp::HasShop() && Product::Today(kind).IsOffered(); }
}  // namespace

// ---------------------------------------------------------------- open and closed

void InApp::Open(int page) {
  inAppPage = page;
  InstantiatePanel::inAppPanel.Show();
  if (inst) inst->GoToPage();
}

void InApp::Enabled() {
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  inAppTabs->object().SetActive(true);
  purchasePanel->SetActive(false);
  platform::RemoteSettings::Get().Fetch();
  CheckOffersSeen();
  if (!MV2InApp::IsInitialized()) platform::Payments::Get().Start();
  ShowOffers();
  CreateNewAdvertising();
  if (!GMS::internetConnection && !GMS::aTutorialIsOn && MV2InApp::HasShop())
    InstantiatePanel::connectionPanel.Show();
}

void InApp::CloseInApp() {
  GameSounds::EntrySound();
  InstantiatePanel::DisableInAppPanel();
}

void InApp::GoToPage() {
  using Tabs = InApps_Tabs;
  switch (inAppPage) {
    case kFirstPage:
    case kMegaSalePage:
    case kWeekEndPage:
    case kBundlePage:
      return inAppTabs->Open(Tabs::kBundles);
    case kMoneyPage:
      return inAppTabs->Open(Tabs::kMoney);
    case kTokenPage:
      return inAppTabs->Open(Tabs::kTokens);
    case kMedalPage:
      return inAppTabs->Open(Tabs::kMedals);
    case kLootPage:
      return inAppTabs->Open(Tabs::kLoot);
  }
}

void InApp::Frame() {
  bool isInFront = GMS::openInApp && !GMS::openRedeemMedal && !GMS::openConnection;
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, isInFront, false,
                      GMS::normalPanelSpeed);
  updateTimer -= Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = 1;
  constexpr int kAdvertisingTime = 25;
  bool hasChanged = false;
  for (size_t i = 0; i < std::size(kTimed); ++i)
    hasChanged |= bundles[i]->object().activeSelf() != IsOffered(kTimed[i]);
  hasChanged ? ShowOffers() : LootTabButton();
  if (hasChanged || ++loopTime >= kAdvertisingTime) CreateNewAdvertising();
}

// Offers that were announced are no news any more.
void InApp::CheckOffersSeen() {
  const struct {
    bool isOn, isShown;
    bool& isSeen;
    void (*save)();
  } offers[] = {{GMS::isWeekEnd, GMS::weekEndSaleAlreadyShownForNow, GMS::weekEndOfferAlreadyCheckedInApp,
                 GMS::SaveWeekEndSale},
                {GMS::limitedOfferAvailable, GMS::limitedOfferAlreadyShown,
                 GMS::limitedOfferAlreadyCheckedInApp, GMS::SaveLimitedOffer},
                {GMS::starterPackAvailable, GMS::starterPackAlreadyShown, GMS::starterPackAlreadyCheckedInApp,
                 GMS::SaveStarterPack},
                {GMS::megaSaleOn, GMS::megaSaleOnlyOnce, GMS::megaSaleAlreadyCheckedInApp, [] {}}};
  for (auto& offer : offers)
    if (offer.isOn && offer.isShown && !std::exchange(offer.isSeen, true)) offer.save();
}

// ---------------------------------------------------------------- what there is

void InApp::ShowOffers() {
  for (auto& note : notes) note->SetActive(!MV2InApp::HasShop());
  size_t next = 0;
  for (auto kind : kTimed) {
    auto& card = *bundles[next++];
    card.Show(Product::Today(kind).Card());
    card.object().SetActive(IsOffered(kind));
  }
  for (auto& offer : Product::All(Product::kSpecialOffer)) bundles[next++]->Show(offer.Card());
  for (auto& [cards, kind] :
       {std::pair{&money, Product::kMoney}, {&tokens, Product::kTokens}, {&medals, Product::kMedals}})
    for (next = 0; next < cards->size(); ++next) (*cards)[next]->Show(Product::All(kind)[next].Card());
  inAppTabs->RefreshPosition();
  RefreshCurrency();
  LootTabButton();
}

void InApp::LootTabButton() {
  for (int i = 0; i < Loot::kItems; ++i) loot[size_t(i)]->Show(Loot::Offer(i));
  inAppTabs->RefreshNotifications();
  if (inAppToAdvertise) banner->Show(inAppToAdvertise());
}

void InApp::RefreshCurrency() {
  const int amounts[] = {GMS::money, GMS::token, 0, 0, 0, GMS::bronzeMedal, GMS::silverMedal, GMS::goldMedal};
  std::string& line = playerCurrencyText->text;
  line.clear();
  for (int reward : {2, 3, 4, 5, 6, 7, 1, 0})
    line += (line.empty() ? "" : "</color>    ") + StoreCard::Sign(reward) +
            (reward >= Reward::kMechanicTune && reward <= Reward::kShiftTime
                 ? "<sprite=unlimited>"
                 : GMS::CurrencyFormat(amounts[reward]));
}

// ---------------------------------------------------------------- the offer beside the strip

// Packs are cheaper still.
StoreCard::Offer InApp::MegaSale() {
  return {.title = Tr("MegaSaleTitleText"),
          .contents = Tr("MegaSaleDiscountText"),
          .price = Tr("SeeOffers"),
          .header = Tr("SaleText"),
          .headerColor = ColorsAndSprites::headersColors[0],
          .pictures = {{"money", ColorsAndSprites::rewardFontColor[0]},
                       {"tokens", ColorsAndSprites::rewardFontColor[1]},
                       {"gold", ColorsAndSprites::rewardFontColor[7]}},
          .action = [] { InApp::Open(InApp::kMoneyPage); }};
}

void InApp::CreateNewAdvertising() {
  auto advertise = [this](Product::Kind kind) {
    inAppToAdvertise = [kind] { return Product::Today(kind).Card(); };
  };
  if (MV2InApp::HasShop() && GMS::megaSaleOn) {
    inAppToAdvertise = MegaSale;
  } else if (IsOffered(Product::kLimitedOffer)) {
    advertise(Product::kLimitedOffer);
  } else if (IsOffered(Product::kWeekEndOffer)) {
    advertise(Product::kWeekEndOffer);
  } else if (IsOffered(Product::kStarterPack)) {
    advertise(Product::kStarterPack);
  } else {
    // The crate, and every third time what else is free, in turn.
    constexpr int kTurns[] = {Loot::kRedeem, Loot::kSafeBox, Loot::kDailyReward};
    int item = Loot::kRedeem;
    if (loopNumber == 2 && Loot::IsReady(kTurns[lootShowedInLoop])) {
      item = kTurns[lootShowedInLoop];
      lootShowedInLoop = (lootShowedInLoop + 1) % Loot::kItems;
    }
    inAppToAdvertise = [item] { return Loot::Offer(item); };
  }
  loopNumber = (loopNumber + 1) % 3;
  loopTime = 0;
  banner->Show(inAppToAdvertise());
}

// ---------------------------------------------------------------- what became of a purchase

void InApp::ThankYou() {
  ShowOffers();
  CreateNewAdvertising();
  Stop(notice);
  notice = Run(Notice("ThankYouPurchase", 3));
}

void InApp::PurchaseFailed() {
  Stop(notice);
  notice = Run(Notice("ErrorPurchase", 2));
}

engine::Sequence InApp::Notice(std::string key, float seconds) {
  inAppTabs->object().SetActive(false);
  purchaseText->SetKey(key);
  purchasePanel->SetActive(true);
  co_await engine::Seconds(seconds);
  purchasePanel->SetActive(false);
  inAppTabs->object().SetActive(true);
}
}  // namespace game
