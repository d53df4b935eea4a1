#include "engine/core/log.h"
#include "engine/ui/widgets.h"
#include "game/car/car_nitro.h"
#include "game/career/reward_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/store/billboards.h"
#include "game/store/in_app.h"
#include "game/store/loot.h"
#include "game/store/mechanic_tune_panel.h"
#include "game/store/mv2_ads.h"
#include "game/store/mv2_in_app.h"
#include "game/store/mv_watch_ad_panel.h"
#include "game/store/offer_panel.h"
#include "game/store/product.h"
#include "game/store/refill_panel.h"
#include "game/store/watch_ad_for_races_panel.h"
#include "platform/ads.h"
#include "platform/billboards.h"
#include "platform/mobile_services.h"
#include "tests/support/world.h"

using namespace game;
using engine::Preferences;
using Panels = InstantiatePanel;
using platform::Ads;

namespace {
// Says only what a test lets it say.
struct Shop : platform::Payments {
  Shop() { Use(this); }
  ~Shop() override { Use(nullptr); }
  bool Exists() const override { return true; }
  void Start() override { state = opens ? kReady : kUnavailable; }
  Price PriceOf(const std::string& product) const override { return {"EUR", product}; }
  void Buy(const std::string& product) override { asked.push_back(product); }
  void Restore() override {
    auto all = open;
    for (auto& order : all) completed(order);
  }
  void Booked(const Order& order) override {
    std::erase_if(open, [&](auto& one) { return one.id == order.id; });
  }
  void Pay(const std::string& product, const std::string& id = "1") {
    open.push_back({id, product});
    completed(open.back());
  }
  bool opens = true;
  std::vector<std::string> asked;
  std::vector<Order> open;
};

struct VideoAds : Ads {
  VideoAds() { Use(this); }
  ~VideoAds() override { Use(nullptr); }
  void Start() override { state = kReady; }
  bool IsUp(int network) const override { return up[network]; }
  bool Serves(Kind) const override { return true; }
  void Load(const Slot& slot) override { asked[slot.kind].push_back(slot.network + 1); }
  bool HasLoaded(const Slot& slot) const override { return loaded[slot.network] && slot.kind == kRewarded; }
  void Show(const Slot& slot) override { shown.push_back(slot.network + 1), loaded[slot.network] = false; }
  bool up[kNetworks] = {true, true, true, true, true}, loaded[kNetworks] = {};
  std::vector<int> asked[kKinds], shown;
};

struct StoreTest : WorldTest {
  StoreTest() {
    GMS::internetConnection = true;
    platform::MobileServices::Get().Start();
    Enter();
  }
  static void Enter(const std::string& name = "Test") {
    Scene(R"(<object name="GMS" persist="true" behaviour="GMS"/><use template="scenes/parts/Popups"/>
             <object behaviour="MV2InApp MV2Ads"/>)",
          name);
    Seconds(1.1f);
  }
  static bool IsOn(const std::string& card) { return bool(Find<StoreCard>(card).Shown().action); }
  static std::vector<int> Wealth() {
    return {GMS::money, GMS::token, GMS::bronzeMedal, GMS::silverMedal, GMS::goldMedal};
  }
};

// ---------------------------------------------------------------- real money

struct ShopTest : StoreTest {
  Shop shop;
  ShopTest() {
    shop.Start();
    Enter();
  }
};

