/*
 * Offers three perks, each on a StoreCard that plays a video ad. SetPanels draws the cards from
 * kPerks; a press runs ShowAds, which remembers the perk in rewardSelected, and CollectReward
 * later gives that perk its races and saves it. Card i, kPerks[i] and rewardSelected mean the same
 * perk, so the order of PerkCards must match the table.
 */
#include "game/store/watch_ad_for_races_panel.h"

#include <algorithm>
#include <utility>

#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/mv2_ads.h"

namespace game {
BEHAVIOUR(WatchAdForRacesPanel, CloseWatchAdButton)

namespace {
// The references bind to the variables in GMS, so writing through this const table changes the
// game's state.
const struct {
  const char *title, *effect, *icon;
  engine::StyleColor color;
  bool& isActive;
  int& racesLeft;
} kPerks[] = {{"Medals", "DoubleMedalTitletext", "bronze", ColorsAndSprites::rewardFontColor[5],
               GMS::doubleBronzeMedalActivated, GMS::sessionForMedal},
              {"Bonus", "DoubleMoneyBonusTitleText", "money", ColorsAndSprites::rewardFontColor[0],
               GMS::doubleBonusActivated, GMS::sessionForBonus},
              {"Xp", "DoubleXpTitleText", "star", ColorsAndSprites::xpColor, GMS::doubleXpActivated,
               GMS::sessionForXp}};
}  // namespace

void WatchAdForRacesPanel::Enabled() {
  object().rectangle->anchoredPosition = engine::Vec2(GMS::leftPanelPosition);
  adInUse = false;
  SetPanels();
}

void WatchAdForRacesPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition, GMS::openWatchAdForRaces,
                      false, GMS::normalPanelSpeed);
  // The flag is cleared as it is read, so setting it once causes one refresh.
  if (std::exchange(refreshDueToAdLoaded, false)) SetPanels();
}

void WatchAdForRacesPanel::SetPanels() {
  bool isAdReady = MV2Ads::IsARewardedVideoAdReady();
  for (int i = 0; i < int(perks.size()); ++i) {
    auto& perk = kPerks[i];
    bool isOn = perk.racesLeft > 0;
    StoreCard::Offer card{.title = Tr(perk.title),
                          .contents = "<size=26>" + Tr(perk.effect),
                          .price = Tr(isOn        ? "InCooldownText"
                                      : isAdReady ? "WatchAd"
                                                  : "CannotLoadAdText"),
                          .caption = Tr("BonusRaceText"),
                          .pictures = {{perk.icon, perk.color}},
                          .isTaken = isOn};
    // A running perk has no action, yet isTaken keeps its card uncovered. With neither a running
    // perk nor an ad, the card is covered.
    if (isOn) {
      card.header = Tr("RemainingText", {std::to_string(perk.racesLeft)});
      card.headerColor = ColorsAndSprites::headersColors[2];
    } else if (isAdReady) {
      card.action = [i] { ShowAds(i); };
    }
    perks[size_t(i)]->Show(card);
  }
}

bool WatchAdForRacesPanel::HasSense() {
  // A running perk is reason enough for the panel when no ad is ready.
  return platform::Ads::Get().IsReady() ||
         std::ranges::any_of(kPerks, [](auto& perk) { return perk.racesLeft > 0; });
}

void WatchAdForRacesPanel::ShowAds(int reward) {
  if (adInUse) return;
  GameSounds::AcceptSound();
  rewardSelected = reward;
  adInUse = MV2Ads::ShowRewardedAds(MV2Ads::kRacePerk);
}

void WatchAdForRacesPanel::CollectReward() {
  auto& perk = kPerks[rewardSelected];
  // The count starts at the full duration instead of adding to what is left.
  perk.racesLeft = GMS::bonusSessionDuration;
  perk.isActive = true;
  GMS::SavePerksRemaining();
  adInUse = false;
  // The perk is already saved by now, so it counts even without a panel to redraw.
  if (inst) inst->SetPanels();
}

void WatchAdForRacesPanel::CloseWatchAdButton() {
  GameSounds::AcceptSound();
  InstantiatePanel::DisableWatchAdForRacesPanel();
}
}  // namespace game
