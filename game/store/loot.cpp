/*
 * Runs the store's three cooldown rewards from one table: it builds their cards, decides which can
 * be claimed and hands them out. The crate goes through Redeem, which is free when ready and
 * otherwise takes bronze medals. The two others go through WatchAd, and Collect follows once the
 * video has been seen. Both ways end in Give, which books the reward and shows it.
 */
#include "game/store/loot.h"

#include "engine/core/random.h"
#include "engine/storage/picture.h"
#include "game/career/objectif_panel.h"
#include "game/career/reward_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/store/in_app.h"
#include "game/store/mv2_ads.h"
#include "game/store/redeemed_token_panel.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {
using engine::Random;
using enum Reward::Category;
using Guide = TutorialHomePanel;

namespace {
constexpr int kLarge = Rewards::maxReward - 1;

// Rows follow the order of Loot::Item, since an item is the index. The references lead to the
// game's own state, so Use writes through them. contents only fills the card: Draw and Collect
// choose rewards by themselves and need the same change.
const struct {
  const char *title, *description;
  std::vector<int> contents;  // The reward categories that it can give.
  std::vector<StoreCard::Picture> picture;
  int ad;
  bool &isReady, &isSeen;
  Cooldown& cooldown;
  void (*used)();
} kLoot[] = {{"LootBoxText",
              "LootBoxContentsText",
              {kMoney, kTokens, kMechanicTune, kTireGrip, kShiftTime, kSilver, kGold},
              {{"crate", ColorsAndSprites::headersColors[3]}},
              MV2Ads::kNothing,
              GMS::freeRedeemMedal,
              GMS::freeRedeemMedalAlreadyCheckedInApp,
              MyTimeManager::redeem,
              MyTimeManager::RedeemMedalUsed},
             {"VideoTitleText",
              "BoostsContentsText",
              {kMechanicTune, kTireGrip, kShiftTime},
              {{"mechanic", ColorsAndSprites::rewardFontColor[kMechanicTune]},
               {"grip", ColorsAndSprites::rewardFontColor[kTireGrip]},
               {"shift", ColorsAndSprites::rewardFontColor[kShiftTime]}},
              MV2Ads::kDailyReward,
              GMS::freeDailyRewardAvailable,
              GMS::freeDailyRewardAlreadyCheckedInApp,
              MyTimeManager::freeDailyReward,
              MyTimeManager::FreeDailyRewardUsed},
             {"SafeBoxTitle",
              "SafeBoxContentsText",
              {kBronze, kSilver, kGold},
              {{"safe", ColorsAndSprites::headersColors[1]}},
              MV2Ads::kSafeBox,
              GMS::watchAdAvailable,
              GMS::watchAdAlreadyCheckedInApp,
              MyTimeManager::watchAd,
              MyTimeManager::WatchAdUsed}};

// Comes before Give, so that the badge and the cards it refreshes no longer find the item ready.
void Use(int item) {
  kLoot[item].isReady = false;
  kLoot[item].used();
}

// Books the reward and shows it being unpacked.
void Give(Reward reward) {
  if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
  RewardPanel::Owe({reward});
  if (auto store = InApp::inst) store->RestartAdvertising();
  if (!GMS::drive) return RewardPanel::ShowReward();
  // The car may be moving, so there is no time to open a case.
  RewardPanel::Pay();
  RedeemedTokenPanel::reward = reward;
  InstantiatePanel::InstantiateRedeemMedalPanel();
}

Reward Draw() {
  switch (Random::Range(0, 3)) {
    case 0:
      // Range leaves out its upper bound, so the size is kLarge - 1 or kLarge. The other branches
      // give kLarge.
      return Reward::Of(kMoney, Random::Range(kLarge - 1, kLarge + 1));
    case 1:
      return Reward::Of(Random::Range(kMechanicTune, kShiftTime + 1), kLarge);
    default:
      return Reward::Of(GMS::randomRedeemMedalReward[Random::Range(0, 3)], kLarge);
  }
}
}  // namespace

// ---------------------------------------------------------------- cards

bool Loot::IsReady(int item) {
  auto& one = kLoot[item];
  // An ad reward needs a loaded video as well as its flag, so it can be off cooldown and still not
  // ready.
  return one.isReady && (one.ad == MV2Ads::kNothing || MV2Ads::IsARewardedVideoAdReady());
}