TEST_F(ShopTest, WhatWasPaidIsThePlayersAndIsWritten) {
  bool none = false;
  struct {
    const char* product;
    std::vector<int> gain;
    bool& isOver;
    const char* written;
  } cases[] = {
      {"15k_money", {15000, 0, 0, 0, 0}, none, nullptr},
      {"1m_money_sub", {3000000, 0, 0, 0, 0}, none, nullptr},
      {"1m_money_ms", {3000000, 0, 0, 0, 0}, none, nullptr},
      {"240_bronze_sub", {0, 0, 240, 0, 0}, none, nullptr},
      {"12_or_ms", {0, 0, 0, 0, 12}, none, nullptr},
      {"bundle_10", {0, 0, 100, 60, 40}, none, nullptr},
      {"bundle_8", {475000, 1602, 0, 0, 5}, GMS::weekEndOfferAlreadyBought, "WeekEndOfferAlreadyBought"},
      {"bundle_6", {1000000, 612, 0, 0, 5}, GMS::limitedOfferAlreadyBought, "LimitedOfferAlreadyBought"},
      {"bundle_13", {50000, 24, 0, 6, 0}, GMS::starterPackAlreadyBought, "StarterPackAlreadyBought"}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.product);
    GMS::totalTimePlayed += 100;
    auto before = Wealth();
    shop.Pay(c.product, c.product);
    auto after = Wealth();
    for (size_t i = 0; i < after.size(); ++i) EXPECT_EQ(after[i] - before[i], c.gain[i]);
    EXPECT_EQ(Preferences::GetInt("Money"), GMS::money);
    EXPECT_EQ(Preferences::GetInt("GoldMedal"), GMS::goldMedal);
    if (c.written) {
      EXPECT_TRUE(c.isOver && Preferences::GetInt(c.written) == 1);
    }
    EXPECT_EQ(Preferences::GetFloat("FirstInAppPurchasedTime"), GMS::firstInAppPurchasedTime);
  }
  EXPECT_TRUE(shop.open.empty());
  EXPECT_LT(GMS::firstInAppPurchasedTime, GMS::totalTimePlayed) << "only the first one counts";
  EXPECT_EQ(GMS::maxMoney, GMS::money);
}

TEST_F(ShopTest, AnOrderIsBookedOnceWhateverHappens) {
  GMS::money = 0;
  shop.Pay("15k_money_sub", "twice");
  shop.Pay("15k_money_sub", "twice");
  EXPECT_EQ(GMS::money, 15000);
  EXPECT_TRUE(shop.open.empty()) << "the shop knows";
  shop.Pay("15k_money_sub", "another");
  EXPECT_EQ(GMS::money, 30000);

  // Paid, and the game has ended: it comes with the next run. Booked, and the shop didn't hear of it: it
  // comes again and is nothing new.
  for (auto [order, money] : {std::pair{"paid", 45000}, {"another", 45000}}) {
    shop.open = {{order, "15k_money_sub"}};
    Enter(order);
    EXPECT_EQ(GMS::money, money);
    EXPECT_TRUE(shop.open.empty());
  }

  shop.Pay("from_a_later_version", "unknown");
  EXPECT_EQ(shop.open.size(), 1) << "a version that knows it can still book it";
  shop.failed("15k_money_sub", "the card was refused");
  shop.failed("15k_money_sub", "");
  EXPECT_EQ(GMS::money, 45000);

  engine::Files::Write(folder / "file", "");
  engine::Preferences::Open(folder / "file");  // It can't be written.
  shop.open.clear();
  shop.Pay("15k_money_sub", "full disk");
  EXPECT_EQ(shop.open.size(), 1) << "the next run books it";
  engine::Preferences::Open("");
}

TEST_F(ShopTest, CardsAskForWhatTheyShow) {
  InApp::Open(InApp::kMoneyPage);
  for (auto [isMegaSale, product] : {std::pair{false, "80k_money_sub"}, {true, "80k_money_ms"}}) {
    GMS::megaSaleOn = isMegaSale;
    InApp::inst->ShowOffers();
    auto& card = Find<StoreCard>("MoneyCard2");
    EXPECT_EQ(card.Shown().price, std::string("EUR ") + product);
    EXPECT_EQ(card.Shown().caption, "EUR 80k_money");
    card.Press();
    EXPECT_EQ(shop.asked.back(), product);
  }
  size_t asked = shop.asked.size();
  GMS::internetConnection = false;
  Find<StoreCard>("MoneyCard2").Press();
  EXPECT_EQ(shop.asked.size(), asked);
  EXPECT_TRUE(GMS::openConnection && Panels::connectionPanel.IsActive());
}

