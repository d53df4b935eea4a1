#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "platform/payments.h"

namespace game {
struct Product;

// The game's side of the shop for real money: it asks for a product and books what was paid, once.
class MV2InApp : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2InApp> inst;

  static bool HasShop() { return platform::Payments::Get().Exists(); }  // open or not
  static bool IsInitialized() { return platform::Payments::Get().IsReady(); }
  static void InitializeInAppPurchaseModule();
  static void Buy(const Product& product);
  static std::string CurrencyPrice(
      const std::string& product);  // "EUR 1.99"; nothing while the shop is closed
  void CheckPrices();               // the store shows them anew

  void Created() override { inst = this; }
  void Enabled() override;
  void Disabled() override;
  void Frame() override;

 private:
  static void PurchaseCompletedHandler(const platform::Payments::Order& order);
  static void PurchaseFailedHandler(const std::string& product, const std::string& reason);
  static void ThankYouForYourPurchase();
  static void SaveFirstInAppPurchased();
  bool wasReady = false;
  int connection = 0;  // listens for it
};
}  // namespace game
