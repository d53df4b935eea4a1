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

  static bool HasShop() { return platform::Payments::Get().Exists(); }  // It may not be ready yet.
  static bool IsInitialized() { return platform::Payments::Get().IsReady(); }
  static void InitializeInAppPurchaseModule();
  static void Buy(const Product& product);
  // Returns a text such as "EUR 1.99", or an empty one while the shop is closed.
  static std::string CurrencyPrice(const std::string& product);
  static std::string RenameTitle(std::string title);  // Removes the game's name, which app stores append.
  void CheckPrices();                                 // Refreshes the cards of the store.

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
  int connection = 0;  // The subscription to internetIsAvailable.
};
}  // namespace game