TEST_F(ShopTest, AFailedPurchaseIsReportedButACancelledOneIsNot) {
  InApp::Open(InApp::kMoneyPage);
  auto before = Wealth();
  shop.failed("15k_money_sub", "");
  EXPECT_FALSE(IsShown("purchaseText"));
  shop.failed("15k_money_sub", "declined");
  Seconds(1);
  EXPECT_TRUE(IsShown("purchaseText"));
  EXPECT_TRUE(Says("purchaseText").ends_with("Please try again."));
  Seconds(2);
  EXPECT_FALSE(IsShown("purchaseText"));
  EXPECT_EQ(Wealth(), before);
}

TEST_F(ShopTest, TheMegaSalesBannerLeadsToTheMoneyPacks) {
  GMS::megaSaleOn = true;
  InApp::Open(InApp::kLootPage);
  Seconds(1.1f);
  Find<StoreCard>("StoreBanner").Press();
  Seconds(0.2f);
  EXPECT_EQ(Find<engine::Image>("MoneyTab").color, ColorsAndSprites::accent);
}

TEST_F(ShopTest, OffersFollowTheDate) {
  const char* limited[][2] = {{"bundle_3", "bundle_6"}, {"bundle_9", "bundle_12"}};
  const char* weekEnd[] = {"bundle_2", "bundle_5", "bundle_8", "bundle_11"};
  for (GMS::weekNumber = 1; GMS::weekNumber <= 4; ++GMS::weekNumber) {
    for (GMS::limitedOfferDay = 1; GMS::limitedOfferDay <= 2; ++GMS::limitedOfferDay)
      EXPECT_STREQ(Product::Today(Product::kLimitedOffer).id,
                   limited[(GMS::weekNumber - 1) % 2][GMS::limitedOfferDay - 1]);
    EXPECT_STREQ(Product::Today(Product::kWeekEndOffer).id, weekEnd[GMS::weekNumber - 1]);
  }
  GMS::weekNumber = GMS::limitedOfferDay = 1;
}

// The most urgent one stands beside the strip, and goes when it is over.
TEST_F(ShopTest, TheBannerShowsWhatIsAboutToEnd) {
  InApp::Open(InApp::kFirstPage);
  struct {
    bool &flag, value;
    const char* title;
  } steps[] = {{GMS::megaSaleOn, true, "Mega sale"},
               {GMS::limitedOfferAvailable, true, "Mega sale"},
               {GMS::megaSaleOn, false, "Flash sale"},
               {GMS::isWeekEnd, true, "Flash sale"},
               {GMS::limitedOfferAlreadyBought, true, "Weekend offer"},
               {GMS::isWeekEnd, false, "Starter pack"},
               {GMS::starterPackAlreadyBought, true, "Loot box"}};
  for (auto& step : steps) {
    step.flag = step.value;
    Seconds(26);
    EXPECT_EQ(Find<StoreCard>("StoreBanner").Shown().title, step.title);
  }
}

TEST_F(ShopTest, AnOfferThatEndedWhileTheStoreWasClosedLeavesTheBannerAtOnce) {
  GMS::limitedOfferAvailable = true;
  InApp::Open(InApp::kFirstPage);
  Seconds(2);
  ASSERT_EQ(Find<StoreCard>("StoreBanner").Shown().title, "Flash sale");
  InApp::inst->CloseInApp();
  GMS::limitedOfferAvailable = false;
  InApp::Open(InApp::kFirstPage);
  Seconds(1.1f);
  EXPECT_EQ(Find<StoreCard>("StoreBanner").Shown().title, "Starter pack");
}

