#include "game/builder/save_tune.h"

#include "engine/input/input.h"
#include "game/builder/build_value.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(SaveTune, OpenSaveTune, AcceptNewTune, CancelNewTune, CloseOnlySaveTune, InAppSaveTune)

void SaveTune::Frame() {
  bool isInFront = Popup::Frontmost(Popup::kCovers) == &InstantiatePanel::saveTunePanel;
  bool isSeen = cancelText->object().Get<engine::Button>()->shownFor > engine::kGlance;
  if (isInFront && isSeen && engine::Input::KeyDown("Escape")) CancelSaveTune();
}

void SaveTune::Destroyed() {
  inst = nullptr;
  cost = {};
  totalTuneCost = 0;
}

void SaveTune::TotalCost() {
  cost = {};
  for (int number = 0; number < Build::kCount; ++number) cost[BuildValue::Of(number).section] += Cost(number);
  totalTuneCost = 0;
  for (float& part : cost) totalTuneCost += part = engine::RoundHalfEven(part);
  if (Cost(Build::kHeight) > 0) LogHeightPrice();
}

// ---------------------------------------------------------------- the dialog

void SaveTune::OpenSaveTune() {
  GameSounds::EntrySound();
  auto& builder = *CreateCar::inst;
  if (TutorialTunePanel::IsLeading()) {
    if (TutorialTunePanel::number != TutorialTunePanel::kPay) return;
    TutorialTunePanel::inst->CancelForTutorial();
    TutorialTunePanel::inst->AcceptButton();
    return;
  }
  TotalCost();
  ShowChanges();
  cancelText->SetKey(builder.hitBackButton ? "Leave" : "Cancel");
  cancelButton->SetEnabled(builder.hitBackButton);
  closeOnlyButton->SetActive(builder.hitBackButton);
  InstantiatePanel::saveTunePanel.Join(object());
  dialog->object().Parent()->SetActive(true);
  dialog->Play();
}

// The page's icon tells the width of the body from that of the tyres.
void SaveTune::ShowChanges() {
  constexpr const char* kIcons[CreateCar::kSections] = {"<sprite=engine> ",       "<sprite=gauge> ",
                                                        "<sprite=transmission> ", "<sprite=chassis> ",
                                                        "<sprite=tires> ",        "<sprite=nitro> "};
  for (int number = 0; number < Build::kCount; ++number) {
    auto& value = BuildValue::Of(number);
    auto text = [&](const char* column) {
      return engine::FindNear(object(), value.name + std::string(column))->Get<engine::Text>();
    };
    auto change = text("DifValueText");
    bool isThere = Cost(number) > 0;
    change->object().Parent()->SetActive(isThere);
    if (!isThere) continue;
    float now = value.field, was = CreateCar::installed[number];
    text("ChangeTitle")->text = kIcons[value.section] + value.Title();
    text("OldValueText")->text = value.Text(was, false);
    change->text = value.Difference(was, now);
    bool isBetter = value.price.isLessBetter ? now < was : now > was;
    change->color = ColorsAndSprites::differenceColors[isBetter];
  }
}

void SaveTune::Close() {
  InstantiatePanel::saveTunePanel.Hide();
  dialog->object().Parent()->SetActive(false);
}

void SaveTune::AcceptNewTune() {
  NewTunePaid();
  Close();
  if (CreateCar::inst->hitBackButton) CreateCar::inst->CreateCarBack();
}

void SaveTune::NewTunePaid() {
  GameSounds::BuySound();
  CreateCar::SaveChanges();
  CarPanel::lastPotentialChecked = CarPanel::lastPowerChecked = CarPanel::lastMaxSpeedChecked =
      CarPanel::lastTopGearChecked = CarPanel::lastWheelMassRatioChecked = false;
  CreateCar::inst->CheckLimitAndCost();
  TotalCost();
}

void SaveTune::CancelNewTune() {
  GameSounds::CancelSound();
  Close();
  auto& builder = *CreateCar::inst;
  if (!builder.hitBackButton) return;
  CreateCar::DropChanges();
  builder.CreateCarBack();
}

void SaveTune::CloseOnlySaveTune() {
  GameSounds::CancelSound();
  Close();
  CreateCar::inst->hitBackButton = false;
}

void SaveTune::CancelSaveTune() {
  Close();
  if (CreateCar::inst->hitBackButton) return CreateCar::inst->CreateCarBack();
  GameSounds::CancelSound();
}

void SaveTune::InAppSaveTune() {
  Close();
  CreateCar::inst->hitBackButton = false;
  InApp::Open(InApp::kBundlePage);
}

}  // namespace game
