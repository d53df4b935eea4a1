#pragma once
#include <functional>
#include <string>

#include "platform/screens/screen.h"

namespace platform {
// The question that the test shop asks where a real one would take the money.
class TestPurchasePanel : public Screen {
 public:
  static void Ask(const std::string& price, std::function<void(bool isConfirmed)> answered);
  void Answer(bool isConfirmed);

 private:
  engine::Wired<engine::Text> priceText{this, "testPriceText"};
  std::function<void(bool)> answered;
};
}  // namespace platform
