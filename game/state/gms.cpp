#include "game/state/gms.h"

#include "engine/graphics/material.h"
#include "engine/storage/files.h"

namespace game {
float Economy::BaseUpgradeCost(int tier, int baseCost) { return {}; }
int Economy::StageMultiplicator(int stage, float baseCost) { return {}; }
void Economy::CarPrices() {}
void Economy::MaxItems() {}
void Economy::BetMediumValue() {}
float Economy::MinPotentialOnTier(int tier) { return {}; }
float Economy::MaxPotentialOnTier(int tier) { return {}; }
int Economy::ItemTier(int number) { return {}; }
void Economy::LevelUp() {}
void Economy::CheckMaxCurrency() {}
void Economy::CheckWatchAdForRacesActivation() {}
void Economy::FullNitro() {}
bool Offers::IsDailyOfferAvailable() { return {}; }
void Settings::CheckVSync() {}
void Settings::ApplyVSync(int newValue) {}
void Settings::SetQuality(int newQuality) {}
void Settings::SetSuggestedQuality() {}
void Settings::SetVolume(bool music) {}
void Settings::ApplyGameSettings() {}
void Settings::SetLanguage(int newLanguage) {}
bool Settings::SoundCanPlay() { return {}; }
bool Settings::NeedsToUpdate() { return {}; }
void Settings::CheckForUpdate() {}
void Units::RefreshConversion() {}
std::string Helpers::CurrencyFormat(int currency) { return {}; }
std::string Helpers::DecimalText(float value, int numberOfDecimals) { return {}; }
std::string Helpers::SignedText(float num1, float num2, int numberOfDecimals) { return {}; }
std::string Helpers::SignedTextAndClampTwoDecimal(float num1, float num2) { return {}; }
std::string Helpers::Format(float time) { return {}; }
std::string Helpers::FormatMinutes(float time) { return {}; }
std::string Helpers::FormatHours(float time) { return {}; }
std::string Helpers::FormatDays(float time) { return {}; }
std::string Helpers::RankName(float currentPoints) { return {}; }
void Helpers::RefreshRankNameTraduction() {}
std::string Helpers::DriveWheelString(int type) { return {}; }
std::string Helpers::ColorToHexForRichText(engine::Color color) { return {}; }
std::string Helpers::SpecUnitString(const std::string& unitText) { return {}; }
std::string Helpers::CurrentChallengerText(int challenger, int totalChallenger) { return {}; }
std::string Helpers::TargetTimeText(const std::string& title, const std::string& targetValue,
                                    const std::string& categoryAndUnit) {
  return {};
}
void Helpers::TranslatePanel(const engine::Ref<engine::Rectangle>& panel, engine::Vec3 start,
                             engine::Vec3 end, bool condition, bool downUp, float speed) {}
void Helpers::SetActiveSafe(const engine::Ref<engine::Object>& object, bool value) {}
void Helpers::SetRayCastSafe(const engine::Ref<engine::Graphic>& graphic, bool value) {}
engine::Vec3 Helpers::ArrowRotation(bool isOn) { return {}; }
int Helpers::CarToDisplay() { return {}; }
bool Helpers::CanRefillOrOpenInAppOrWatchAd() { return {}; }
void Helpers::LogException(const std::string& message) {}
bool Helpers::RandomBool() { return {}; }
int Helpers::RandomRange(int minInclusive, int maxExclusive, int last) { return {}; }
int Helpers::RandomRangeExtended(int minInclusive, int maxExclusive, std::vector<int>& list, int extendTo) {
  return {};
}
std::string Helpers::GetComputerName(int tier) { return {}; }
engine::Quat Helpers::QuaternionSafeLookRotation(engine::Vec3 direction, engine::Vec3 up) { return {}; }
float Helpers::Proportionalize(float value, float min, float max, float newMin, float newMax) { return {}; }
float Helpers::ProportionalizeInverted(float value, float min, float max, float newMin, float newMax) {
  return {};
}
float Helpers::PercentageToValue(float percentage, float maxValue) { return {}; }
float Helpers::RegularizeTime(float time, float lastTime, float currentDistance, float lastDistance,
                              float distance) {
  return {};
}
float Helpers::RegularizeTimeTo100(float time, float lastTime, float speed, float lastSpeed) { return {}; }
float Helpers::RegularizeSpeed(float speed, float lastSpeed, float currentDistance, float lastDistance,
                               float distance) {
  return {};
}
std::optional<std::string> CustomImages::LoadImage(const std::string& path) { return {}; }
std::shared_ptr<engine::Texture> CustomImages::PathToTexture2D(const std::string& path, int sizeIndex) {
  return {};
}
engine::Picture CustomImages::ScaleTexture(const engine::Picture& source, int width, int height,
                                           bool repeat) {
  return {};
}
void CustomImages::CheckForPermission() {}
void CustomImages::PermissionGranted(const std::string& permission) {}
void CustomImages::PermissionDenied(const std::string& permission) {}
void CustomImages::PermissionDeniedAndDontAskAgain(const std::string& permission) {}
void Saving::LoadGMS() {}
void Saving::SaveGMS() {}
void Saving::SaveCurrency() {}
void Saving::LoadCurrency() {}
void Saving::SaveCarSelected() {}
void Saving::LoadCarSelected() {}
void Saving::SaveCarsBought() {}
void Saving::LoadCarsBought() {}
void Saving::SaveStore() {}
void Saving::LoadStore() {}
void Saving::SaveLevel() {}
void Saving::LoadLevel() {}
void Saving::SaveMaintenance() {}
void Saving::SaveMVChampionShip() {}
void Saving::LoadMVChampionship() {}
void Saving::SaveWeekEndProgress() {}
void Saving::LoadWeekEndProgress() {}
void Saving::SaveDailyProgress() {}
void Saving::LoadDailyProgress() {}
void Saving::SaveCarAttackProgress() {}
void Saving::LoadCarAttackProgress() {}
void Saving::SaveGhostProgress() {}
void Saving::LoadGhostProgress() {}
void Saving::SaveCosmeticProgress() {}
void Saving::LoadCosmeticProgress() {}
void Saving::SaveTuneProgress() {}
void Saving::LoadTuneProgress() {}
void Saving::SaveMvPoints() {}
void Saving::LoadMvPoints() {}
void Saving::SaveMVPointBonusActivation() {}
void Saving::LoadMVPointBonusActivation() {}
void Saving::SaveRequirementNotificationsSeen() {}
void Saving::LoadRequirementNotificationsSeen() {}
void Saving::SavePrivacyPolicy() {}
void Saving::LoadPrivacyPolicy() {}
void Saving::SaveBetaTester() {}
void Saving::LoadBetaTester() {}
void Saving::SaveTier6Purchase() {}
void Saving::LoadTier6Purchase() {}
void Saving::SaveTier7Purchase() {}
void Saving::LoadTier7Purchase() {}
void Saving::SaveHomeTutorial() {}
void Saving::LoadHomeTutorial() {}
void Saving::SaveMainMenuTutorial() {}
void Saving::LoadMainMenuTutorial() {}
void Saving::SaveScenarioMecanoIntroduction() {}
void Saving::LoadScenarioMecanoIntroduction() {}
void Saving::SaveTuneTutorial() {}
void Saving::LoadTuneTutorial() {}
void Saving::SaveGarageTutorial() {}
void Saving::LoadGarageTutorial() {}
void Saving::SaveBodyshopTutorial() {}
void Saving::LoadBodyshopTutorial() {}
void Saving::SaveRaceTutorial() {}
void Saving::LoadRaceTutorial() {}
void Saving::SaveDailySale() {}
void Saving::LoadDailySale() {}
void Saving::SaveWeekEndSale() {}
void Saving::LoadWeekEndSale() {}
void Saving::SaveLimitedOffer() {}
void Saving::LoadLimitedOffer() {}
void Saving::SaveStarterPack() {}
void Saving::LoadStarterPack() {}
void Saving::SaveMegaSale() {}
void Saving::LoadMegaSale() {}
void Saving::SaveFreeRedeemMedal() {}
void Saving::LoadFreeRedeemMedal() {}
void Saving::SaveFreeDailyReward() {}
void Saving::LoadFreeDailyReward() {}
void Saving::SaveWatchAd() {}
void Saving::LoadWatchAd() {}
void Saving::SaveFirstInAppPurchase() {}
void Saving::LoadFirstInAppPurchase() {}
void Saving::SavePerksRemaining() {}
void Saving::LoadPerksRemaining() {}
void Saving::SaveShowInterstitialDaily() {}
void Saving::LoadShowInterstitialDaily() {}
void Saving::SaveShowInterstitialCarAttack() {}
void Saving::LoadShowInterstitialCarAttack() {}
void Saving::SaveShowInterstitialWeekEnd() {}
void Saving::LoadShowInterstitialWeekEnd() {}
void Saving::SaveShowInterstitialGhostAttack() {}
void Saving::LoadShowInterstitialGhostAttack() {}
void Saving::SaveShowInterstitialCosmeticAttack() {}
void Saving::LoadShowInterstitialCosmeticAttack() {}
void Saving::SaveShowInterstitialTuneAttack() {}
void Saving::LoadShowInterstitialTuneAttack() {}
void Saving::SaveVersion104() {}
void Saving::LoadVersion104() {}
void Saving::SaveVersion108() {}
void Saving::LoadVersion108() {}
void Saving::LoadVersion109() {}
void Saving::SaveObjectifs() {}
void Saving::LoadObjectifs() {}
void Saving::LoadLanguage() {}
void Saving::FixUnwantedTimes() {}
void Saving::ForceSettings() {}
void Saving::SaveAllCarsRecords() {}
void Saving::LoadAllCarsRecords() {}
void Saving::SaveLogOutTime() {}
void Saving::LoadLogOutTime() {}
void Saving::SaveTotalTimePlayed() {}
void Saving::LoadTotalTimePlayed() {}
void Saving::SaveMaintenanceTimeStamp() {}
void Saving::SaveLogOutTimeStamp() {}
void Saving::LoadLogOutTimeStamp() {}
void Saving::CheckTotalTimeLogOut() {}
void GMS::SetPlayerGroup() {}
std::string GMS::ConvertToAlphanumeric(const std::string& text) { return {}; }
void GMS::UserLoggedInSuccessfully() {}
void GMS::UserLoginFailed() {}
void GMS::CheckUserGlobalRanking() {}
void GMS::Created() {}
void GMS::Enabled() {}
void GMS::Started() {}
void GMS::Frame() {}
void GMS::Disabled() {}
void GMS::Paused(bool paused) {}
void GMS::Focused(bool focused) {}
void GMS::Quitting() {}
void GMS::NothingHappeningFrameRate() {}
void GMS::ChooseFrameRate() {}
engine::Sequence GMS::ResumeCheck() { co_return; }
}  // namespace game