TEST_F(StoreTest, AStoreWithoutAShopSaysSoAndOneThatIsOfflineAsksForTheNetwork) {
  GMS::internetConnection = false;
  InApp::Open(InApp::kMoneyPage);
  EXPECT_FALSE(GMS::openConnection) << "it would change nothing";
  EXPECT_TRUE(Find("StoreNote1").activeSelf());
  EXPECT_FALSE(Find("MoneyCard0").activeSelf());
  EXPECT_FALSE(Find("BundleCard0").activeSelf()) << "no offers that nobody can take";
  EXPECT_TRUE(IsOn("RedeemMedalPanel"));
  InApp::inst->CloseInApp();

  Shop shop;
  shop.opens = false;
  InApp::Open(InApp::kMoneyPage);
  EXPECT_TRUE(GMS::openConnection);
  EXPECT_FALSE(Find("StoreNote1").activeSelf());
  EXPECT_EQ(Find<StoreCard>("MoneyCard0").Shown().price, "Offline");
  Seconds(1);
  EXPECT_EQ(engine::Interface::WhyUntouchable(Find("ConnectionPanelAccept")), "");
  shop.opens = true;
  shop.Start();
  Frames(2);
  EXPECT_EQ(Find<StoreCard>("MoneyCard0").Shown().price, "EUR 15k_money_sub") << "it has opened meanwhile";
}

TEST_F(ShopTest, ThePageDecidesTheTab) {
  struct {
    int page;
    const char* tab;
  } cases[] = {{-2, "BundlesTab"}, {4, "MoneyTab"}, {5, "TokensTab"},   {6, "MedalsTab"},
               {10, "LootTab"},    {7, "LootTab"},  {-1, "BundlesTab"}, {3, "BundlesTab"}};
  for (auto& c : cases) {
    InApp::Open(c.page);
    Seconds(0.2f);
    for (auto* tab : {"BundlesTab", "MoneyTab", "TokensTab", "MedalsTab", "LootTab"})
      EXPECT_EQ(Find<engine::Image>(tab).color == ColorsAndSprites::accent, std::string(tab) == c.tab)
          << c.page << " " << tab;
  }
  EXPECT_FALSE(Find("CarsTab").activeSelf()) << "there are none";
}

// ---------------------------------------------------------------- wallets

TEST_F(StoreTest, APaymentIsStoredAndLoggedOrLeadsToWhereTheStoreSellsMore) {
  struct {
    int& wallet;
    const char *key, *name;
    int page;
  } cases[] = {{GMS::money, "Money", "money", InApp::kMoneyPage},
               {GMS::token, "Token", "tokens", InApp::kTokenPage},
               {GMS::silverMedal, "SilverMedal", "silver", InApp::kMedalPage}};
  for (auto& c : cases) {
    c.wallet = 10;
    EXPECT_FALSE(GMS::Spend(c.wallet, 11, "Hat"));
    EXPECT_TRUE(GMS::openDontHaveEnough);
    EXPECT_EQ(InApp::inAppPage, c.page);
    Panels::dontHaveEnoughPanel.Hide();
    EXPECT_TRUE(GMS::Spend(c.wallet, 4, "Hat"));
    EXPECT_FALSE(GMS::openDontHaveEnough);
    EXPECT_EQ(Preferences::GetInt(c.key), 6);
    EXPECT_EQ(std::ranges::count(engine::Log::Lines(), "Hat: -4 " + std::string(c.name) + ", now 6"), 1);
  }
}

// ---------------------------------------------------------------- loot

TEST_F(StoreTest, WhatSlidesPastTakesNoTouches) {
  auto isDim = [] { return engine::Interface::At({640, 360}) == &Find("BlackScreen"); };
  InApp::Open(InApp::kLootPage);
  Seconds(0.2f);
  EXPECT_TRUE(isDim());
  Seconds(1);
  EXPECT_FALSE(isDim());
}

