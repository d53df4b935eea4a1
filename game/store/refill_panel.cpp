/*
 * Sells a full refill of oil and nitro for tokens and offers some oil with full nitro for a video
 * ad, on two StoreCards. Enabled subscribes to GMS::maintenanceChanged; that event and a
 * one-second timer both lead to Cost, which sets the price and fills both cards. The cards get an
 * action just while isCarFull is false. RefillOil pays and closes the panel, while WatchAd starts
 * an ad whose reward arrives through the static CollectRefill. The static adInUse blocks a second
 * ad until the first reports back or the panel opens again.
 */
#include "game/store/refill_panel.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "game/car/car_nitro.h"
#include "game/career/rewards.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/store/mv2_ads.h"

namespace game {
using engine::RoundHalfEven;
BEHAVIOUR(RefillPanel, CancelRefill)

namespace {
void Refilled() {
  GMS::FullNitro();
  GMS::SaveMaintenance();
  if (auto bar = GMSPanel::inst) {
    bar->RefreshMaintenanceEffect();
    bar->RefreshMaintenance();
  } else {
    // Without a GMSPanel to refresh, the event is raised directly, so that listeners such as an
    // open RefillPanel still update.
    GMS::maintenanceChanged.Raise();
  }
}
}  // namespace

void RefillPanel::Enabled() {
  object().rectangle->anchoredPosition = engine::Vec2(GMS::leftPanelPosition);
  adInUse = false;
  subscription = GMS::maintenanceChanged.Add([this] { RefreshDueToMaintenanceChanged(); });
  RefreshDueToMaintenanceChanged();
}

// The callback captures this, so it must not outlive the enabled panel.
void RefillPanel::Disabled() { GMS::maintenanceChanged.Remove(subscription); }

// Every scene refills oil and nitro for nothing, so the player is never asked to pay for them.
void RefillPanel::RefreshDueToMaintenanceChanged() {
  // Cost reads isCarFull, so it has to be set first.
  CarFull();
  Cost();
}

void RefillPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition,
                      GMS::openRefill && !GMS::openDontHaveEnough && !GMS::openInApp, false,
                      GMS::normalPanelSpeed);
  // The remaining time and the ad's readiness are polled, about once a second.
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = 1;
  Cost();
}

void RefillPanel::Cost() {
  float missingOil = 100 - GMS::oilLife;
  float missingNitro = 100 - RoundHalfEven(CarNitro::X * 100 / CarNitro::nitroCapacity);
  float tokens = float(GMS::oilTokenRefillCost);
  // Each part is rounded by itself, halves to even. At 10 tokens for each part, oil at 40 and
  // nitro at half cost 6 + 5 = 11; with both empty the price is 20.
  refillTokenCost =
      int(RoundHalfEven(missingOil * tokens / 100)) + int(RoundHalfEven(missingNitro * tokens / 100));
  nextMaintenanceText->text = isCarFull ? Tr("CarReadyToRace")
                                        : Tr("NextFreeMaintenance") + " <sprite=timer> " +
                                              GMS::FormatMinutes(MyTimeManager::maintenance.timeRemaining);
  SetupRegularCostPanel();
  SetupWatchAdPanel();
}

void RefillPanel::SetupRegularCostPanel() {
  StoreCard::Offer offer{.title = Tr("ServicesText"),
                         .contents = "<sprite=oil>100%  <sprite=nitro>100%",
                         .price = Reward{Reward::kTokens, refillTokenCost}.Text(),
                         .caption = Tr("FullRefillText"),
                         .header = Tr("Maintenance"),
                         .headerColor = ColorsAndSprites::headersColors[3],
                         .pictures = {{"mechanic", ColorsAndSprites::rewardFontColor[2]}},
                         .costs = true};
  if (!isCarFull) offer.action = [this] { RefillOil(); };
  payRefillPanel->Show(offer);
}

void RefillPanel::SetupWatchAdPanel() {
  bool isAdReady = MV2Ads::IsARewardedVideoAdReady();
  StoreCard::Offer offer{
      .title = Tr("VideoTitleText"),
      .contents = "<sprite=oil>+" + std::to_string(int(GMS::oilRefill)) + "%  <sprite=nitro>100%",
      .price = Tr(isAdReady ? "WatchAd" : "CannotLoadAdText"),
      .caption = Tr("NitroRefillText"),
      .header = Tr("Maintenance"),
      .headerColor = ColorsAndSprites::headersColors[3],
      .pictures = {{"oil", ColorsAndSprites::rewardFontColor[2]}}};
  if (!isCarFull && isAdReady && GMS::CanRefillOrOpenInAppOrWatchAd()) offer.action = WatchAd;
  watchAdPanel->Show(offer);
  oilGauge->fillAmount = GMS::oilRefill / 100;
}

void RefillPanel::WatchAd() {
  if (adInUse) return;
  GameSounds::AcceptSound();
  // A false result leaves the card ready for another try.
  adInUse = MV2Ads::ShowRewardedAds(MV2Ads::kMaintenance);
}

void RefillPanel::RefillOil() {
  // A failed payment leaves oil, nitro and the panel as they were.
  if (!GMS::Spend(GMS::token, refillTokenCost, "Refill")) return;
  GameSounds::BuySound();
  GMS::oilLife = GMS::oilLifeCapacity;
  Refilled();
  Close();
}

void RefillPanel::CollectRefill() {
  // With a capacity of 100 and a refill of 25, oil at 90 ends at 100, not 115.
  GMS::oilLife = std::min(GMS::oilLife + GMS::oilRefill, GMS::oilLifeCapacity);
  Refilled();
  adInUse = false;
}

void RefillPanel::CancelRefill() {
  GameSounds::EntrySound();
  Close();
}

void RefillPanel::Close() { InstantiatePanel::DisableRefillPanel(); }
}  // namespace game
