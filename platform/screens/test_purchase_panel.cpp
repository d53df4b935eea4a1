#include "platform/screens/test_purchase_panel.h"

#include <utility>

#include "engine/scene/templates.h"

namespace platform {
BEHAVIOUR(TestPurchasePanel, Answer)

void TestPurchasePanel::Ask(const std::string& price, std::function<void(bool)> answered) {
  auto screen = engine::Templates::Create("UI/Desktop/TestPurchase");
  screen->GetInChildren<engine::Animator>()->Play();
  auto panel = screen->Get<TestPurchasePanel>();
  panel->priceText->text = price;
  panel->answered = std::move(answered);
}

void TestPurchasePanel::Answer(bool isConfirmed) {
  object().Destroy();
  if (auto tell = std::exchange(answered, nullptr)) tell(isConfirmed);
}
}  // namespace platform
