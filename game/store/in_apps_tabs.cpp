/*
 * Keeps the store's tabs and the scrolling strip in step. Open moves the strip to a section, while
 * Frame works the other way and finds the section that a scroll has reached. Both end in Choose,
 * which colours the tabs and tells InApp, whose instance must exist, that the section was seen.
 */
#include "game/store/in_apps_tabs.h"

#include <algorithm>
#include <ranges>

#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"
#include "game/store/loot.h"
#include "game/store/mv2_in_app.h"
#include "game/tutorial/tutorial_home_panel.h"

namespace game {
using Guide = TutorialHomePanel;
BEHAVIOUR(InApps_Tabs, ShowSection)
BEHAVIOUR(InAppPage)

float InApps_Tabs::Start(int section) const { return sections[size_t(section)]->rectangle->layoutPosition.x; }

void InApps_Tabs::RefreshPosition() {
  for (size_t i = 0; i < sections.size(); ++i) {
    // The first child is the title. Counted as a card, it would keep an empty section on show.
    auto afterTitle = sections[i]->Children() | std::views::drop(1);
    bool hasCards = std::ranges::any_of(afterTitle, [](auto* card) { return card->activeSelf(); });
    GMS::SetActiveSafe(sections[i], hasCards);
    GMS::SetActiveSafe(tabs[i]->object(), hasCards);
  }
  strip->content->object().Get<engine::LayoutGroup>()->Rebuild();
}

void InApps_Tabs::Open(int section) {
  auto& content = *strip->content;
  float most = std::max(content.Size().x - strip->object().rectangle->Size().x, 0.f);
  int first = sections[kBundles]->activeSelf() ? kBundles : kMoney;
  // Stops at the strip's end: a section 900 beyond the first, with only 600 left to scroll, gives
  // -600.
  content.anchoredPosition.x = -std::min(Start(section) - Start(first), most);
  strip->velocity = {0, 0};
  // Keeps Frame from taking this jump for a scroll. Near the end, where the strip stops short, it
  // could otherwise choose an earlier tab.
  lastPlace = -content.anchoredPosition.x;
  Choose(section);
}

void InApps_Tabs::ShowSection(int section) {
  GameSounds::EntrySound();
  Open(section);
}

// The highlighted tab follows the strip when the player scrolls it.
void InApps_Tabs::Frame() {
  // A section counts as reached from this far away. Without a shop the sections are narrower than that.
  float ahead = MV2InApp::HasShop() ? 347 : 160;
  float place = -strip->content->anchoredPosition.x;
  if (place == lastPlace) return;
  lastPlace = place;
  int reached = 0;
  for (int i = 0; i < int(sections.size()); ++i)
    if (sections[size_t(i)]->activeSelf() && Start(i) - ahead <= place) reached = i;
  if (reached != current) Choose(reached);
}

void InApps_Tabs::Choose(int section) {
  current = section;
  for (int i = 0; i < int(tabs.size()); ++i)
    tabs[size_t(i)]->color = ColorsAndSprites::selectionColors[i == section];
  InApp::inst->SectionBeingChecked(section);
  if (section == kLoot && Guide::IsAt(Guide::kRedeem) && !Guide::inst->redeemDone) {
    Guide::inst->redeemButton = true;
    Guide::inst->AcceptButton();
  }
}

void InApps_Tabs::RefreshNotifications() { lootNotificationText->text = std::to_string(Loot::UnseenCount()); }

void InAppPage::Frame() {
  bool panelOn = InApp::inAppPage == number;
  // While the store is closed the last state stays.
  if (GMS::openInApp) object().Get<engine::Animator>()->SetBool("Show", panelOn);
}
}  // namespace game
