#include "game/hub/shared/cart_panel.h"

#include <algorithm>

#include "engine/scene/templates.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {
constexpr float kCartButtons = 80, kCartTitle = 44, kCartRow = 30;
constexpr float kCartGap = 16;  // keeps a thumb that folds the list off the price below it

// Writes one row of texts for each entry and creates the rows that are missing. The texts are named after
// their row: "itemName0", "itemName1" and so on.
void FillCartRows(engine::Object& rows, const char* path,
                  const std::vector<std::vector<std::string>>& entries) {
  for (size_t i = rows.Children().size(); i < entries.size(); ++i)
    for (auto& text : engine::Templates::Create(path, &rows)->GetAllInChildren<engine::Text>())
      text->object().name += std::to_string(i);
  for (size_t i = 0; i < rows.Children().size(); ++i) {
    auto& row = *rows.Children()[i];
    GMS::SetActiveSafe(row, i < entries.size());
    if (i >= entries.size()) continue;
    for (size_t column = 0; column < entries[i].size(); ++column)
      row.Children()[column]->Get<engine::Text>()->text = entries[i][column];
  }
}
}  // namespace

void CartPanel::Started() { object().rectangle->anchoredPosition = engine::Vec2(GMS::leftPanelPosition); }

void CartPanel::Show(const std::vector<Item>& items, const std::vector<Result>& results) {
  costs.title->text = Tr("CartTitleText") + " (" + std::to_string(items.size()) + ")";
  std::vector<std::vector<std::string>> entries;
  for (auto& [name, price] : items) entries.push_back({name, price});
  FillCartRows(*costs.rows, "UI/parts/CartItem", entries);

  entries.clear();
  for (auto& [name, unit, before, after, color] : results)
    entries.push_back({name + GMS::SpecUnitString(" " + unit), before, after});
  FillCartRows(*differences.rows, "UI/parts/CartResult", entries);
  for (size_t i = 0; i < results.size(); ++i)
    differences.rows->Children()[i]->Children()[2]->Get<engine::Text>()->color = results[i].color;
  Fold();
}

CartPanel::Result CartPanel::Compare(CarPanel::Line line, const std::string& key, const std::string& unit,
                                     float before, float after, int decimals) {
  Result result{Tr(key), unit, GMS::ShortText(before, decimals), GMS::ShortText(after, decimals)};
  bool isSame = result.before == result.after;
  result.color = CarPanel::ChangeColor(line, isSame ? before : after, before);
  return result;
}

void CartPanel::ShowTotal(const std::string& total, bool isFree, bool isTutorial) {
  std::string install = Tr("InstallText") + " <uppercase>";
  checkOut->text = (isFree ? install : Tr("CheckOut") + "  <uppercase>") + total;
  checkOutButtonForTutorial->text = install + Tr("Free");
  GMS::SetActiveSafe(checkOut->object(), !isTutorial);
  GMS::SetActiveSafe(checkOutButtonForTutorial->object(), isTutorial);
}

void CartPanel::Toggle(bool& isOpen) {
  GameSounds::EntrySound();
  isOpen = !isOpen;
  Fold();
}

void CartPanel::Fold() {
  float height = 0;
  for (auto [section, isOpen] : {std::pair{&costs, showAllCost}, {&differences, showResults}}) {
    auto rows = std::ranges::count_if(section->rows->Children(), &engine::Object::activeSelf);
    GMS::SetActiveSafe(section->title->object(), rows > 0);
    GMS::SetActiveSafe(section->rows, isOpen);
    section->arrow->SetLocalEuler(GMS::ArrowRotation(isOpen));
    if (rows > 0) height += kCartTitle + (isOpen ? kCartRow * float(rows) : 0);
  }
  GMS::SetActiveSafe(list, showCart);
  arrow->SetLocalEuler(GMS::ArrowRotation(showCart));
  panel->SetSize({panel->Size().x, kCartButtons + (showCart ? std::min(height, longestList) + kCartGap : 0)});
}

void CartPanel::Slide(bool isWanted) {
  isIn = isWanted && !GMS::cameraCheck && !GMS::openRefill && !GMS::openDontHaveEnough;
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition, isIn, false,
                      GMS::normalPanelSpeed);
}

}  // namespace game
