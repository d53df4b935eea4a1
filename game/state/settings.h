#pragma once
#include <memory>
#include <string>

#include "engine/graphics/quality_preset.h"

namespace engine {
class Texture;
struct Mixer;
}  // namespace engine

namespace game {
// Whether a volume is more than silence.
struct IsHeard {
  const float& volume;
  operator bool() const { return volume > 0.01f; }
};

struct Settings {
  inline static bool kph = false;  // metric
  inline static float soundVolume = 1, musicVolume = 1;
  inline static constexpr IsHeard soundsOn{soundVolume}, musicOn{musicVolume};
  inline static int language = 0;  // of kLanguages

  static constexpr int maxQualityLevel = engine::kBestQuality;
  inline static int qualityLevel = maxQualityLevel;                   // The level chosen in the settings.
  inline static int tempQualityLevel = 0, suggestedQualityLevel = 0;  // The automatic one, and suggested.
  inline static int detailQualityLevel = 5, maxDetailQualityLevel = 5;
  inline static bool useAdaptiveQuality = false, useFullScreen = true;
  inline static float totalDeviceRating = 0, averageDeviceRating = 0;
  inline static float screenSizeMultiplicator = 1, tempScreenSizeMultiplicator = 1;  // chosen, in force
  inline static float screenBrightness = 0.5f;

  inline static float gameDifficultySetting = 0.95f;  // Multiplies every cost, bet and experience gain.
  inline static bool manualAcceleration = false, manualTransmission = false;
  inline static bool notificationOn = true, notificationConsent = true, analyticsOn = true, adsConsent = true;

  // Windows around the best shift point, in rpm; the indicator's lead in percent.
  inline static constexpr int perfectShiftRange = 200, goodShiftRange = 350, poorShiftRange = 500;
  inline static constexpr int shiftIndicatorPercentage = 25;

  inline static std::string splitString = "~";  // between the parts of a saved game's description
  static constexpr const char* defaultCustomImagePath =
      "default";  // a slot without a picture of the player's
  inline static std::shared_ptr<engine::Texture> nullCarPaintCustomImage, nullCompleteCustomImage;
  inline static std::shared_ptr<engine::Texture> nullHoodCustomImage, nullSideCustomImage;

  static engine::Mixer mixer;

  static void CheckVSync();              // Applies the chosen frame rate.
  static void ApplyVSync(int newValue);  // The value is screen refreshes per frame.
  static void ApplyFullScreen();         // also measures the screen
  static int QualityInForce() { return useAdaptiveQuality ? tempQualityLevel : qualityLevel; }
  static void SetQuality(int newQuality);
  static void SetSuggestedQuality();  // once the device is rated
  static void SetVolume(bool music);  // Volume 0 is silence, so no sound has to ask whether it may play.
  static bool MayNotify() { return notificationOn && notificationConsent; }
  static bool HasPedal() { return manualAcceleration || manualTransmission; }  // also beyond the first gear
  static void ApplyGameSettings();
  static void SetLanguage(int newLanguage);
  static bool SoundCanPlay();
  static bool NeedsToUpdate();
  static void CheckForUpdate();
};
}  // namespace game