TEST_F(StoreTest, TheCrateCostsMedalsOrNothing) {
  struct {
    bool isFree;
    int medals, left;
    bool opens;
  } cases[] = {{true, 0, 0, true}, {false, 20, 0, true}, {false, 19, 19, false}};
  for (auto& c : cases) {
    GMS::freeRedeemMedal = c.isFree;
    GMS::bronzeMedal = c.medals;
    Loot::Redeem();
    EXPECT_EQ(GMS::openRedeemMedal, c.opens);
    EXPECT_EQ(GMS::openDontHaveEnough, !c.opens);
    EXPECT_EQ(GMS::bronzeMedal, c.left);
    EXPECT_FALSE(GMS::freeRedeemMedal);
    RewardPanel::Pay();
    InstantiatePanel::rewardPanel.Hide();
  }
  EXPECT_EQ(InApp::inAppPage, InApp::kMedalPage);
  Seconds(2);
  EXPECT_NEAR(MyTimeManager::redeem.timeRemaining, 10800, 5);
}

TEST_F(StoreTest, EachKindOfPrizeIsInAThirdOfTheCrates) {
  GMS::stage = 2;
  std::map<std::string, int> found;
  for (int i = 0; i < 900; ++i) {
    GMS::freeRedeemMedal = true;
    GMS::money = GMS::token = GMS::silverMedal = GMS::goldMedal = 0;
    Loot::Redeem();
    RewardPanel::Pay();
    InstantiatePanel::rewardPanel.Hide();
    ++found[GMS::money         ? "money " + std::to_string(GMS::money)
            : GMS::token       ? "tokens " + std::to_string(GMS::token)
            : GMS::silverMedal ? "silver " + std::to_string(GMS::silverMedal)
            : GMS::goldMedal   ? "gold " + std::to_string(GMS::goldMedal)
                               : "boost"];
  }
  EXPECT_EQ(found.size(), 6);
  for (auto [prize, share] : {std::pair{"money 30000", 150},
                              {"money 40000", 150},
                              {"tokens 20", 100},
                              {"silver 3", 100},
                              {"gold 1", 100},
                              {"boost", 300}})
    EXPECT_NEAR(found[prize], share, 50) << prize;
}

// ---------------------------------------------------------------- ads

struct VideoAdTest : StoreTest {
  VideoAds ads;
  VideoAdTest() {
    ads.Start();
    Enter();
  }
  void End(bool seen = true) { ads.ended(Ads::kRewarded, seen); }
};

TEST_F(VideoAdTest, NetworksAreAskedInTurn) {
  auto& asked = ads.asked[Ads::kRewarded];
  EXPECT_EQ(asked, std::vector{1});
  Seconds(50);
  EXPECT_EQ(asked, std::vector{1}) << "it gets its time";
  Seconds(600);
  EXPECT_EQ(asked, (std::vector{1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3})) << "who brings nothing is passed over";

  ads.loaded[3] = ads.loaded[1] = true;
  Seconds(1);
  EXPECT_TRUE(MV2Ads::ShowRewardedAds(MV2Ads::kSafeBox));
  EXPECT_EQ(ads.shown, std::vector{2});
  ads.loaded[3] = false;
  asked.clear();
  Seconds(6);
  EXPECT_EQ(asked, std::vector{2}) << "who shows one can be asked again";
  EXPECT_FALSE(MV2Ads::ShowRewardedAds(MV2Ads::kSafeBox));
}

TEST_F(VideoAdTest, OthersAreAskedOnceTheFirstHasHadItsChance) {
  ads.up[0] = false;
  ads.asked[Ads::kRewarded].clear();
  MV2Ads::ShowRewardedAds(MV2Ads::kNothing);
  Enter("Again");
  EXPECT_TRUE(ads.asked[Ads::kRewarded].empty());
  Seconds(30);
  EXPECT_EQ(ads.asked[Ads::kRewarded], std::vector{2});
}

