#include "game/hub/shared/cart_panel.h"

#include <algorithm>

#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {
constexpr float kRow = 36, kFrame = 128;  // height of a row, and of all the rest
constexpr size_t kFew = 3, kMany = 7;     // rows, closed and opened; the others scroll

template <class All, class Fill>
void Rows(const engine::WiredList<engine::Text>& rows, const All& all, Fill fill) {
  for (size_t i = 0; i < rows.size(); ++i) {
    GMS::SetActiveSafe(*rows[i]->object().Parent(), i < all.size());
    if (i < all.size()) fill(i, all[i]);
  }
}
}  // namespace

void CartPanel::Show(const std::vector<Item>& items, const std::vector<Result>& results) {
  allCostTitle->text = Tr("CartTitleText") + " (" + std::to_string(items.size()) + ")";
  Rows(names, items, [&](size_t i, const Item& item) {
    names[i]->text = item.name;
    prices[i]->text = item.price;
  });
  Rows(titles, results, [&](size_t i, const Result& result) {
    titles[i]->text = result.name + GMS::SpecUnitString(" " + result.unit);
    before[i]->text = result.before;
    after[i]->text = result.after;
  });
  size_t rows = std::min(items.size() + results.size(), showResults ? kMany : kFew);
  panel->SetSize({panel->Size().x, kFrame + kRow * float(rows)});
  arrow->SetLocalEuler(GMS::ArrowRotation(showResults));
}

void CartPanel::Slide(bool isWanted) {
  bool isCovered = GMS::cameraCheck || GMS::openRefill || GMS::openDontHaveEnough;
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition, isWanted && !isCovered,
                      false, GMS::normalPanelSpeed);
}

void CartPanel::ToggleCart() {
  GameSounds::EntrySound();
  showResults = !showResults;
}

}  // namespace game
