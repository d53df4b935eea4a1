#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// The tabs of the store, one for each section of the strip below them.
class InApps_Tabs : public engine::Behaviour {
 public:
  enum Section { kBundles, kMoney, kTokens, kMedals, kCars, kLoot };

  void Open(int section);
  void ShowSection(int section);  // Called by the tab buttons.
  void RefreshPosition();         // Call it when cards come or go. It hides empty sections and their tabs.
  void RefreshNotifications();
  int Current() const { return current; }

  void Frame() override;

 private:
  engine::Wired<engine::ScrollView> strip{this, "StoreStrip"};
  engine::WiredList<engine::Object> sections{this, "StoreSections"};
  engine::WiredList<engine::Image> tabs{this, "StoreTabs"};
  engine::Wired<engine::Text> lootNotificationText{this, "lootNotificationText"};
  int current = -1;
  float lastPlace = 0;  // The strip's scroll position in the last frame.

  float Start(int section) const;
  void Choose(int section);
};

// Shows its object while the store is open on the page with its number.
class InAppPage : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  engine::Setting<int> number{this, "number"};
};
}  // namespace game
