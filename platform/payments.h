#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// A shop for real money. An order stays open until the game says that it has booked it; until then the shop
// brings it again, also in a later run. The desktop has none.
class Payments : public StartedService<Payments> {
 public:
  struct Order {
    std::string id, product;
  };
  struct Price {
    std::string currency, amount;  // "EUR", "1.99"
  };

  std::function<void(const Order&)> completed;  // paid
  // `reason` is empty when the player has changed his mind.
  std::function<void(const std::string& product, const std::string& reason)> failed;

  virtual bool Exists() const { return false; }  // on this device, ready or not
  virtual Price PriceOf(const std::string& product) const { return {}; }
  virtual void Buy(const std::string& product) {
    if (failed) failed(product, "there is no shop here");
  }
  virtual void Restore() {}  // brings the open orders
  virtual void Booked(const Order& order) {}
};
}  // namespace platform
