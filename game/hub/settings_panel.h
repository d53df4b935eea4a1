#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The settings: a tab of the menu at the left. The values live in GMS and are stored with it.
class SettingsPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<SettingsPanel> inst;
  inline static bool settings = true;                           // The panel is to be shown.
  inline static bool disclaimer = false, tipsAndHints = false;  // That popup is open.

  void Music(float volume);
  void Sounds(float volume);
  void English() { ChangeLanguage(0); }
  void French() { ChangeLanguage(1); }
  void Spanish() { ChangeLanguage(2); }
  void ToggleShowLanguages();
  void KPH() { ChangeUnits(true); }
  void MPH() { ChangeUnits(false); }
  void Notification();
  void Transmission();
  void GameDifficulty(float setting);
  void AdaptiveQuality();
  void ToggleFullScreen();
  void Quality(float level);
  void ScreenResolution(float multiplicator);
  void ScreenBrightness(float brightness);

  void OpenLegend();
  void OpenTips();
  void CloseTips();
  void OpenDisclaimer();
  void CloseDisclaimer();
  void PrivacyPolicy();
  void OpenPrivacyPages();
  void OpenSavedGames();
  void WebSite();
  void OpenUserReport();
  static void CloseUserReport();
  void ResetTutorialConfirmation();
  void ResetTutorials();  // All tutorials start over.

  void Created() override;
  void Started() override;
  void Frame() override { ButtonDisplay(); }
  void Destroyed() override { inst = nullptr; }

 private:
  using Slider = engine::Wired<engine::Slider>;
  using Text = engine::Wired<engine::Text>;
  using Toggle = engine::Wired<engine::Toggle>;
  Slider musicSlider{this, "musicSlider"}, soundSlider{this, "soundSlider"},
      gameDifficultySlider{this, "gameDifficultySlider"}, qualitySlider{this, "qualitySlider"},
      screenResolutionSlider{this, "screenResolutionSlider"}, brightnessSlider{this, "brightnessSlider"};
  Text musicValueText{this, "musicValueText"}, soundValueText{this, "soundValueText"},
      gameDifficultyValueText{this, "gameDifficultyValueText"}, qualityValueText{this, "qualityValueText"},
      screenResolutionValueText{this, "screenResolutionValueText"},
      screenBrightnessValueText{this, "screenBrightnessValueText"};
  Text musicText{this, "musicText"}, soundText{this, "soundText"}, brightnessText{this, "brightnessText"},
      gameDifficultyText{this, "gameDifficultyText"};
  Toggle transmissionCheck{this, "transmissionCheck"};
  engine::WiredList<engine::Image> languages{this, "languages"}, units{this, "units"};  // Metric comes first.
  Toggle notificationCheck{this, "notificationCheck"}, adaptiveQualityCheck{this, "adaptiveQualityCheck"};
  Toggle fullScreenCheck{this, "fullScreenCheck"};
  engine::Wired<engine::Object> qualityChoices{this, "qualityChoices"},
      resetTutorialButton{this, "resetTutorialButton"}, tipsButton{this, "tipsButton"},
      savedGamesButton{this, "savedGamesButton"}, websiteButton{this, "websiteButton"};

  Text languageText{this, "languageText"};
  engine::Wired<engine::Object> languageList{this, "languages"}, languageArrow{this, "languageTextArrow"};
  bool showLanguage = false;

  void ButtonDisplay();
  void ShowLanguageOptions();
  void ChangeLanguage(int language);
  void ChangeUnits(bool isMetric);
};

}  // namespace game
