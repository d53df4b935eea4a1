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
  const char* id;         // its name in the shop
  const char* title;      // key
  const char* fullPrice;  // what stands there for the price that is struck through
  Reward contents[3];
  int usually = 0;  // packs: so much would the same money buy in the smallest ones

  bool IsPack() const { return kind <= kMedals; }
  std::string Offered() const;  // packs are sold cheaper under names of their own
  bool IsOffered() const;       // now
  int Discount() const;         // percent
  void Grant() const;           // all of it, and its offer is over
  StoreCard::Offer Card() const;

  static const Product* Find(const std::string& id);  // by any of its names
  static std::span<const Product> All(Kind kind);
  static const Product& Today(Kind kind);  // of the offers that change with the date
};
}  // namespace game
