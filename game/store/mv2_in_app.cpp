#include "game/store/mv2_in_app.h"

#include <algorithm>
#include <utility>

#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/hub/shared/gms_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/check_for_internet_script.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"
#include "game/store/product.h"

namespace game {
using engine::Log, engine::Preferences, platform::Payments;
BEHAVIOUR(MV2InApp)

namespace {
constexpr const char* kBooked = "BookedOrders";  // One order id per line.
constexpr size_t kRemembered = 4000;             // In characters. A shop repeats only recent orders.
}  // namespace

// ---------------------------------------------------------------- the shop

void MV2InApp::Enabled() {
  auto& shop = Payments::Get();
  shop.completed = PurchaseCompletedHandler;
  shop.failed = PurchaseFailedHandler;
  connection = CheckForInternetScript::internetIsAvailable.Add(InitializeInAppPurchaseModule);
}

void MV2InApp::Disabled() {
  auto& shop = Payments::Get();
  shop.completed = nullptr;
  shop.failed = nullptr;
  CheckForInternetScript::internetIsAvailable.Remove(connection);
}

void MV2InApp::InitializeInAppPurchaseModule() {
  if (GMS::logoScene || IsInitialized()) return;
  Log::Info("Initalise inAppPurchasing with internet action");
  Payments::Get().Start();
}

// What was paid before the game ended comes as soon as the shop is open again.
void MV2InApp::Frame() {
  if (IsInitialized() == std::exchange(wasReady, IsInitialized())) return;
  CheckPrices();
  if (wasReady) Payments::Get().Restore();
}

std::string MV2InApp::CurrencyPrice(const std::string& product) {
  if (!IsInitialized()) return "";
  auto price = Payments::Get().PriceOf(product);
  return price.currency + " " + price.amount;
}

std::string MV2InApp::RenameTitle(std::string title) {
  constexpr std::string_view kGameName = " (Mirovane 2)";
  for (size_t at; (at = title.find(kGameName)) != title.npos;) title.erase(at, kGameName.size());
  return title;
}

void MV2InApp::CheckPrices() {
  if (auto store = InApp::inst) store->ShowOffers();
}

// ---------------------------------------------------------------- buying

void MV2InApp::Buy(const Product& product) { Payments::Get().Buy(product.Offered()); }

// Everything that belongs to an order is written at once, and only then does the shop hear of it: wherever
// the game ends in between, the order is booked once.
void MV2InApp::PurchaseCompletedHandler(const Payments::Order& order) {
  std::string booked = Preferences::GetString(kBooked, "\n");
  if (booked.find("\n" + order.id + "\n") == booked.npos) {
    auto* product = Product::Find(order.product);
    if (!product) return Log::Error("Nobody knows what was bought: " + order.product);
    Log::Info("Another_Sample_Product was purchased. The user should be granted it now.");
    product->Grant();
    booked += order.id + "\n";
    Preferences::SetString(kBooked, booked.substr(booked.size() - std::min(booked.size(), kRemembered)));
    GMS::CheckMaxCurrency();
    SaveFirstInAppPurchased();
    ThankYouForYourPurchase();
  }
  if (Preferences::Flush()) Payments::Get().Booked(order);
}

void MV2InApp::SaveFirstInAppPurchased() {
  if (GMS::firstInAppPurchased) return;
  GMS::firstInAppPurchasedTime = GMS::totalTimePlayed;
  GMS::firstInAppPurchased = true;
  GMS::SaveFirstInAppPurchase();
}

void MV2InApp::ThankYouForYourPurchase() {
  if (!GMS::logoScene && !GMS::startGameScene) GameSounds::CongratulationSound();
  if (auto bar = GMSPanel::inst) bar->RefreshMaintenance();
  if (auto store = InApp::inst; store && GMS::openInApp) store->ThankYou();
  MV2AchievementsAndLeaderboards::AchievementsInApp();
}

void MV2InApp::PurchaseFailedHandler(const std::string& product, const std::string& reason) {
  Log::Info("The purchase of product " + product + " has failed. " + reason);
  if (auto store = InApp::inst; store && GMS::openInApp && !reason.empty()) store->PurchaseFailed();
}
}  // namespace game
