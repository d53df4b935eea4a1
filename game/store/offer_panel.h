#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/store_card.h"

namespace game {
// Announces a time-limited offer and leads to it in the store. See UI/Store/Offer.
class OfferPanel : public engine::Behaviour {
 public:
  enum Kind { kLimited, kStarterPack, kWeekEnd, kMegaSale };
  engine::Setting<int> kind{this, "kind"};

  void Accept();
  void Close();

  void Enabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::Text> titleText{this, "offerTitleText"}, discountText{this, "offerDiscountText"};
  engine::Wired<StoreCard> card{this, "offerCard"};
  engine::Wired<engine::Object> discountLine{this, "offerDiscount"}, saleIcon{this, "offerSaleIcon"};
  float age = 0;
  void Hide();
};

struct LimitedOfferPanel {
  static void StartFunction();  // Starts the offer's timers, unless this is its second showing.
};
}  // namespace game
