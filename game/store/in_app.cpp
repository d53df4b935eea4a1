/*
 * Runs the store panel: it picks the page to open, fills and hides the cards, rotates the banner
 * and shows the notice after a purchase. Enabled brings all of this up to date when the panel
 * appears; from then on Frame looks once a second for timed offers that came or went. Cards are
 * filled from Product and Loot. The banner keeps a function, not a finished card, so each refresh
 * builds it from current values.
 */
#include "game/store/in_app.h"

#include <utility>

#include "engine/core/clock.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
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
// The order ties each kind to a card: bundles[0] is the starter pack, bundles[1] the limited offer
// and bundles[2] the weekend offer, both in ShowOffers and in Frame.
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
  ShowNotice(false);
  // Frees the loot ads again in case the last one never reported its end.
  Loot::AdFailedOrSkipped();
  platform::RemoteSettings::Get().Fetch();
  bool isAnOfferNew = CheckOffersSeen();
  if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
  if (!MV2InApp::IsInitialized()) platform::Payments::Get().Start();
  ShowOffers();
  // A banner from an earlier visit stays, unless an announced offer is seen for the first time or
  // no banner was chosen yet.
  if (isAnOfferNew || !inAppToAdvertise) CreateNewAdvertising();
  if (!GMS::internetConnection && !GMS::aTutorialIsOn && MV2InApp::HasShop())
    InstantiatePanel::connectionPanel.Show();
}

void InApp::CloseInApp() {
  GameSounds::EntrySound();
  InstantiatePanel::DisableInAppPanel();
}

