#pragma once
#include <span>
#include <string>

#include "game/career/rewards.h"
#include "game/store/store_card.h"

namespace game {
// What the store sells for real money: packs of one currency, and bundles of several.
struct Product {
  enum Kind { kMoney, kTokens, kMedals, kSpecialOffer, kWeekEndOffer, kLimitedOffer, kStarterPack };

  Kind kind;
  const char* id;         // The product id in the shop.
  const char* title;      // A text key.
  const char* fullPrice;  // The product id whose price is shown struck through.
  Reward contents[3];
  int usually = 0;  // For packs: the amount that the same price buys in the smallest packs.

  bool IsPack() const { return kind <= kMedals; }
  std::string Offered() const;  // Returns the id to buy. Discounted packs have their own ids.
  bool IsOffered() const;       // Whether it is on sale now.
  int Discount() const;         // percent
  void Grant() const;           // Gives the contents and ends a timed offer.
  StoreCard::Offer Card() const;

  static const Product* Find(const std::string& id);  // Accepts discounted ids too.
  static std::span<const Product> All(Kind kind);
  static const Product& Today(Kind kind);  // Returns today's variant of a timed offer.
};
}  // namespace game
