#include "platform/payments.h"

#include <random>

#include "platform/data_file.h"
#include "platform/screens/test_purchase_panel.h"

namespace platform {
namespace {
std::string OpenOrdersFile() { return engine::Files::Data("orders.json"); }
}  // namespace

Payments::Price Payments::PriceOf(const std::string& product) const {
  static const auto prices = ReadJson(engine::Files::Content("shop.json"));
  return {TextAt(prices, "currency"), TextAt(prices, product)};
}

void Payments::Buy(const std::string& product) {
  auto fail = [this, product](const std::string& reason) {
    if (failed) failed(product, reason);
  };
  auto price = PriceOf(product);
  if (!IsReady() || price.amount.empty()) return fail("it isn't sold here");
  TestPurchasePanel::Ask(price.currency + " " + price.amount, [this, product, fail](bool isConfirmed) {
    if (!isConfirmed) return fail("");
    std::random_device random;
    auto orders = ReadJson(OpenOrdersFile());
    orders[std::to_string(random()) + "-" + std::to_string(random())] = product;
    if (!WriteJson(OpenOrdersFile(), orders)) return fail("the order can't be written");
    Restore();
  });
}

void Payments::Restore() {
  auto orders = ReadJson(OpenOrdersFile());
  for (auto& order : orders.items())
    if (completed) completed({order.key(), TextAt(orders, order.key())});
}

void Payments::Booked(const Order& order) {
  auto orders = ReadJson(OpenOrdersFile());
  if (orders.erase(order.id)) WriteJson(OpenOrdersFile(), orders);
}
}  // namespace platform