TEST_F(VideoAdTest, AnAdPaysOnceAndOnlyToItsEnd) {
  InApp::Open(InApp::kLootPage);
  EXPECT_FALSE(IsOn("watchAdPanel"));
  for (bool seen : {false, true}) {
    ads.loaded[0] = ads.loaded[1] = GMS::watchAdAvailable = true;
    Seconds(1.1f);
    ASSERT_TRUE(IsOn("watchAdPanel"));
    GMS::bronzeMedal = GMS::silverMedal = GMS::goldMedal = 0;
    Find<StoreCard>("watchAdPanel").Press();
    Find<StoreCard>("watchAdPanel").Press();
    EXPECT_EQ(ads.shown.size(), seen ? 2 : 1);
    End(seen);
    End();
    RewardPanel::Pay();
    int medals = GMS::bronzeMedal + GMS::silverMedal + GMS::goldMedal;
    EXPECT_TRUE(seen ? medals == 20 || medals == 3 || medals == 1 : medals == 0) << medals;
    EXPECT_EQ(GMS::watchAdAvailable, !seen);
  }
}

TEST_F(VideoAdTest, TheDailyRewardGivesBoostsAndStartsItsCooldown) {
  auto boosts = [] { return GMS::mechanicTuneCount + GMS::tireGripBonusCount + GMS::shiftTimeBonusCount; };
  int before = boosts();
  InApp::Open(InApp::kLootPage);
  ads.loaded[0] = ads.loaded[1] = GMS::freeDailyRewardAvailable = true;
  Seconds(1.1f);
  Find<StoreCard>("freeDailyRewardPanel").Press();
  End();
  RewardPanel::Pay();
  EXPECT_GT(boosts(), before);
  EXPECT_FALSE(GMS::freeDailyRewardAvailable);
  EXPECT_EQ(Preferences::GetInt("FreeDailyRewardIsOnCoolDown"), 1);
}

TEST_F(VideoAdTest, APerkLastsForTenRaces) {
  GMS::sessionForXp = 3, GMS::doubleXpActivated = true;
  ads.loaded[0] = true;
  Panels::watchAdForRacesPanel.Show();
  EXPECT_FALSE(IsOn("PerkCard2")) << "it is on already";
  for (bool seen : {false, true}) {
    ads.loaded[0] = ads.loaded[1] = true;
    Frames(2);
    Find<StoreCard>("PerkCard1").Press();
    Find<StoreCard>("PerkCard0").Press();  // ignored while the ad runs
    End(seen);
    EXPECT_EQ(IsOn("PerkCard1"), !seen);
    EXPECT_EQ(GMS::sessionForBonus, seen ? 10 : 0);
    EXPECT_EQ(GMS::doubleBonusActivated, seen);
  }
  EXPECT_EQ(GMS::sessionForXp, 3);
  EXPECT_EQ(GMS::sessionForMedal, 0);
}

TEST_F(VideoAdTest, TheManagerDoublesPointsOrWaitsAnHour) {
  for (bool seen : {true, false}) {
    ads.loaded[0] = true;
    Panels::mvWatchAdPanel.Show();
    auto panel = Panels::mvWatchAdPanel->Get<MVWatchAdPanel>();
    seen ? panel->AcceptWatchAd() : panel->CloseMVWatchAd();
    if (seen) End();
    EXPECT_FALSE(GMS::openMVWatchAd || Panels::mvWatchAdPanel.IsActive());
    EXPECT_EQ(GMS::mvPointsGainBonus, seen ? 2 : 1);
    EXPECT_EQ(Preferences::GetInt("MVPointsBonusActivation", -1), seen);
    Seconds(2);
    EXPECT_FALSE(GMS::mvWatchAdDone);
  }
}

// ---------------------------------------------------------------- oil and nitro

