#include "game/race/race_boost.h"

#include <algorithm>

#include "game/career/main_menu.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {
BEHAVIOUR(RaceBoost, RaceBoostButton)

namespace {
struct Kind {
  const char *label, *gain, *sprite;
  int& count;
  float& effect;  // on the car model
  float value;
};
const Kind& KindOf(RaceBoost::TypeOfBoost type) {
  static const Kind kinds[] = {
      {"Torque", "+5 %", "<sprite=mechanic>", GMS::mechanicTuneCount, GMS::mechanicTuneAcceleration, 1.05f},
      {"Grip", "+5 %", "<sprite=grip>", GMS::tireGripBonusCount, GMS::tireGripBonus, 1.05f},
      {"Shift", "-0.05", "<sprite=shift>", GMS::shiftTimeBonusCount, GMS::shiftTimeBonus, 0.05f}};
  return kinds[type];
}

bool TutorialOffersBoosts() {  // Its panel opens later than these buttons.
  return TutorialRacePanel::tutorialIsOn && TutorialRacePanel::number == TutorialRacePanel::kMore;
}
}  // namespace

void RaceBoost::Started() {
  if (MainMenu::menuGhostAttack) return object().Destroy();
  GetBoost();
}

void RaceBoost::GetBoost() {
  if (TutorialOffersBoosts()) GMS::mechanicTuneCount = std::max(GMS::mechanicTuneCount, 1);
  auto& kind = KindOf(typeOfBoost);
  bonusText->text = Tr(kind.label) + "\n<size=24><b>" +
                    GMS::ColorToHexForRichText(ColorsAndSprites::currentChallengerColor) + kind.gain;
  if (kind.count == 0) Deactivate();
  boostCountText->text = BoostCountText();
}

std::string RaceBoost::BoostCountText() const {
  return std::string(KindOf(typeOfBoost).sprite) + "<sprite=unlimited>";
}

void RaceBoost::GiveBoost() const {
  auto& kind = KindOf(typeOfBoost);
  kind.effect = kind.value;
}

bool RaceBoost::IsAwaitedByTutorial() const { return !Race::boostFirstTime && GMS::mechanicTuneCount > 0; }

void RaceBoost::Frame() {
  if (!CameraRace::isAnimationFinish) return;
  if (IsAwaitedByTutorial()) LeaveTutorialStep();
  object().SetActive(false);  // This frame already shows the cars from the next camera.
  object().Destroy();
}

void RaceBoost::LeaveTutorialStep() {
  if (!GMS::isMultiPlayer) TutorialRacePanel::Done(TutorialRacePanel::kMore);
}

void RaceBoost::RaceBoostButton() {
  if (boostUsed || !CheckifWeCanGiveBoost()) return;
  boostUsed = true;
  if (!GMS::isMultiPlayer) Tutorials::Found(Race::boostFirstTime);
  LeaveTutorialStep();
  GiveBoost();
  boostEffect->object().SetActive(true);
  InstantiateParticles::inst->InstantiateShiftParticles(boostEffect->object(), boostEffect->color);
  bonusText->object().SetActive(true);
  GameSounds::RefreshSound();
  Deactivate();
}

void RaceBoost::Deactivate() {
  boostCountText->object().SetActive(false);
  panelToHideTheRest->SetActive(true);
}

namespace {
// The older layout has a class for each kind. Such a button is ready whatever the stored count is, and it
// fades instead of being covered.
class SingleKindBoost : public RaceBoost {
 protected:
  explicit SingleKindBoost(TypeOfBoost type) { typeOfBoost = type; }

  void GetBoost() override {
    auto& kind = KindOf(typeOfBoost);
    if (*typeOfBoost == torque && TutorialOffersBoosts()) kind.count = std::max(kind.count, 1);
    bonusText->text = Tr(kind.label);
    valueText->text = kind.gain;
    boostCountText->text = GMS::ColorToHexForRichText(ColorsAndSprites::rewardFontColor[2 + *typeOfBoost]) +
                           " " + BoostCountText();
  }

  void Deactivate() override {
    boostCountText->object().SetActive(false);
    valueText->object().SetActive(true);
    auto mainImage = object().Get<engine::Image>();
    mainImage->color.a = 0.25f;
    mainImage->raycastTarget = false;
  }

  bool IsAwaitedByTutorial() const override { return KindOf(typeOfBoost).count > 0; }

 private:
  engine::Wired<engine::Text> valueText{this, "valueText"};
};

struct MechanicalBoost : SingleKindBoost {
  MechanicalBoost() : SingleKindBoost(torque) {}
  void MechanicTune() { RaceBoostButton(); }
};
BEHAVIOUR(MechanicalBoost, MechanicTune)

struct TireGripBoost : SingleKindBoost {
  TireGripBoost() : SingleKindBoost(grip) {}
  void TireGripTune() { RaceBoostButton(); }
};
BEHAVIOUR(TireGripBoost, TireGripTune)

struct ShiftTimeBoost : SingleKindBoost {
  ShiftTimeBoost() : SingleKindBoost(shift) {}
  void ShiftTimeBonusTune() { RaceBoostButton(); }
};
BEHAVIOUR(ShiftTimeBoost, ShiftTimeBonusTune)
}  // namespace

}  // namespace game
