#include "game/career/zone.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/planet.h"
#include "game/career/requirement_script.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/my_ui_check_visibility.h"
#include "game/opponent/opponent.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/game_sounds.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_main_menu_panel.h"

namespace game {
using engine::Ref, engine::Vec3;
BEHAVIOUR(Zone, Select, PurchaseTier)
BEHAVIOUR(ZoneEvent, Enter)

Ref<Zone> Zone::OfTier(int tier) {
  for (auto& zone : engine::World::FindAll<Zone>(true))
    if (zone->tier == tier) return zone;
  return {};
}

bool Zone::IsOffered() const {
  bool isBought = tier > 0 || stage < 6 || (stage == 6 ? GMS::hasUnlockTier6 : GMS::hasUnlockTier7);
  return stage <= GMS::maxStage && isBought;
}

bool Zone::IsForSale() const {
  return (tier == 6 && !GMS::hasUnlockTier6) || (tier == 7 && !GMS::hasUnlockTier7);
}

void Zone::SetOpen(bool value) {
  using Colors = ColorsAndSprites;
  GMS::SetActiveSafe(events, value);
  GMS::SetActiveSafe(lock, !value);
  lockText->text =
      IsForSale() ? Tr("ZoneLockToPurchase") : RequirementScript::CheckForRequirementStageString(tier - 1);
  markerText->text = value ? *letter : "<sprite=lock>";
  markerText->color = value ? Colors::surface : Colors::muted;
  markerDisc->color = !value ? Colors::closedZoneColor : IsNewest() ? Colors::accent : Colors::white;
  placeText->color = value ? Colors::white : Colors::muted;
}

// Places the zone where the camera looks when it focuses on it, upright as seen from there.
void Zone::Created() {
  constexpr float kHeight = 0.03f;
  all.push_back(*this);
  object().SetLocalEuler({yDeg, xDeg, 0});
  object().localPosition = -object().Forward() * (Planet::kRadius + kHeight);
  regionText->object().SetActive(tier > 0);
  SetOpen(IsReached());
  object().SetActive(IsOffered());
}

void Zone::Started() { Fade(1); }

void Zone::Refreshed() {
  if (tier > 0) titleText->text = GMS::stageName[tier];
  SetOpen(events->activeSelf());
}

// ---------------------------------------------------------------- what it shows

void Zone::Frame() {
  if (label->object().activeSelf()) ExpectCars();
  if (GMS::timeWithNoTouch <= GMS::timeWithNoTouchThreshold || MainMenu::aPanelIsActive())
    Fade(4 * engine::Clock::deltaTime);
}

// Has the cars ready that an event may show as soon as it is pressed.
void Zone::ExpectCars() const {
  if (tier > 0) return Opponent::Expect(tier);
  for (auto& line : lines)
    if (auto& own = MapEvent::Named(*line->event); own.lentCar && own.CanEnter(tier)) own.lentCar->Expect();
}

float Zone::Facing() const {
  return glm::dot(glm::normalize(object().Position() - CameraRotate::inst->object().Position()),
                  object().Forward());
}

float Zone::LabelOpacity() const {
  float distance = glm::distance(object().Position(), CameraRotate::inst->object().Position());
  return (1 - GMS::Proportionalize(distance, 1, 1.75f, 0, 1)) *
         GMS::Proportionalize(Facing(), 0.75f, 1, 0, 1);
}

// Only one label is up at a time, and only while it can be read. Otherwise the markers are shown.
const Zone* Zone::InFront() {
  const Zone* front = nullptr;
  float best = 0.5f;
  for (auto& zone : all)
    if (float opacity = zone->IsOffered() ? zone->LabelOpacity() : 0; opacity > best)
      best = opacity, front = zone.Get();
  return front;
}

void Zone::Fade(float most) {
  auto& view = *CameraRotate::inst;
  bool isPanelOpen = MainMenu::aPanelIsActive();
  auto* front = isPanelOpen ? nullptr : InFront();
  auto show = [&](engine::CanvasGroup& group, float alpha) {
    group.alpha = engine::MoveTowards(group.alpha, alpha, most);
    group.blocksRaycasts = !isPanelOpen;
    GMS::SetActiveSafe(group.object(), group.alpha > Planet::opacityThreshold);
  };
  show(*label, front == this ? LabelOpacity() : 0);
  // Close up, the edges of the screen belong to the arrows.
  Vec3 seen = view.object().Get<engine::Camera>()->WorldToScreen(object().Position());
  engine::Vec2 offCenter = glm::abs(engine::Vec2(seen) - engine::Canvas::kSize / 2.f);
  bool isUnderArrows =
      !isPanelOpen && view.currentDistance < kCloseUp && (offCenter.x > 480 || offCenter.y > 200);
  show(*marker, front || isUnderArrows ? 0 : GMS::Proportionalize(Facing(), 0.05f, 0.3f, 0, 1));
  marker->object().Parent()->localScale =  // Markers keep a finger's size.
      Vec3(0.0017f *
           GMS::Proportionalize(Planet::inst->Distance(), view.minDistance, view.maxDistance, 0.75f, 1.75f));
  marker->object().Parent()->SetRotation(view.object().Rotation());
  if (label->object().activeSelf()) KeepLabelBelowTopBar();
}

void Zone::KeepLabelBelowTopBar() {
  constexpr float kTopBar = 88;
  auto& canvas = *label->object().Parent();
  auto& camera = *CameraRotate::inst->object().Get<engine::Camera>();
  float half = canvas.rectangle->sizeDelta.y / 2;
  float middle = camera.WorldToScreen(object().Position()).y;
  float top = camera.WorldToScreen(object().Position() + object().Up() * half * canvas.localScale.y).y;
  float covered = std::max(top - (engine::Canvas::kSize.y - kTopBar), 0.f);
  label->object().rectangle->anchoredPosition.y = -covered * half / std::max(top - middle, 1.f);
}

// ---------------------------------------------------------------- what is tapped

void Zone::Select() {
  Focus();
  SetStage();
}

void Zone::SetStage() const {
  if (stage == 0) return;
  GMS::currentStage = stage;
  GMS::BetMediumValue();
}

void Zone::Focus() {
  if (!ScenarioHelper::helperScenario1Done) return;
  GameSounds::EntrySound();
  using Guide = TutorialMainMenuPanel;
  if ((tier != 1 && Guide::IsLeading()) || !Guide::Accept(Guide::kTier)) return;
  constexpr float kNear = 2;
  auto& view = *CameraRotate::inst;
  view.xDeg = xDeg, view.yDeg = yDeg, view.desiredDistance = kNear;
}

void Zone::PurchaseTier() {
  if (!IsForSale()) return;
  GameSounds::AcceptSound();
  SetStage();
  GMS::purchaseTier = tier;
  InstantiatePanel::InstantiatePurchaseTierPanel();
}

// ---------------------------------------------------------------- its events

// A zone can be reached without a tap on its marker: by dragging, or by the flight that reveals it.
void ZoneEvent::Enter() {
  object().GetInParents<Zone>()->SetStage();
  MainMenu::inst->Enter(event);
}

void ZoneEvent::Frame() {
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = 1;
  Refresh();
}

void ZoneEvent::Refresh() {
  auto& own = MapEvent::Named(*event);
  auto zone = object().GetInParents<Zone>();
  int tier = zone->tier;
  bool isOffline = own.IsOffline(), isComplete = own.IsComplete(tier);
  float progress = own.Progress(tier);
  std::string status;
  if (isOffline)
    status = (zone->stage < 6 ? "<uppercase>" : "") + Tr("Offline");
  else if (!own.IsOpen())
    status = own.closedText();
  else if (isComplete)
    status =
        "<color=accent><sprite=check>" + Tr(own.doneText) +
        (own.rest ? "</color>\n<sprite=timer>" + GMS::FormatHours(own.rest->cooldown.timeRemaining) : "");
  else if (!own.isOnline && !own.CanEnter(tier))
    status = "<color=muted><sprite=lock>";
  else if (own.total && !own.isQuiet)
    status = std::to_string(int(engine::RoundHalfEven(progress * 100))) + "%";
  bool isClosed = isOffline || (own.isOnline && !own.CanEnter(tier));
  titleText->text = own.ShortTitle(tier);
  titleText->color = isClosed ? ColorsAndSprites::red : ColorsAndSprites::white;
  icon->color = dayNumberText->object().Get<engine::Image>()->color = titleText->color;
  statusText->text = status;
  imageFill->fillAmount = progress;
  bool hasBar = progress > 0 && !isComplete && !isClosed;
  GMS::SetActiveSafe(imageFill->object(), hasBar);
  titleText->object().rectangle->anchoredPosition.y = hasBar ? 11 : 0;
  if (own.iconNumber) dayNumberText->text = std::to_string(*own.iconNumber);
  icon->sprite = own.icon;
  // Only what a tap leads to stands out as a button.
  bool leadsOn = own.CanEnter(tier) || isOffline || own.isMultiplayer;
  object().Get<engine::Image>()->color.a = leadsOn ? 1 : 0.35f;
}
}  // namespace game
