#include "game/state/settings.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "engine/sound/sound.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/languages.h"
#include "game/state/localizatron.h"

namespace game {
using engine::Log;

engine::Mixer Settings::mixer;

void Settings::CheckVSync() {
  float normal = GMS::inst->normalTargetFrameRate;
  int interval = GMS::frameRate == GMS::minTargetFrameRate ? 4
                 : GMS::frameRate == normal                ? 2
                 : GMS::frameRate > normal                 ? 1
                                                           : 0;
  if (interval != 0) ApplyVSync(interval);
}

void Settings::ApplyVSync(int newValue) {
  int rate = int(GMS::maxTargetFrameRate) / newValue;  // A faster display doesn't raise the frame rate.
  if (std::exchange(engine::Clock::targetFrameRate, rate) == rate) return;
  Log::Info("Setting VSync to = " + std::to_string(newValue));
  Log::Info("RefreshRate = " + std::to_string(engine::Renderer::RefreshRate()));
}

// Unlike a phone's screen, a window changes its size, so it is measured again whenever the resolution is set.
void Settings::ApplyFullScreen() {
  engine::Renderer::SetFullScreen(useFullScreen);
  auto size = engine::Renderer::ScreenSize();
  GMS::startScreenWidth = size.x;
  GMS::startScreenHeight = size.y;
  GMS::screenRatio = float(size.x) / float(size.y);
}

void Settings::SetQuality(int newQuality) { engine::Renderer::SetQuality(newQuality); }

void Settings::SetSuggestedQuality() {
  Log::Info("Rating average = " + std::to_string(averageDeviceRating));
  Log::Info("Rating total = " + std::to_string(totalDeviceRating));
  suggestedQualityLevel = totalDeviceRating >= 24   ? 3
                          : totalDeviceRating >= 22 ? 2
                          : totalDeviceRating >= 19 ? 1
                                                    : 0;
  suggestedQualityLevel = std::min(suggestedQualityLevel, maxQualityLevel);
  if (!engine::Preferences::HasKey("QualityLevel")) {
    qualityLevel = tempQualityLevel = suggestedQualityLevel;
    SetQuality(qualityLevel);
  }
  MyAnalyticsScript::DeviceRating();
}

void Settings::SetVolume(bool music) {
  const IsHeard& isHeard = music ? musicOn : soundsOn;
  float decibels = isHeard ? 20.f * std::log10(isHeard.volume) : -80.f;
  mixer.Set(music ? "MusicVolume" : "EngineVolume", decibels);
  mixer.Set(music ? "3DMusicVolume" : "SoundVolume", decibels);
}

void Settings::ApplyGameSettings() {
  SetVolume(false);
  SetVolume(true);
  SetQuality(QualityInForce());
}

void Settings::SetLanguage(int newLanguage) {
  language = newLanguage;
  if (!IsLanguage(newLanguage)) return;
  Localizatron::SetLanguage(kLanguages[newLanguage].name);
  for (int tier = 1; tier <= 7; ++tier) GMS::stageName[tier] = Tr("Tier") + " " + std::to_string(tier);
  engine::Text::RetranslateAll();
}

bool Settings::SoundCanPlay() {
  return !GMS::pause && !GMS::loading && soundsOn && !InstantiatePanel::IsAPanelActive();
}

bool Settings::NeedsToUpdate() {
  auto number = [](std::string_view text) {
    float value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? value : 0.f;
  };
  return GMS::remoteSettingsHasBeenCompleted && number(GMS::version) < number(GMS::versionNumberOnOurSite);
}

void Settings::CheckForUpdate() {
  if (NeedsToUpdate() && !GMS::alreadyAskedForUpdate) GMS::openUpdate = true;
}
}  // namespace game