TEST_F(VideoAdTest, ARefillCostsWhatIsMissing) {
  struct {
    float oil, nitro;
    int price;
  } cases[] = {{70, 0.5f, 10}, {62.5f, 1, 4}, {100, 0.125f, 11}, {0, 0, 24}, {100, 1, 0}};
  Panels::refillPanel.Show();
  auto& panel = *RefillPanel::inst;
  CarNitro::X = 0;
  Seconds(1.1f);
  EXPECT_FALSE(IsOn("payRefillPanel")) << "the next scene refills it for nothing";
  panel.CarNotFull();
  for (auto& c : cases) {
    GMS::oilLife = c.oil;
    CarNitro::X = CarNitro::nitroCapacity * c.nitro;
    panel.Cost();
    std::string price = Find<StoreCard>("payRefillPanel").Shown().price;
    EXPECT_EQ(price.substr(price.rfind('>') + 1), std::to_string(c.price));
  }
  GMS::oilLife = 40;
  ads.loaded[0] = true;
  panel.Cost();
  Find<StoreCard>("watchAdPanel").Press();
  End();
  EXPECT_EQ(GMS::oilLife, 70);
  EXPECT_TRUE(GMS::openRefill);

  for (auto [tokens, oil] : {std::pair{3, 70}, {4, 100}}) {
    GMS::token = tokens;
    panel.Cost();
    panel.RefillOil();
    EXPECT_EQ(GMS::oilLife, oil);
    EXPECT_EQ(GMS::token, oil == 70 ? 3 : 0);
    EXPECT_EQ(GMS::openRefill, oil == 70);
  }
  EXPECT_EQ(InApp::inAppPage, InApp::kTokenPage);
}

// ---------------------------------------------------------------- offers that don't last

TEST_F(ShopTest, OffersAreAnnouncedAndEnd) {
  struct {
    Popup& popup;
    bool &request, &isOn;
    int page;
  } cases[] = {{Panels::limitedOfferPanel, GMS::openLimitedOffer, GMS::limitedOfferAvailable, 3},
               {Panels::starterPackPanel, GMS::openStarterPack, GMS::starterPackAvailable, 3},
               {Panels::weekEndOfferPanel, GMS::openWeekEndOffer, GMS::isWeekEnd, 2},
               {Panels::megaSaleOfferPanel, GMS::openMegaSaleOffer, GMS::megaSaleOn, -1}};
  LimitedOfferPanel::StartFunction();
  GMS::weekEndCurrentChallenger = 3;
  for (auto& c : cases) {
    SCOPED_TRACE(c.popup.path);
    c.isOn = c.request = c.popup.Show();
    Seconds(4);
    EXPECT_TRUE(c.popup.IsActive());
    c.popup->Get<OfferPanel>()->Accept();
    EXPECT_TRUE(GMS::openInApp && !c.request && !c.popup.IsActive());
    EXPECT_EQ(InApp::inAppPage, c.page);
    InApp::inst->CloseInApp();

    c.request = c.popup.Show();
    c.isOn = false;
    if (&c.isOn == &GMS::limitedOfferAvailable) GMS::limitedOfferAlreadyBought = true;
    if (&c.isOn == &GMS::starterPackAvailable) GMS::starterPackAlreadyBought = true;
    Seconds(4);
    EXPECT_FALSE(c.popup.IsActive() || c.request);
  }
  EXPECT_TRUE(GMS::limitedOfferAlreadyShown && GMS::starterPackAlreadyShown && GMS::megaSaleOnlyOnce);
  EXPECT_EQ(GMS::weekEndCurrentChallenger, 1);
  EXPECT_EQ(Preferences::GetInt("LimitedOfferAlreadyShown"), 1);
}

TEST_F(ShopTest, TheDailyOfferIsSeenOnItsPageOnlyWhileItIsAvailable) {
  for (bool isAvailable : {false, true}) {
    GMS::firstInAppPurchased = GMS::hasTriedToCheckToday = isAvailable;
    GMS::firstInAppPurchasedTime = -361;
    Frame();
    for (int page : {InApp::kMoneyPage, InApp::kMedalPage}) InApp::Open(page);
    EXPECT_EQ(Preferences::GetInt("DailyOfferAlreadyCheckedInApp"), isAvailable);
    EXPECT_EQ(Preferences::GetInt("DailyOfferMedalAlreadyCheckedInApp"), isAvailable);
    EXPECT_FALSE(GMS::dailyOfferTokenAlreadyCheckedInApp);
  }
}

