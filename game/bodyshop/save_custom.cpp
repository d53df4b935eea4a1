#include "game/bodyshop/save_custom.h"

#include "engine/core/log.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/shop_item.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/render_texture_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_body_shop_panel.h"

namespace game {
BEHAVIOUR(SaveCustom, OpenSaveCustom, AcceptNewCustom, CancelSaveCustom, CloseOnlySaveCustom)

std::string SaveCustom::Cost::Text() const {
  std::string text;
  if (medals > 0) text = "<sprite=silver>" + std::to_string(medals);
  if (medals > 0 && tokens > 0) text += " + ";
  if (tokens > 0 || medals == 0) text += "<sprite=tokens>" + std::to_string(tokens);
  return text;
}

// A spoiler comes free with another chassis, unless it must be unlocked.
SaveCustom::Cost SaveCustom::CostOf(int item) {
  auto& one = ShopItem::all[item];
  bool isFree = item == ShopItem::kSpoiler && ShopItem::all[ShopItem::kChassis].TokenCost() > 0;
  return {isFree ? 0 : one.TokenCost(), one.MedalCost()};
}

SaveCustom::Cost SaveCustom::TotalCost() {
  Cost total;
  for (int item = 0; item < ShopItem::kKinds; ++item) {
    Cost cost = CostOf(item);
    total.tokens += cost.tokens, total.medals += cost.medals;
  }
  return total;
}

void SaveCustom::Frame() {
  GMS::SetActiveSafe(panel, GMS::openSaveCustom && !GMS::openRedeemMedal);
  if (!GMS::openSaveCustom) return;
  bool isLeaving = BodyShop::inst->hitBackButton;
  closeOnlyButton->SetActive(isLeaving);
  leaveWarning->SetActive(isLeaving);
  constexpr const char* kNext = "</lowercase></color>, ";  // A title may end in the style of units.
  std::string locked;
  for (auto& item : ShopItem::all)
    if (!item.IsOwned() && !item.IsAvailable()) locked += (locked.empty() ? "" : kNext) + item.Title();
  lockedText->object().SetActive(!locked.empty());
  lockedText->text = Tr("SaveCosmeticLocked", {locked});
  cancelText->text = Tr(isLeaving ? "Leave" : "Cancel");
  cancelButton->SetEnabled(isLeaving);
  acceptButtonText->text = TotalCost().Text();
}

// In the tutorial the dialog never opens, and the tutorial's changes are neither paid for nor kept.
void SaveCustom::OpenSaveCustom() {
  GameSounds::EntrySound();
  using Tutorial = TutorialBodyShopPanel;
  BodyShop::inst->hitBackButton = false;
  if (!Tutorial::IsLeading()) {
    InstantiatePanel::saveCustomPanel.Join(object());
    dialog->Play();
  } else if (Tutorial::IsAt(Tutorial::kPay)) {
    for (int item : {ShopItem::kPaint, ShopItem::kComplete, ShopItem::kWheels, ShopItem::kSpoiler})
      ShopItem::all[item].Reset();
    BodyShop::inst->OpenSection(BodyShop::kWheels);
    Tutorial::inst->AcceptButton();
    engine::Log::Info("Tutorial reset bodyshop");
  }
}

void SaveCustom::AcceptNewCustom() {
  const Cost total = TotalCost();
  if (GMS::token < total.tokens) return BodyShop::DontHaveEnoughMoney();
  if (GMS::silverMedal < total.medals) return BodyShop::DontHaveEnoughMedal();
  for (auto& item : ShopItem::all)
    if (item.TokenCost() + item.MedalCost() > 0 && item.Unlock()) item.Install();
  GMS::Spend(GMS::token, total.tokens, "Body shop");
  BodyShop::inst->Bought();
  RenderTextureScript::TakeShot();
  InstantiatePanel::saveCustomPanel.Hide();
  if (BodyShop::inst->hitBackButton) BodyShop::inst->BodyShopBack();
}

// A player who is leaving loses the changes. Otherwise they stay in the cart.
void SaveCustom::CancelSaveCustom() {
  InstantiatePanel::saveCustomPanel.Hide();
  if (BodyShop::inst->hitBackButton) return BodyShop::inst->BodyShopBack();
  GameSounds::CancelSound();
}

void SaveCustom::CloseOnlySaveCustom() {
  InstantiatePanel::saveCustomPanel.Hide();
  BodyShop::inst->hitBackButton = false;
  GameSounds::MenuButton();
}

}  // namespace game
