#include "game/tutorial/tutorial_home_panel.h"

#include "game/career/main_menu.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialHomePanel, AcceptButton)

namespace {
using Panel = TutorialHomePanel;
constexpr TutorialPanel::Hint kFirst[] = {
    {"TutorialHomeHint1Text", "GetInButton", Panel::kLeft},
    {"TutorialHomeHint2Text", "ContinueMainSelectionPanel", Panel::kAbove}};
constexpr TutorialPanel::Hint kRedeemHints[] = {{"TutorialHomeHint4Text", "InAppStoreButton", Panel::kBelow},
                                                {"TutorialHomeHint4Text2", "TutorialLootText", Panel::kBelow},
                                                {"TutorialHomeHint5Text", "RedeemMedalPanel", Panel::kLeft}};

struct More {
  int step;
  bool* isDone;
  TutorialPanel::Hint hint;
};
constexpr More kMore[] = {
    {Panel::kBuilder,
     &MainMenu::garageCreateCarFirstTime,
     {"TutorialMainMenuHint3Text", "GarageMainSelectionPanel", Panel::kAbove, Panel::kClosable}},
    {Panel::kGarage,
     &MainMenu::garageFirstTime,
     {"TutorialMainMenuHint3Text", "GarageMainSelectionPanel", Panel::kAbove, Panel::kClosable}},
    {Panel::kBodyShop,
     &MainMenu::bodyshopFirstTime,
     {"TutorialMainMenuHint2Text", "BodyshopSelectionPanel", Panel::kAbove, Panel::kClosable}},
    {Panel::kTestDrive,
     &MainMenu::testDriveFirstTime,
     {"TutorialMainMenuHint4Text", "TestDriveMainSelectionPanel", Panel::kAbove, Panel::kClosable}},
    {Panel::kRedeem, &PlayerHome::redeemFirstTime, kRedeemHints[0]},
    {Panel::kName,
     &GMS::licensePlateRename,
     {"TutorialHomeHint8Text", "NameInputField", Panel::kBelow, Panel::kClosable}},
    {Panel::kCarSpec,
     &PlayerHome::carSpecFirstTime,
     {"TutorialHomeHint3Text", "SpecsMainPanel", Panel::kAbove, Panel::kClosable}},
    {Panel::kFullScreen,
     &PlayerHome::fullScreenFirstTime,
     {"TutorialHomeHint6Text", "TutorialTargetCamera", Panel::kBelow, Panel::kClosable}},
    {Panel::kCurrency,
     &PlayerHome::currencyFirstTime,
     {"TutorialHomeHint9Text", "CurrencyPanel", Panel::kBelow, Panel::kClosable}}};

bool HasSense(int step) {
  switch (step) {
    case Panel::kBuilder:
      return GMS::carSelected == 0;
    case Panel::kGarage:
      return GMS::carSelected != 0;
    case Panel::kRedeem:
      return GMS::freeRedeemMedal || GMS::bronzeMedalNotification > 0;
    default:
      return true;
  }
}
}  // namespace

void TutorialHomePanel::Enabled() {
  TutorialPanel::Enabled();
  redeemTab = redeemButton = false;
  if (number == kStart) AcceptButton();
  if (number >= kFirstStepsDone) ShowMore();
}

void TutorialHomePanel::ShowMore() {
  for (auto& more : kMore) {
    if (*more.isDone || !HasSense(more.step) || shown & 1u << more.step) continue;
    shown |= 1u << more.step;
    number = more.step;
    return Show(more.hint);
  }
  GMS::aTutorialIsOn = false;
}

void TutorialHomePanel::AcceptButton() {
  CloseHint();
  if (number < kRace) return Show(kFirst[number++]);
  if (number == kRace)
    number = kFirstStepsDone;
  else if (number == kRedeem)
    AcceptRedeem();
  for (auto& more : kMore)
    if (more.step == number && number != kRedeem) *more.isDone = true;
  if (!hint) InstantiatePanel::DisablePlayerHomeTutorialPanel();
  GMS::SaveHomeTutorial();
}

void TutorialHomePanel::AcceptRedeem() {
  if (std::exchange(redeemButton, false))
    Show(kRedeemHints[2]);
  else if (std::exchange(redeemTab, false))
    Show(kRedeemHints[1]);
  else
    redeemDone = PlayerHome::redeemFirstTime;
}

}  // namespace game
