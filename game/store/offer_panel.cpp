#include "game/store/offer_panel.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/store/in_app.h"
#include "game/store/product.h"

namespace game {
BEHAVIOUR(OfferPanel, Accept, Close)

namespace {
void LimitedOfferShown() {
  bool isAgain = GMS::openLimitedOfferAgain;
  (isAgain ? GMS::limitedOfferAgainAlreadyChecked : GMS::limitedOfferAlreadyShown) = true;
  GMS::SaveLimitedOffer();
}

void StarterPackShown() {
  GMS::starterPackAlreadyShown = true;
  GMS::starterPackAlreadyCheckedInApp = false;
  GMS::SaveStarterPack();
}

// It comes with a new week-end challenge.
void WeekEndOfferShown() {
  MyTimeManager::weekEndCoolDown.Start();
  MyTimeManager::WeekEndReset();
  GMS::weekEndSaleAlreadyShown = GMS::weekEndSaleAlreadyShownForNow = true;
  GMS::SaveWeekEndSale();
}

const struct {
  const char* title;
  bool& isOpen;
  int page;
  Popup& popup;
  void (*shown)();
  Product::Kind product;
} kOffers[] = {{"FlashSaleTitleText", GMS::openLimitedOffer, InApp::kBundlePage,
                InstantiatePanel::limitedOfferPanel, LimitedOfferShown, Product::kLimitedOffer},
               {"StarterPackTitleText", GMS::openStarterPack, InApp::kBundlePage,
                InstantiatePanel::starterPackPanel, StarterPackShown, Product::kStarterPack},
               {"WeekEndOffers", GMS::openWeekEndOffer, InApp::kWeekEndPage,
                InstantiatePanel::weekEndOfferPanel, WeekEndOfferShown, Product::kWeekEndOffer},
               {"MegaSaleTitleText", GMS::openMegaSaleOffer, InApp::kMegaSalePage,
                InstantiatePanel::megaSaleOfferPanel, [] { GMS::megaSaleOnlyOnce = true; }, Product::kMoney}};
}  // namespace

void OfferPanel::Enabled() {
  auto& offer = kOffers[kind];
  offer.shown();
  age = 0;
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  titleText->SetKey(offer.title);
  auto& product = Product::Today(offer.product);
  auto shown = kind == kMegaSale ? InApp::MegaSale() : product.Card();
  discountText->text = std::to_string(product.Discount()) + "%";
  discountLine->SetActive(kind != kMegaSale);  // Its packs have different discounts.
  saleIcon->SetActive(kind == kMegaSale);
  shown.title = shown.header = "";
  shown.action = [this] { Accept(); };
  card->Show(shown);
}

void OfferPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, true, false,
                      GMS::normalPanelSpeed);
  age += engine::Clock::deltaTime;
  if (kind == kMegaSale ? GMS::megaSaleOn : Product::Today(kOffers[kind].product).IsOffered()) return;
  constexpr float kGrace = 3;  // seconds; a countdown that has just begun needs a moment to be measured
  if (kind == kWeekEnd) engine::Log::Info("Close due not on WeekEnd anymore");
  if (kind == kWeekEnd || kind == kMegaSale)
    Hide();
  else if (age > kGrace)
    Close();
}

void OfferPanel::Accept() {
  GameSounds::AcceptSound();
  Hide();
  InApp::Open(InApp::Page(kOffers[kind].page));
}

void OfferPanel::Close() {
  GameSounds::CancelSound();
  Hide();
}

void OfferPanel::Hide() {
  kOffers[kind].isOpen = false;
  kOffers[kind].popup.Hide();
  if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
}

void LimitedOfferPanel::StartFunction() {
  if (!GMS::openLimitedOfferAgain) {
    MyTimeManager::limitedOffer.Start();
    MyTimeManager::limitedOfferCoolDown.Start();
    GMS::limitedOfferAlreadyBought = GMS::limitedOfferAlreadyCheckedInApp =
        GMS::limitedOfferAgainAlreadyChecked = false;
  }
  GMS::SaveLimitedOffer();
  engine::Log::Info(GMS::openLimitedOfferAgain ? "GMS.limitedOfferAgainAlreadyChecked = true"
                                               : "GMS.openLimitedOfferAgain = false");
}
}  // namespace game
