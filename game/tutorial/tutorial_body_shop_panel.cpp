#include "game/tutorial/tutorial_body_shop_panel.h"

#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/shop_item.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialBodyShopPanel, AcceptButton, PlaySound)

namespace {
using Panel = TutorialBodyShopPanel;

// An item to browse to, the shorter way around.
struct Choice {
  int step, item, number;
  TutorialPanel::Hint next, back;
};
constexpr Choice Browse(int step, int item, int number, const char* text) {
  return {step,
          item,
          number,
          {text, "NextItem", Panel::kRight, Panel::kAlone, "Selection"},
          {text, "BackItem", Panel::kRight, Panel::kAlone, "Selection"}};
}
constexpr Choice kChoices[] = {
    Browse(Panel::kPlainPaint, ShopItem::kPaint, 0, "TutorialBodyShopHint1Text"),
    Browse(Panel::kDecal, ShopItem::kComplete, Panel::decal, "TutorialBodyShopHint5Text"),
    Browse(Panel::kWheels, ShopItem::kWheels, Panel::wheels, "TutorialBodyShopHint7Text")};

bool AtOnce() { return true; }

// Returns how many presses of Next lead to the wanted item.
int WhoIsClosest(int myNumber, int wantNumber, int maxNumber) {
  return (wantNumber - myNumber + maxNumber) % maxNumber;
}
}  // namespace

TutorialBodyShopPanel::TutorialBodyShopPanel()
    : Lesson({{{"TutorialBodyShopHint0Text", "PaintMainSelectionPanel", kDownLeft}},
              {kChoices[0].next},
              {{"TutorialBodyShopHint2Text", "PrimaryColorPresets", kRight}, 11, AtOnce},
              {{"TutorialBodyShopHint3Text", "DecalMainSelectionPanel", kDownLeft}},
              {{"TutorialBodyShopHint4Text", "CompleteButton", kRight}},
              {kChoices[1].next, 12, AtOnce},
              {{"TutorialBodyShopHint6Text", "WheelsMainSelectionPanel", kDownRight}},
              {kChoices[2].next},
              {{"TutorialBodyShopHint8Text", "scrollRect", kRight, kScrolled}},
              {{"TutorialBodyShopHint9Text", "BuyMedalSubPanel", kRight}, 13},
              {{"TutorialBodyShopHint10Text", "CheckOutButtonForTutorial", kLeft}, 14}}) {}

void TutorialBodyShopPanel::Save() { GMS::SaveBodyshopTutorial(); }

void TutorialBodyShopPanel::Begin() {
  if (number == kOpenDecals) ShopItem::all[ShopItem::kComplete].Default();
  if (number == kOpenWheels) {
    ShopItem::all[ShopItem::kWheels].Default();
    BodyShop::shown.wheelNumber = 1;
  }
  if (number == kColor) BodyShop::TutorialWhitePaint();
  if (number == kBuyWheels && GMS::wheelsBought[wheels]) return AcceptButton();
  Lesson::Begin();
}

void TutorialBodyShopPanel::Frame() {
  if (auto list = HintedList()) {
    constexpr float kFarEnough = 80;  // Canvas units.
    bool hasScrolled = list->Hidden().w >= kFarEnough || list->Hidden().y < 1;
    if (hasScrolled && !list->isPressed) AcceptButton();
    return;
  }
  for (auto& [step, kind, wanted, next, back] : kChoices) {
    if (step != number) continue;
    auto& item = ShopItem::all[kind];
    int shown = item.Shown(), count = item.last - item.first + 1;
    if (shown == wanted) return AcceptButton();
    auto& way = WhoIsClosest(shown, wanted, count) <= count / 2 ? next : back;
    if (hint->control != way.control) ShowCurrentHint(way);
  }
}

}  // namespace game
