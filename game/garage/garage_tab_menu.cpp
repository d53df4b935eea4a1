#include "game/garage/garage_tab_menu.h"

#include "engine/core/clock.h"
#include "game/garage/garage_stage.h"
#include "game/hub/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(GarageTabMenu, Main, MainTitleButton)
BEHAVIOUR(GarageExplodedPartsScript)

void GarageTabMenu::Choose(int part) {
  for (int tab = 0; tab < CarPart::kCount; ++tab)
    tabs[tab]->color = ColorsAndSprites::selectionColors[tab == part];
}

void GarageTabMenu::MainTitleButton() {
  Choose(-1);
  GarageStage::inst->ClosePart();
}

void GarageTabMenu::Main(int part) {
  if (TutorialGaragePanel::IsLeading()) {
    if (TutorialGaragePanel::number != TutorialGaragePanel::kOpenPart) return;
    TutorialGaragePanel::inst->AcceptButton();
  }
  if (GarageStage::open[part]) {
    if (auto sounds = GameSounds::inst) sounds->EntrySound();
    return MainTitleButton();
  }
  Choose(part);
  GarageStage::showTabMenu = true;
  GarageStage::showAll = false;
  GarageStage::inst->OpenPart(part);
}

void GarageTabMenu::RefreshNotification(int part) {
  notifications[part]->text = std::to_string(std::max(0, GarageStage::upgradesAvailable[part]));
}

// ---------------------------------------------------------------- exploded view

void GarageExplodedPartsScript::Created() {
  constexpr const char* kGroups[CarPart::kCount] = {"EngineModel", "TransmissionModel", "", "TireModel",
                                                    "NitroModel"};
  for (int each = 0; each < CarPart::kCount; ++each)
    if (auto* group = object().Parent(); group && group->name == kGroups[each]) part = each;
}

void GarageExplodedPartsScript::Frame() {
  using engine::Clock;
  time = engine::Clamp01(time + (goFullSize ? Clock::deltaTime : -Clock::deltaTime));
  if (!GarageStage::showTabMenu)
    goFullSize = true;
  else if (part >= 0)
    goFullSize = GarageStage::open[part];
  engine::Vec3 target(GMS::scaleCurve.Evaluate(time));
  object().localScale = engine::Lerp(object().localScale, target, 36 * Clock::deltaTime);
}

}  // namespace game
