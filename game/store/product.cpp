#include "game/store/product.h"

#include <algorithm>

#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/store/mv2_in_app.h"

namespace game {
namespace {
using enum Product::Kind;

constexpr Reward Money(int amount) { return {Reward::kMoney, amount}; }
constexpr Reward Tokens(int amount) { return {Reward::kTokens, amount}; }
constexpr Reward Bronze(int amount) { return {Reward::kBronze, amount}; }
constexpr Reward Silver(int amount) { return {Reward::kSilver, amount}; }
constexpr Reward Gold(int amount) { return {Reward::kGold, amount}; }

constexpr Product Pack(Product::Kind kind, const char* id, const char* title, Reward content,
                       int usually = 0) {
  return {kind, id, title, id, {content}, usually};
}
constexpr const char *kSpecialTitle = "SpecialOfferTitleText", *kWeekEndTitle = "WeekEndOffers",
                     *kFlashTitle = "FlashSaleTitleText", *kFlashPrice = "bundle_3f_6f_9f_12f";

// The table is sorted by kind, and within a kind by number.
constexpr Product kProducts[] = {
    Pack(Product::kMoney, "15k_money", "15MoneyTitleText", Money(15000)),
    Pack(Product::kMoney, "35k_money", "35MoneyTitleText", Money(35000), 30000),
    Pack(Product::kMoney, "80k_money", "80MoneyTitleText", Money(80000), 60000),
    Pack(Product::kMoney, "175k_money", "175MoneyTitleText", Money(175000), 120000),
    Pack(Product::kMoney, "457k_money", "457MoneyTitleText", Money(457000), 300000),
    Pack(Product::kMoney, "1m_money", "1MMoneyTitleText", Money(3000000), 600000),
    Pack(Product::kTokens, "52_tokens", "52TokensTitleText", Tokens(52)),
    Pack(Product::kTokens, "122_tokens", "122TokensTitleText", Tokens(122), 104),
    Pack(Product::kTokens, "280_tokens", "280TokensTitleText", Tokens(280), 200),
    Pack(Product::kTokens, "612_tokens", "612TokensTitleText", Tokens(612), 416),
    Pack(Product::kTokens, "1602_tokens", "1602TokensTitleText", Tokens(1602), 1040),
    Pack(Product::kTokens, "3500_tokens", "3500TokensTitleText", Tokens(3500), 2000),
    Pack(Product::kMedals, "100_bronze", "100BronzeTitleText", Bronze(100)),
    Pack(Product::kMedals, "240_bronze", "240BronzeTitleText", Bronze(240), 200),
    Pack(Product::kMedals, "10_argent", "10SilverTitleText", Silver(10)),
    Pack(Product::kMedals, "24_argent", "24SilverTitleText", Silver(24), 20),
    Pack(Product::kMedals, "5_or", "5GoldTitleText", Gold(5)),
    Pack(Product::kMedals, "12_or", "12GoldTitleText", Gold(12), 10),

    {kSpecialOffer, "bundle_1", kSpecialTitle, "bundle_1f_2f_5f", {Money(475000), Tokens(1602), Silver(10)}},
    {kSpecialOffer, "bundle_4", kSpecialTitle, "bundle_4f_7f_10f", {Money(175000), Tokens(1602), Silver(20)}},
    {kSpecialOffer, "bundle_7", kSpecialTitle, "bundle_4f_7f_10f", {Money(475000), Tokens(612), Silver(20)}},
    {kSpecialOffer, "bundle_10", kSpecialTitle, "bundle_4f_7f_10f", {Bronze(100), Silver(60), Gold(40)}},
    {kWeekEndOffer, "bundle_2", kWeekEndTitle, "bundle_1f_2f_5f", {Money(175000), Tokens(1602), Gold(10)}},
    {kWeekEndOffer, "bundle_5", kWeekEndTitle, "bundle_1f_2f_5f", {Money(475000), Tokens(612), Gold(10)}},
    {kWeekEndOffer, "bundle_8", kWeekEndTitle, "bundle_8f", {Money(475000), Tokens(1602), Gold(5)}},
    {kWeekEndOffer, "bundle_11", kWeekEndTitle, "bundle_11f", {Money(475000), Tokens(1602), Silver(20)}},
    {kLimitedOffer, "bundle_3", kFlashTitle, kFlashPrice, {Money(475000), Tokens(1602), Gold(10)}},
    {kLimitedOffer, "bundle_6", kFlashTitle, kFlashPrice, {Money(1000000), Tokens(612), Gold(5)}},
    {kLimitedOffer, "bundle_9", kFlashTitle, kFlashPrice, {Money(175000), Tokens(3500), Gold(10)}},
    {kLimitedOffer, "bundle_12", kFlashTitle, kFlashPrice, {Money(1000000), Tokens(612), Gold(10)}},
    {kStarterPack, "bundle_13", "StarterPackTitleText", "bundle_13f", {Money(50000), Tokens(24), Silver(6)}}};
}  // namespace

std::string Product::Offered() const {
  return IsPack() ? std::string(id) + (GMS::megaSaleOn ? "_ms" : "_sub") : id;
}

const Product* Product::Find(const std::string& name) {
  for (auto& one : kProducts)
    if (name == one.id ||
        (one.IsPack() && (name == std::string(one.id) + "_ms" || name == std::string(one.id) + "_sub")))
      return &one;
  return nullptr;
}

std::span<const Product> Product::All(Kind kind) {
  auto all = std::ranges::equal_range(kProducts, kind, {}, &Product::kind);
  return {all.begin(), all.end()};
}

const Product& Product::Today(Kind kind) {
  int number = 0;
  if (kind == kWeekEndOffer) number = GMS::weekNumber - 1;
  if (kind == kLimitedOffer) number = (GMS::limitedOfferDay != 1) + (GMS::weekNumber % 2 ? 0 : 2);
  return All(kind)[size_t(number)];
}

bool Product::IsOffered() const {
  switch (kind) {
    case kWeekEndOffer:
      return GMS::isWeekEnd && !GMS::weekEndOfferAlreadyBought;
    case kLimitedOffer:
      return GMS::limitedOfferAvailable && !GMS::limitedOfferAlreadyBought;
    case kStarterPack:
      return GMS::starterPackAvailable && !GMS::starterPackAlreadyBought;
    default:
      return true;
  }
}

int Product::Discount() const {
  switch (kind) {
    case kSpecialOffer:
      return 0;
    case kWeekEndOffer:
      return 75;
    case kLimitedOffer:
      return 90;
    case kStarterPack:
      return 70;
    default:
      return !GMS::megaSaleOn ? 50 : this - All(kind).data() < 3 ? 60 : 75;
  }
}

void Product::Grant() const {
  for (auto& content : contents) content.Collect(id);
  switch (kind) {
    case kWeekEndOffer:
      GMS::weekEndOfferAlreadyBought = true;
      return GMS::SaveWeekEndSale();
    case kLimitedOffer:
      GMS::limitedOfferAlreadyBought = true;
      GMS::openLimitedOffer = false;
      return GMS::SaveLimitedOffer();
    case kStarterPack:
      GMS::starterPackAlreadyBought = true;
      GMS::openStarterPack = false;
      return GMS::SaveStarterPack();
    default:
      break;
  }
}

// ---------------------------------------------------------------- in the store

namespace {
void BuyWithMoney(const Product& product) {
  GameSounds::EntrySound();
  if (GMS::internetConnection)
    MV2InApp::Buy(product);
  else
    InstantiatePanel::connectionPanel.Show();
}
}  // namespace

StoreCard::Offer Product::Card() const {
  bool isOpen = MV2InApp::IsInitialized();
  StoreCard::Offer card{.title = Tr(title)};
  int number = int(this - All(kind).data());
  int pile = !IsPack()         ? 1
             : kind == kMedals ? 2 + number % 2 * 2
                               : number + 1;  // Larger packs show more icons.
  for (auto& content : contents) {
    if (content.amount == 0) continue;
    card.contents += (IsPack() ? "<size=44>" : card.contents.empty() ? "" : "\n") + content.Text();
    card.pictures.insert(card.pictures.end(), size_t(pile),
                         {content.Icon(), ColorsAndSprites::rewardFontColor[content.category]});
  }
  if (usually) card.usually = "<sprite=" + contents[0].Icon() + ">" + GMS::CurrencyFormat(usually);
  if (kind == kLimitedOffer) card.timeLeft = &MyTimeManager::limitedOffer.timeRemaining;
  if (kind == kStarterPack) card.timeLeft = &MyTimeManager::starterPack.timeRemaining;
  card.hurry = 1800;

  card.price = isOpen ? MV2InApp::CurrencyPrice(Offered()) : Tr("Offline");
  card.caption = MV2InApp::CurrencyPrice(fullPrice);
  card.isReduced = true;
  card.action = [this] { BuyWithMoney(*this); };
  if (int discount = Discount()) {
    bool isMegaSale = IsPack() && GMS::megaSaleOn;
    // The top bar's badge leads to the daily offer: one pack of medals, another one each day.
    bool isDaily = kind == kMedals && GMS::dailyOfferAvailable && number == GMS::day % int(All(kind).size());
    card.header = Tr(isMegaSale ? "MegaSaleTitleText" : isDaily ? "DailyOfferText" : "SaleText");
    card.headerColor = ColorsAndSprites::headersColors[IsPack() && !isMegaSale && !isDaily ? 2 : 0];
    card.discount = std::to_string(discount) + "%<size=14> " + Tr("DiscountText");
  }
  return card;
}
}  // namespace game
