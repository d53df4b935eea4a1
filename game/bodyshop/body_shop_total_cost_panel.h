#pragma once
#include <array>

#include "game/bodyshop/body_shop.h"
#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the body shop.
class BodyShopTotalCostPanel : public CartPanel {
 public:
  void Frame() override;
  void RefreshCost();
  void ToggleSection(int section) { Toggle(showSectionCart.at(size_t(section))); }

 private:
  // Each tab has a switch of its own, but no rows fold by it yet.
  std::array<bool, BodyShop::kSections> showSectionCart{true, true, true, true, true};
};

}  // namespace game