StoreCard::Offer Loot::Offer(int item) {
  auto& one = kLoot[item];
  StoreCard::Offer offer{.title = Tr(one.title), .contents = "<size=28>", .pictures = one.picture};
  for (int content : one.contents) offer.contents += StoreCard::Sign(content);
  offer.contents += "\n<size=20><color=muted>" + Tr(one.description);
  if (!one.isReady) {
    // A pointer to the running cooldown, not a copy of the time.
    offer.timeLeft = &one.cooldown.timeRemaining;
    offer.isCooldown = true;
    offer.headerColor = ColorsAndSprites::headersColors[3];
  }

  if (one.ad == MV2Ads::kNothing) {
    offer.action = Redeem;
    // During its cooldown the crate stays open to those who pay, so it keeps its action and shows
    // the price in bronze medals.
    offer.costs = !one.isReady;
    offer.caption = Tr(one.isReady ? "FreeRedeemNotificationTitle" : "Redeem");
    offer.timeText = Tr("FreeIn");
    offer.price = one.isReady ? Tr("ClaimText") : Reward{kBronze, GMS::bronzeMedalCost}.Text();
    if (one.isReady) {
      offer.pictures[0].color = ColorsAndSprites::headersColors[2];
      offer.header = Tr("FreeReward");
      offer.headerColor = ColorsAndSprites::headersColors[2];
    }
  } else {
    offer.caption = Tr("RewardedAdText");
    if (item == kSafeBox && !one.isReady) offer.pictures[0].color = ColorsAndSprites::headersColors[3];
    // Three states: in cooldown, ready with a video, or off cooldown without one. Only the second
    // gets an action below.
    offer.price = Tr(!one.isReady ? "InCooldownText" : IsReady(item) ? "WatchAd" : "CannotLoadAdText");
    if (IsReady(item)) offer.action = [item] { WatchAd(item); };
  }
  return offer;
}

int Loot::UnseenCount() {
  int count = 0;
  for (int i = 0; i < kItems; ++i) count += IsReady(i) && !kLoot[i].isSeen;
  return count;
}

void Loot::Seen() {
  for (int i = 0; i < kItems; ++i)
    if (IsReady(i) && !std::exchange(kLoot[i].isSeen, true)) GMS::SaveFreeRewards();
}

// ---------------------------------------------------------------- claiming

void Loot::Redeem() {
  if (GMS::openRedeemMedal) return;
  Tutorials::Found(PlayerHome::redeemFirstTime);
  bool isLed =
      Guide::inst && Guide::tutorialIsOn && Guide::number == Guide::kRedeem && !Guide::inst->redeemDone;
  if (isLed) {
    Guide::inst->AcceptButton();
    if (auto store = InApp::inst; store && GMS::openInApp) store->CloseInApp();
  }
  // A free crate is used up before medals are touched. If Spend fails, the method ends before the
  // objective is counted or a reward drawn.
  if (GMS::freeRedeemMedal)
    Use(kRedeem);
  else if (!GMS::Spend(GMS::bronzeMedal, GMS::bronzeMedalCost, "Crate"))
    return;
  GameSounds::BuySound();
  ObjectifPanel::AddToObjectifCount(ObjectifPanel::kRedeem);
  if (auto objectives = ObjectifPanel::inst) objectives->RefreshObjectifs();
  GiveRandomReward();
}

void Loot::GiveRandomReward() { Give(Draw()); }

void Loot::WatchAd(int item) {
  if (adInUse) return;
  if (!IsReady(item)) return GameSounds::CancelSound();
  GameSounds::AcceptSound();
  // Stays set only if an ad began. Collect or AdFailedOrSkipped clears it when the ad reports
  // back.
  adInUse = MV2Ads::ShowRewardedAds(kLoot[item].ad);
}

void Loot::Collect(int item) {
  adInUse = false;
  Use(item);
  // The safe draws from the three medals and the daily reward from the three boosts, so each group
  // must stay consecutive in Reward's categories.
  int first = item == kSafeBox ? kBronze : kMechanicTune;
  Give(Reward::Of(Random::Range(first, first + 3), kLarge));
}
}  // namespace game
