/*
 * Lets the store and its popups run without a real shop or ad network. While the behaviour lives,
 * a pretend shop and pretend ads take the platform's place. Their Buy() and Show() only queue an
 * answer; Frame() delivers it through the platform's own callbacks, as a purchase made or a film
 * watched to its end.
 */
#include <functional>
#include <vector>

#include "engine/core/behaviour.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"
#include "game/store/offer_panel.h"
#include "game/store/product.h"
#include "platform/ads.h"
#include "platform/clock.h"
#include "platform/payments.h"

namespace game {
namespace {
// They answer in the next frame, and always yes.
std::vector<std::function<void()>> answers;

struct PretendShop : platform::Payments {
  PretendShop() { state = kReady; }
  bool Exists() const override { return true; }
  Price PriceOf(const std::string& product) const override {
    auto* known = Product::Find(product);
    int number = known ? int(known - Product::All(known->kind).data()) : 4;
    // The price doubles with each place in the list of its kind; an unknown product counts as
    // place 4. Place 2 gives 800 cents, shown as 8.99; with _sub it is 400 cents or 4.99, with _ms
    // 800 * 2 / 5 = 320 cents or 3.99, as the last two digits give way to 99.
    int cents = 200 << number;
    if (product.ends_with("_sub")) cents /= 2;
    if (product.ends_with("_ms")) cents = number < 3 ? cents * 2 / 5 : cents / 4;
    return {"EUR", std::to_string(cents / 100) + "." + "99"};
  }
  void Buy(const std::string& product) override {
    std::string id = std::to_string(platform::UtcClock::Get().Now());
    // The product is captured by value, since the caller's string may be gone by the next frame.
    answers.push_back([this, id, product] { completed({id, product}); });
  }
} shop;

struct PretendAds : platform::Ads {
  PretendAds() { state = kReady; }
  bool HasLoaded(int, Kind) const override { return true; }
  void Show(int, Kind kind) override {
    answers.push_back([this, kind] { ended(kind, true); });
  }
} ads;
}  // namespace

// The store and its popups as they are on a phone, where everything can be bought and films are to be seen.
class StoreGallery : public engine::Behaviour {
 public:
  void OpenStore(int page) { InApp::Open(page); }
  void OpenRefill() {
    GMS::oilLife = 40;
    InstantiatePanel::refillPanel.Show();
  }
  void OpenPerks() { InstantiatePanel::watchAdForRacesPanel.Show(); }
  void OpenRankedPoints() { InstantiatePanel::mvWatchAdPanel.Show(); }
  void OpenOffer(int kind) {
    // The kind is an index into this array, so it must be 0 to 3 and the order must match the
    // numbers that the scene passes.
    Popup* popups[] = {&InstantiatePanel::limitedOfferPanel, &InstantiatePanel::starterPackPanel,
                       &InstantiatePanel::weekEndOfferPanel, &InstantiatePanel::megaSaleOfferPanel};
    if (kind == OfferPanel::kLimited) LimitedOfferPanel::StartFunction();
    popups[kind]->Show();
  }
  void MegaSale(bool isOn) { GMS::megaSaleOn = isOn; }

  void Created() override {
    platform::Payments::Use(&shop);
    platform::Ads::Use(&ads);
  }
  void Frame() override {
    GMS::internetConnection = GMS::isWeekEnd = GMS::limitedOfferAvailable = true;
    // The list is emptied first: an answer that queues another one adds to the new list, not to
    // the one being walked.
    for (auto& answer : std::exchange(answers, {})) answer();
  }
  void Destroyed() override {
    platform::Payments::Use(nullptr);
    platform::Ads::Use(nullptr);
  }
};
BEHAVIOUR(StoreGallery, OpenStore, OpenRefill, OpenPerks, OpenRankedPoints, OpenOffer, MegaSale)
}  // namespace game
