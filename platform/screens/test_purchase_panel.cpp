#include "platform/screens/test_purchase_panel.h"

#include <utility>

namespace platform {
BEHAVIOUR(TestPurchasePanel, Answer)

void TestPurchasePanel::Ask(const std::string& price, std::function<void(bool)> answered) {
  auto& panel = Create<TestPurchasePanel>("TestPurchase");
  panel.priceText->text = price;
  panel.answered = std::move(answered);
}

void TestPurchasePanel::Answer(bool isConfirmed) {
  Close();
  if (auto tell = std::exchange(answered, nullptr)) tell(isConfirmed);
}
}  // namespace platform