void InApp::GoToPage() {
  using Tabs = InApps_Tabs;
  // Without a shop the bundle pages lead to the loot instead. A page with no case here, such as
  // the initial 0, leaves the strip where it is.
  switch (inAppPage) {
    case kFirstPage:
    case kMegaSalePage:
    case kWeekEndPage:
    case 1:
    case kBundlePage:
      return inAppTabs->Open(MV2InApp::HasShop() ? Tabs::kBundles : Tabs::kLoot);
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
  ShowBannerOrNote();
  updateTimer -= Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = 1;
  constexpr int kAdvertisingTime = 25;
  bool hasChanged = false;
  // A card whose active state differs from its offer's means that the offer began or ended since
  // the last refresh.
  for (size_t i = 0; i < std::size(kTimed); ++i)
    hasChanged |= bundles[i]->object().activeSelf() != IsOffered(kTimed[i]);
  hasChanged ? ShowOffers() : LootTabButton();
  // The banner's offer may also have ended while the store was closed.
  if (advertisedBundle && !advertisedBundle->IsOffered()) return RestartAdvertising();
  if (hasChanged || ++loopTime >= kAdvertisingTime) CreateNewAdvertising();
}

// What the player has looked at no longer counts for the badges.
void InApp::SectionBeingChecked(int section) {
  using Tabs = InApps_Tabs;
  if (section == Tabs::kLoot) Loot::Seen();
  bool* isSeen = section == Tabs::kMoney    ? &GMS::dailyOfferAlreadyCheckedInApp
                 : section == Tabs::kTokens ? &GMS::dailyOfferTokenAlreadyCheckedInApp
                 : section == Tabs::kMedals ? &GMS::dailyOfferMedalAlreadyCheckedInApp
                                            : nullptr;
  // The order matters: without a daily offer the flag isn't touched, and exchange returns the old
  // value, so the save runs only for the first look.
  if (isSeen && GMS::dailyOfferAvailable && !std::exchange(*isSeen, true)) GMS::SaveDailySale();
  inAppTabs->RefreshNotifications();
  if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
}

// Marks the offers that were announced as seen. Returns whether one of them hadn't been yet.
bool InApp::CheckOffersSeen() {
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
  bool isOneNew = false;
  for (auto& offer : offers) {
    // An offer that is on but not yet announced keeps its flag, so it can still count as new
    // later.
    if (!offer.isOn || !offer.isShown || std::exchange(offer.isSeen, true)) continue;
    offer.save();
    isOneNew = true;
  }
  return isOneNew;
}

// ---------------------------------------------------------------- cards

void InApp::ShowOffers() {
  bool hasShop = MV2InApp::HasShop();
  for (auto& note : notes) note->SetActive(!hasShop);
  auto show = [](StoreCard& card, const Product& product, bool isOffered) {
    card.Show(product.Card());
    card.object().SetActive(isOffered);
  };
  // The special offers carry on where the timed ones end, from bundles[3]. BundlesSection
  // therefore needs at least three cards plus one for each special offer.
  size_t next = 0;
  for (auto kind : kTimed) show(*bundles[next++], Product::Today(kind), IsOffered(kind));
  for (auto& offer : Product::All(Product::kSpecialOffer)) show(*bundles[next++], offer, hasShop);
  // Here the number of cards in the scene sets the limit, so Product::All must give at least as
  // many products of that kind.
  for (auto& [cards, kind] :
       {std::pair{&money, Product::kMoney}, {&tokens, Product::kTokens}, {&medals, Product::kMedals}})
    for (next = 0; next < cards->size(); ++next) show(*(*cards)[next], Product::All(kind)[next], hasShop);
  // Must follow the SetActive calls, because a section is hidden when none of its cards is active.
  inAppTabs->RefreshPosition();
  LootTabButton();
}

void InApp::LootTabButton() {
  for (int i = 0; i < Loot::kItems; ++i) loot[size_t(i)]->Show(Loot::Offer(i));
  inAppTabs->RefreshNotifications();
  if (inAppToAdvertise) banner->Show(inAppToAdvertise());
}

void InApp::Refreshed() {
  // Indexed by reward category. The zeros at 2 to 4 only fill the boosts' places, as those print a
  // sprite instead of a number.
  const int amounts[] = {GMS::money, GMS::token, 0, 0, 0, GMS::bronzeMedal, GMS::silverMedal, GMS::goldMedal};
  std::string& line = playerCurrencyText->text;
  line.clear();
  for (int reward : {2, 3, 4, 5, 6, 7, 1, 0})
    line += (line.empty() ? "" : "</color>     ") + StoreCard::Sign(reward) +
            (reward >= Reward::kMechanicTune && reward <= Reward::kShiftTime ? "<sprite=unlimited>"
             : reward >= Reward::kBronze                                     ? std::to_string(amounts[reward])
                                         : GMS::CurrencyFormat(amounts[reward]));
}

// ---------------------------------------------------------------- the offer beside the strip

// During a mega sale the banner leads to the currency packs.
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

// Takes the first that applies: mega sale, limited offer, weekend offer, starter pack, then loot.
// advertisedBundle stays null for the mega sale and the loot, so Frame checks only timed offers
// for their end.
void InApp::CreateNewAdvertising() {
  auto advertise = [this](Product::Kind kind) {
    advertisedBundle = &Product::Today(kind);
    inAppToAdvertise = [kind] { return Product::Today(kind).Card(); };
  };
  advertisedBundle = nullptr;
  isAdvertisingLoot = false;
  if (MV2InApp::HasShop() && GMS::megaSaleOn) {
    inAppToAdvertise = MegaSale;
  } else if (IsOffered(Product::kLimitedOffer)) {
    advertise(Product::kLimitedOffer);
  } else if (IsOffered(Product::kWeekEndOffer)) {
    advertise(Product::kWeekEndOffer);
  } else if (IsOffered(Product::kStarterPack)) {
    advertise(Product::kStarterPack);
  } else {
    // The banner shows the crate, and every third time one of the free rewards in turn.
    constexpr int kTurns[] = {Loot::kRedeem, Loot::kSafeBox, Loot::kDailyReward};
    // loopNumber runs 0, 1, 2 and around, so the crate fills two turns. On the third, kTurns gives
    // its next reward; if that isn't ready, the crate stays and the reward keeps its turn.
    int item = Loot::kRedeem;
    if (loopNumber == 2 && Loot::IsReady(kTurns[lootShowedInLoop])) {
      item = kTurns[lootShowedInLoop];
      lootShowedInLoop = (lootShowedInLoop + 1) % Loot::kItems;
    }
    isAdvertisingLoot = true;
    inAppToAdvertise = [item] { return Loot::Offer(item); };
  }
  loopNumber = (loopNumber + 1) % 3;
  loopTime = 0;
  banner->RearmAlarm();
  banner->Show(inAppToAdvertise());
}

void InApp::RestartAdvertising() {
  LootTabButton();
  loopNumber = 0;
  CreateNewAdvertising();
}

// Beside the loot itself the banner would only repeat a card, so a note takes its place.
void InApp::ShowBannerOrNote() {
  bool isRepeated = isAdvertisingLoot && inAppTabs->Current() == InApps_Tabs::kLoot;
  GMS::SetActiveSafe(banner->object(), !isRepeated);
  GMS::SetActiveSafe(lootNote, isRepeated && MV2InApp::HasShop());
  GMS::SetActiveSafe(noShopNote, isRepeated && !MV2InApp::HasShop());
}

// ---------------------------------------------------------------- purchase notices

void InApp::ThankYou() {
  ShowOffers();
  // Brings the free reward's turn one step nearer, from 0 to 1 or from 1 to 2. The limit matters
  // at 2: a 3 would miss the check for 2 and skip that turn.
  loopNumber = std::min(loopNumber + 1, 2);
  CreateNewAdvertising();
  // A notice still running would otherwise close this one when its own time is up.
  Stop(notice);
  notice = Run(Notice("ThankYouPurchase", 3, true));
}

void InApp::PurchaseFailed() {
  Stop(notice);
  notice = Run(Notice("ErrorPurchase", 2, false));
}

engine::Sequence InApp::Notice(std::string key, float seconds, bool hidesStore) {
  GameSounds::InfoSound();
  purchaseText->SetKey(key);
  ShowNotice(true);
  // Comes after ShowNotice, which turns the tabs on.
  inAppTabs->object().SetActive(!hidesStore);
  co_await engine::Seconds(seconds);
  ShowNotice(false);
  inAppTabs->RefreshPosition();
}

// The back key doesn't close the store while the notice shows.
void InApp::ShowNotice(bool isShown) {
  purchasePanel->SetActive(isShown);
  closeButton->key = isShown ? "" : "Escape";
  // The tabs come back in both cases, so a notice that was cut short while it hid them can't leave
  // the store empty.
  inAppTabs->object().SetActive(true);
}
}  // namespace game
