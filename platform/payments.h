#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// A shop for real money. An order stays open until the game says that it has booked it; until then the shop
// delivers it again, also in a later run. The desktop has a shop only with MV2_SHOP=test: its prices come
// from content/shop.json, and nothing is charged.
class Payments : public StartedService<Payments> {
 public:
  struct Order {
    std::string id, product;
  };
  struct Price {
    std::string currency, amount;  // "EUR", "1.99"
  };

  std::function<void(const Order&)> completed;  // Called when an order has been paid.
  // `reason` is empty when the player has cancelled.
  std::function<void(const std::string& product, const std::string& reason)> failed;

  void Start() override { state = Exists() ? kReady : kUnavailable; }
  virtual bool Exists() const { return Environment("MV2_SHOP") == "test"; }  // It may not be ready yet.
  virtual Price PriceOf(const std::string& product) const;
  virtual void Buy(const std::string& product);
  virtual void Restore();  // Delivers the open orders again.
  virtual void Booked(const Order& order);
};
}  // namespace platform