TEST_F(StoreTest, TheMechanicOffersBoostsAfterThreeLossesWhereThereIsAShop) {
  struct {
    bool hasShop;
    int losses, boosts;
    bool isOffered;
  } cases[] = {{false, 3, 0, false}, {true, 2, 0, false}, {true, 3, 1, false}, {true, 3, 0, true}};
  for (auto& c : cases) {
    setenv("MV2_SHOP", c.hasShop ? "test" : "", 1);
    GMS::losingStreak = c.losses, GMS::mechanicTuneCount = c.boosts;
    Scene(R"(<use template="scenes/parts/Popups"/>)", "MainMenu");
    Seconds(2);
    EXPECT_EQ(Find<engine::Animator>("MechanicTunePanel").GetBool("Show"), c.isOffered)
        << c.losses << c.boosts;
  }
  GMS::mechanicTuneCount = 99;
  Frame();
  EXPECT_FALSE(IsShown("AcceptMechanicTune"));
  Find<MechanicTunePanel>("MechanicTunePanel").AcceptMechanicTune();
  EXPECT_TRUE(!GMS::openMechanicTune && Panels::inAppPanel.IsActive());
}

// ---------------------------------------------------------------- boards in the scenes

TEST_F(StoreTest, BoardsOpenOnceThereIsSomethingToSee) {
  struct Boards : platform::BillboardService2 {
    bool IsSessionStarted() const override { return !players.empty(); }
    void OpenSession(const std::string&, const Player& player, const engine::Camera&) override {
      players.push_back(player);
    }
    void RegisterCamera(const engine::Camera&) override { ++scenes; }
    std::vector<Player> players;
    int scenes = 0;
  } boards;
  Boards::Use(&boards);
  GMS::adsConsent = false;
  GMS::language = 2;
  auto enter = [](const char* name) {
    Scene(R"(<object behaviour="MyBillboard2Script"/><camera name="Main Camera" tag="MainCamera"/>)", name);
    Frames(3);
  };
  GMS::internetConnection = false;
  enter("Offline");
  EXPECT_TRUE(boards.players.empty());
  GMS::internetConnection = true;
  Frames(3);
  ASSERT_EQ(boards.players.size(), 1);
  EXPECT_EQ(boards.players[0].language, 34);
  EXPECT_FALSE(boards.players[0].mayCollectData);
  enter("Next");
  EXPECT_EQ(boards.players.size(), 1);
  EXPECT_EQ(boards.scenes, 1);
  Boards::Use(nullptr);
}

TEST_F(StoreTest, PostersAppearWithTheirServiceAndAtTheirDistance) {
  for (bool isQuarterMile : {true, false}) {
    GMS::quarterMile = isQuarterMile;
    Scene(R"(<camera name="Main Camera" tag="MainCamera" behaviour="StartSession"/>
             <use name="First" template="UI/Billboards/Service1"/><use name="Far" template="UI/Billboards/HalfMile"/>)");
    Frames(2);
    auto hasPoster = [](const char* name) { return FindNear(Find(name), "posterFace")->activeInHierarchy(); };
    EXPECT_EQ(hasPoster("Far"), !isQuarterMile);
    EXPECT_EQ(hasPoster("First"), !isQuarterMile) << "service 1 starts only after the first round";
    platform::BillboardService1::Get().Initialize({});
  }
  using engine::Vec2;
  EXPECT_EQ(MenuUnitClickHandler::GeneratePositionPoint({-100, 50}, {200, 100}, Vec2(0.5f)), Vec2(0, 0));
  EXPECT_EQ(MenuUnitClickHandler::GeneratePositionPoint({100, 50}, {200, 100}, Vec2(0)), Vec2(0.5f));
}
}  // namespace
