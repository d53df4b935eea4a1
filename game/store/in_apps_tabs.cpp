#include "game/store/in_apps_tabs.h"

#include <algorithm>
#include <utility>

#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/loot.h"
#include "game/store/store_card.h"
#include "game/tutorial/tutorial_home_panel.h"

namespace game {
using Guide = TutorialHomePanel;
BEHAVIOUR(InApps_Tabs, ShowSection)

float InApps_Tabs::Start(int section) const { return sections[size_t(section)]->rectangle->layoutPosition.x; }

void InApps_Tabs::RefreshPosition() {
  for (size_t i = 0; i < sections.size(); ++i) {
    auto cards = sections[i]->GetAllInChildren<StoreCard>();
    bool hasCards = std::ranges::any_of(cards, [](auto& card) { return card->object().activeSelf(); });
    GMS::SetActiveSafe(sections[i], hasCards);
    GMS::SetActiveSafe(tabs[i]->object(), hasCards);
  }
  strip->content->object().Get<engine::LayoutGroup>()->Rebuild();
}

void InApps_Tabs::Open(int section) {
  auto& content = *strip->content;
  float most = std::max(content.Size().x - strip->object().rectangle->Size().x, 0.f);
  content.anchoredPosition.x = -std::min(Start(section) - Start(kBundles), most);
  strip->velocity = {0, 0};
  lastPlace = -content.anchoredPosition.x;
  Choose(section);
}

void InApps_Tabs::ShowSection(int section) {
  GameSounds::EntrySound();
  Open(section);
  if (section == kLoot && Guide::inst && !Guide::inst->redeemDone) {
    Guide::inst->redeemButton = true;
    Guide::Done(Guide::kRedeem);
  }
}

// It can be moved by hand, too.
void InApps_Tabs::Frame() {
  constexpr float kAhead = 347;  // so near a section counts as reached
  float place = -strip->content->anchoredPosition.x;
  if (place == lastPlace) return;
  lastPlace = place;
  int reached = 0;
  for (int i = 0; i < int(sections.size()); ++i)
    if (sections[size_t(i)]->activeSelf() && Start(i) - kAhead <= place) reached = i;
  if (reached != current) Choose(reached);
}

void InApps_Tabs::Choose(int section) {
  current = section;
  for (int i = 0; i < int(tabs.size()); ++i)
    tabs[size_t(i)]->color = ColorsAndSprites::selectionColors[i == section];
  if (section == kLoot) Loot::Seen();
  if (section == kMedals && !std::exchange(GMS::dailyOfferMedalAlreadyCheckedInApp, true))
    GMS::SaveDailySale();
  RefreshNotifications();
  if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
}

void InApps_Tabs::RefreshNotifications() { lootNotificationText->text = std::to_string(Loot::UnseenCount()); }
}  // namespace game
