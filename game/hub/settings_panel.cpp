#include "game/hub/settings_panel.h"

#include <cmath>

#include "engine/scene/templates.h"
#include "game/career/main_menu.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/logger.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/game_music.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/quality/quality_settings.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/mv2_privacy_policy.h"
#include "game/services/mv2_push_notifications.h"
#include "game/services/privacy_policy_panel.h"
#include "game/services/user_reporting_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorials.h"
#include "platform/browser.h"
#include "platform/game_services.h"
#include "platform/notifications.h"

namespace game {
BEHAVIOUR(SettingsPanel, Music, Sounds, English, French, Spanish, ToggleShowLanguages, KPH, MPH, Notification,
          Transmission, GameDifficulty, AdaptiveQuality, ToggleFullScreen, Quality, ScreenResolution,
          ScreenBrightness, OpenLegend, OpenTips, CloseTips, OpenDisclaimer, CloseDisclaimer, PrivacyPolicy,
          OpenPrivacyPages, OpenSavedGames, WebSite, OpenUserReport, ResetTutorialConfirmation)

using Panels = InstantiatePanel;

namespace {
void MenuSound() { GameSounds::MenuButton(); }
std::string Percent(float share) { return std::to_string(int(engine::RoundHalfEven(share * 100))); }

// Shows the connection notice if the game is offline.
bool IsOnline() {
  if (!GMS::internetConnection) Panels::connectionPanel.Show();
  return GMS::internetConnection;
}
}  // namespace

void SettingsPanel::Created() {
  inst = this;
  settings = true;
  disclaimer = tipsAndHints = false;
  websiteButton->SetActive(!GMS::websiteURL.empty());
  tipsButton->SetActive(engine::Templates::Exists(Panels::tipsAndHintsPanel.path));
  savedGamesButton->SetActive(engine::Templates::Exists(Panels::savedGamesPanel.path));
}

void SettingsPanel::Started() { ShowLanguageOptions(); }

void SettingsPanel::ShowLanguageOptions() {
  GameSounds::EntrySound();
  languageList->SetActive(showLanguage);
  languageArrow->SetLocalEuler(GMS::ArrowRotation(showLanguage));
}

void SettingsPanel::ButtonDisplay() {
  auto number = [](float value) { return std::to_string(int(engine::RoundHalfEven(value))); };
  auto resolution = [&](int size) { return number(GMS::screenSizeMultiplicator * float(size)); };
  struct Line {
    engine::Slider& slider;
    engine::Text& text;
    float value;
    std::string shown;
  };
  const Line lines[] = {
      {*musicSlider, *musicValueText, GMS::musicVolume, Percent(GMS::musicVolume)},
      {*soundSlider, *soundValueText, GMS::soundVolume, Percent(GMS::soundVolume)},
      {*gameDifficultySlider, *gameDifficultyValueText, GMS::gameDifficultySetting,
       Percent(GMS::gameDifficultySetting)},
      {*qualitySlider, *qualityValueText, float(GMS::qualityLevel),
       std::to_string(GMS::qualityLevel) + "/ " + std::to_string(GMS::maxQualityLevel)},
      {*screenResolutionSlider, *screenResolutionValueText, GMS::screenSizeMultiplicator,
       resolution(GMS::startScreenWidth) + " x " + resolution(GMS::startScreenHeight)},
      {*brightnessSlider, *screenBrightnessValueText, GMS::screenBrightness, Percent(GMS::screenBrightness)}};
  qualitySlider->maxValue = float(GMS::maxQualityLevel);
  for (auto& line : lines) {
    line.slider.SetQuietly(line.value);
    line.text.text = line.shown;
  }
  auto choose = [](auto& buttons, int chosen) {
    for (int i = 0; i < int(buttons.size()); ++i) {
      auto& color = buttons[size_t(i)]->color = ColorsAndSprites::selectionColors[i == chosen];
      buttons[size_t(i)]->object().template Get<engine::Text>()->color = color;
    }
  };
  choose(languages, GMS::language);
  languageText->text = languages[size_t(GMS::language)]->object().Get<engine::Text>()->text;
  choose(units, GMS::kph ? 0 : 1);
  std::string percent = GMS::SpecUnitString(" %");
  musicText->text = Tr(GMS::musicOn ? "MusicOn" : "MusicOff") + percent;
  soundText->text = Tr(GMS::soundsOn ? "SoundsOn" : "SoundsOff") + percent;
  gameDifficultyText->text = Tr("Difficulty") + percent;
  brightnessText->text = Tr("ScreenBrightness") + percent;
  notificationCheck->object().Get<engine::Text>()->SetKey(GMS::MayNotify() ? "NotificationOn"
                                                                           : "NotificationOff");
  notificationCheck->SetQuietly(GMS::MayNotify());
  transmissionCheck->SetQuietly(GMS::manualTransmission);
  adaptiveQualityCheck->SetQuietly(GMS::useAdaptiveQuality);
  fullScreenCheck->SetQuietly(GMS::useFullScreen);
  GMS::SetActiveSafe(qualityChoices, !GMS::useAdaptiveQuality);
  GMS::SetActiveSafe(resetTutorialButton, !TutorialHomePanel::tutorialIsOn);
}

// ---------------------------------------------------------------- settings

void SettingsPanel::Music(float volume) {
  GMS::musicVolume = volume;
  if (auto music = GameMusic::inst) music->SetMixerVolume();
}

void SettingsPanel::Sounds(float volume) {
  GMS::soundVolume = volume;
  GameSounds::SetMixerVolume();
}

void SettingsPanel::ChangeUnits(bool isMetric) {
  MenuSound();
  GMS::kph = isMetric;
}

void SettingsPanel::ToggleShowLanguages() {
  GameSounds::EntrySound();
  showLanguage = !showLanguage;
  ShowLanguageOptions();
}

void SettingsPanel::ChangeLanguage(int language) {
  MenuSound();
  if (GMS::language != language) GMS::SetLanguage(language);
}

void SettingsPanel::Notification() {
  MenuSound();
  GMS::notificationOn = !GMS::MayNotify();
  platform::Notifications::Get().SetPushSubscription(GMS::notificationOn);
  if (auto reminders = MV2PushNotifications::inst; reminders && !GMS::notificationOn)
    reminders->CancelAllNotifications();
  // Who refused them in the dialog about privacy can allow them only there.
  if (GMS::notificationOn && !GMS::notificationConsent) MV2PrivacyPolicy::ConstructConsentDialog();
}

void SettingsPanel::Transmission() {
  MenuSound();
  GMS::manualTransmission = !GMS::manualTransmission;
}

void SettingsPanel::GameDifficulty(float setting) { GMS::gameDifficultySetting = setting; }

void SettingsPanel::AdaptiveQuality() {
  MenuSound();
  GMS::useAdaptiveQuality = !GMS::useAdaptiveQuality;
  if (auto quality = Quality_Settings::inst) quality->SetQuality(GMS::QualityInForce());
  GMS::SetQuality(GMS::QualityInForce());
  if (auto picture = MyPostProcessScript::inst) picture->CreateRenderTexture();
}

void SettingsPanel::ToggleFullScreen() {
  MenuSound();
  GMS::useFullScreen = !GMS::useFullScreen;
  if (auto picture = MyPostProcessScript::inst) picture->CreateRenderTexture();
}

void SettingsPanel::Quality(float level) {
  GMS::qualityLevel = int(level);
  if (auto quality = Quality_Settings::inst) quality->SetQuality(GMS::qualityLevel);
  GMS::SetQuality(GMS::qualityLevel);
}

void SettingsPanel::ScreenResolution(float multiplicator) {
  GMS::screenSizeMultiplicator = multiplicator;
  Logger::Log("Change resolution");
  if (auto picture = MyPostProcessScript::inst) picture->CreateRenderTexture();
}

void SettingsPanel::ScreenBrightness(float brightness) {
  GMS::screenBrightness = brightness;
  if (auto picture = MyPostProcessScript::inst) picture->ResolveActivePostProcess();
}

// ---------------------------------------------------------------- popups

void SettingsPanel::OpenLegend() {
  MenuSound();
  Panels::legendPanel.Show();
}

void SettingsPanel::OpenTips() {
  MenuSound();
  tipsAndHints = Panels::tipsAndHintsPanel.Show();
}
void SettingsPanel::CloseTips() {
  MenuSound();
  tipsAndHints = false;
  Panels::DisableTipsAndHintsPanel();
}

void SettingsPanel::OpenDisclaimer() {
  MenuSound();
  disclaimer = Panels::disclaimerPanel.Show();
}
void SettingsPanel::CloseDisclaimer() {
  MenuSound();
  disclaimer = false;
  Panels::DisableDisclaimerPanel();
}

void SettingsPanel::PrivacyPolicy() {
  MenuSound();
  MV2PrivacyPolicy::ConstructConsentDialog();
}

void SettingsPanel::OpenPrivacyPages() {
  MenuSound();
  PrivacyPolicyPanel::inst->Show();
}

void SettingsPanel::OpenSavedGames() {
  if (GMS::openSavedGamesConflict) return;
  MenuSound();
  if (!GMS::playerHome) return Panels::InstantiateInformationPanel(Tr("SavedGamesPlayerHomeText"), 1);
  if (!IsOnline()) return;
  auto& services = platform::GameServices::Get();
  if (!services.IsReady()) services.Start();
  if (!services.IsReady()) return Panels::InstantiateInformationPanel(Tr("UserLoginFailedText"), 1);
  if (auto saved = MV2SavedGame::inst) saved->CheckForSavedGames();
  Panels::savedGamesPanel.Show();
}

void SettingsPanel::WebSite() {
  MenuSound();
  if (IsOnline()) platform::Browser::Get().Open(GMS::websiteURL);
}

void SettingsPanel::OpenUserReport() {
  MenuSound();
  if (IsOnline()) UserReportingScript::CreateUserReport();
}

void SettingsPanel::CloseUserReport() {
  GameSounds::CancelSound();
  Panels::userReportPanel.Hide();
}

// ---------------------------------------------------------------- tutorials

void SettingsPanel::ResetTutorialConfirmation() {
  MenuSound();
  Panels::resetTutorialConfirmationPanel.Show();
}

void SettingsPanel::ResetTutorials() {
  MenuSound();
  if (auto hub = PlayerHome::inst) hub->StartTutorialAgain();
  Tutorials::Reset();
  MainMenu::firstTime = true;
  GMS::lastQuarterMileSelected = true;
  GMS::lastDifficultySelected = 1;
  CameraRotate::ShowWholeMap();
  if (auto hub = PlayerHome::inst) hub->ShowMainCar();
}

}  // namespace game
