#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// The tabs of the store, one for each section of the strip below them.
class InApps_Tabs : public engine::Behaviour {
 public:
  enum Section { kBundles, kMoney, kTokens, kMedals, kCars, kLoot };

  void Open(int section);
  void ShowSection(int section);  // its tab was touched
  void RefreshPosition();         // cards have come or gone: a section without any has no tab
  void RefreshNotifications();
  int Current() const { return current; }

  void Frame() override;

 private:
  engine::Wired<engine::ScrollView> strip{this, "StoreStrip"};
  engine::WiredList<engine::Object> sections{this, "StoreSections"};
  engine::WiredList<engine::Image> tabs{this, "StoreTabs"};
  engine::Wired<engine::Text> lootNotificationText{this, "lootNotificationText"};
  int current = -1;
  float lastPlace = 0;  // of the strip

  float Start(int section) const;
  void Choose(int section);
};
}  // namespace game
