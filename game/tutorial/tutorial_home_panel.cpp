#include "game/tutorial/tutorial_home_panel.h"

#include "game/career/main_menu.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/logger.h"
#include "game/state/gms.h"
#include "platform/notifications.h"

namespace game {
BEHAVIOUR(TutorialHomePanel, AcceptButton, PlaySound)

namespace {
using Home = TutorialHomePanel;
constexpr TutorialPanel::Hint kFirst[] = {
    {"TutorialHomeHint1Text", "GetInButton", Home::kRight},
    {"TutorialHomeHint2Text", "ContinueMainSelectionPanel", Home::kDownRight}};
constexpr TutorialPanel::Hint kRedeemHints[] = {
    {"TutorialHomeHint4Text", "InAppStoreButton", Home::kUpRight},
    {"TutorialHomeHint4Text2", "TutorialLootText", Home::kUpRight},
    {"TutorialHomeHint5Text", "RedeemMedalPanel", Home::kRight, Home::kAlone, nullptr, {"LootTab"}}};

struct More {
  int step;
  bool* isDone;
  TutorialPanel::Hint hint;
  const char* logged = nullptr;
};
constexpr More kMore[] = {
    {Home::kBuilder,
     &MainMenu::garageCreateCarFirstTime,
     {"TutorialMainMenuHint3Text", "GarageMainSelectionPanel", Home::kDownLeft, Home::kSuggested}},
    {Home::kGarage,
     &MainMenu::garageFirstTime,
     {"TutorialMainMenuHint3Text", "GarageMainSelectionPanel", Home::kDownLeft, Home::kSuggested}},
    {Home::kBodyShop,
     &MainMenu::bodyshopFirstTime,
     {"TutorialMainMenuHint2Text", "BodyshopSelectionPanel", Home::kDownLeft, Home::kSuggested}},
    {Home::kTestDrive,
     &MainMenu::testDriveFirstTime,
     {"TutorialMainMenuHint4Text", "TestDriveMainSelectionPanel", Home::kDownRight, Home::kSuggested}},
    {Home::kRedeem, &PlayerHome::redeemFirstTime, kRedeemHints[0], "ShowRedeemMedal"},
    {Home::kName,
     &GMS::licensePlateRename,
     {"TutorialHomeHint8Text", "NameInputField", Home::kUpLeft, Home::kSuggested},
     "ShowChangeName"},
    {Home::kCarSpec,
     &PlayerHome::carSpecFirstTime,
     {"TutorialHomeHint3Text", "SpecsMainPanel", Home::kLeft, Home::kSuggested},
     "ShowCarSpec"},
    {Home::kFullScreen,
     &PlayerHome::fullScreenFirstTime,
     {"TutorialHomeHint6Text", "TutorialTargetCamera", Home::kCenter, Home::kSuggested},
     "ShowFullScreen"},
    {Home::kCurrency,
     &PlayerHome::currencyFirstTime,
     {"TutorialHomeHint9Text", "CurrencyPanel", Home::kUpRight, Home::kSuggested},
     "ShowCurrency"}};

void LogHome(const std::string& line) { Logger::Log("TutorialHome " + line); }

void LogHomeProgress() {
  LogHome("Number = " + std::to_string(Home::number));
  const std::pair<std::string, bool> flags[] = {{"RedeemFirstTime", PlayerHome::redeemFirstTime},
                                                {"LicensePlate", GMS::licensePlateRename},
                                                {"CarSpec", PlayerHome::carSpecFirstTime},
                                                {"FullScreen", PlayerHome::fullScreenFirstTime},
                                                {"Help", PlayerHome::helpFirstTime},
                                                {"Currency", PlayerHome::currencyFirstTime},
                                                {"Bodyshop", MainMenu::bodyshopFirstTime},
                                                {"garage", MainMenu::garageFirstTime},
                                                {"createCar", MainMenu::garageCreateCarFirstTime},
                                                {"testDrive", MainMenu::testDriveFirstTime}};
  for (auto& [name, isSet] : flags) LogHome(name + (isSet ? " = True" : " = False"));
}

void SendTutorialTag() {
  auto error = platform::Notifications::Get().SetPushTag("Tutorial", "true");
  if (!error.empty()) Logger::Log("I tried send tutorial player home tag , but failed with : " + error);
}

bool Applies(int step) {
  switch (step) {
    case Home::kBuilder:
      return GMS::carSelected == 0;
    case Home::kGarage:
      return GMS::carSelected != 0;
    case Home::kRedeem:
      return GMS::freeRedeemMedal || GMS::bronzeMedalNotification() > 0;
    default:
      return true;
  }
}
}  // namespace

void TutorialHomePanel::Created() {
  TutorialOf::Created();
  Logger::Log("Tutorial Home Awake");
}

void TutorialHomePanel::Enabled() {
  TutorialPanel::Enabled();
  redeemTab = redeemButton = false;
  LogHomeProgress();
  if (number == kStart) AcceptButton();
  if (number >= kFirstStepsDone) ShowMore();
}

void TutorialHomePanel::ShowMore() {
  for (auto& more : kMore) {
    if (*more.isDone || !Applies(more.step) || shown & 1u << more.step) continue;
    shown |= 1u << more.step;
    number = more.step;
    GMS::SaveHomeTutorial();
    if (more.logged) LogHome(more.logged);
    return ShowCurrentHint(more.hint);
  }
  CloseHint();
  GMS::aTutorialIsOn = false;
}

void TutorialHomePanel::AcceptButton() {
  CloseHint();
  LogHome("AcceptNumber = " + std::to_string(number));
  if (number < kRace) return ShowCurrentHint(kFirst[number++]);
  if (number == kRace)
    number = kFirstStepsDone;
  else if (number == kRedeem)
    AcceptRedeem();
  if (GMS::internetConnection && GMS::notificationOn) SendTutorialTag();
  for (auto& more : kMore)
    if (more.step == number && number != kRedeem) *more.isDone = true;
  if (!hint) InstantiatePanel::DisablePlayerHomeTutorialPanel();
  GMS::SaveHomeTutorial();
}

void TutorialHomePanel::AcceptRedeem() {
  if (std::exchange(redeemButton, false))
    ShowCurrentHint(kRedeemHints[2]);
  else if (std::exchange(redeemTab, false))
    ShowCurrentHint(kRedeemHints[1]);
  else
    redeemDone = PlayerHome::redeemFirstTime;
}

}  // namespace game
