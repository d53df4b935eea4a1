#include "game/state/helpers.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/strings.h"
#include "engine/ui/widgets.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/online/lobby/my_lobby_player_list.h"
#include "game/opponent/name_list.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
using engine::Decimals, engine::Ref, engine::Vec2, engine::Vec3;
namespace {
std::string Signed(const std::string& number) {
  bool isAbove = number[0] != '-' && number.find_first_not_of("0.") != std::string::npos;
  return isAbove ? "+" + number : number;
}
std::string Digits(float value, int least) {
  char text[32];
  std::snprintf(text, sizeof text, "%0*.0f", least, value);
  return text;
}
}  // namespace

// ---------------------------------------------------------------- texts

std::string Helpers::CurrencyFormat(int currency) {
  std::string text = std::to_string(currency);
  for (int at = int(text.size()) - 3; at > (currency < 0 ? 1 : 0); at -= 3) text.insert(at, 1, ',');
  return text;
}

std::string Helpers::GroupedText(float value) { return CurrencyFormat(int(engine::RoundHalfEven(value))); }

std::string Helpers::ShortText(float value, int mostDecimals) {
  std::string text = Decimals(value, mostDecimals);
  if (text.find('.') == text.npos) return text;
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text;
}

std::string Helpers::DecimalText(float value, int numberOfDecimals) {
  return Decimals(value, numberOfDecimals > 1 ? 2 : 1);
}

std::string Helpers::SignedText(float num1, float num2, int numberOfDecimals) {
  return Signed(ShortText(num1 - num2, std::max(numberOfDecimals, 0)));
}

std::string Helpers::SignedTextAndClampTwoDecimal(float num1, float num2) {
  return Signed(DecimalText(num1 - num2, 2));
}

std::string Helpers::Format(float time) {
  return Digits(std::floor(std::fmod(time, 60.f)), 2) + "." +
         Digits(std::abs(std::floor(std::fmod(time * 1000.f, 1000.f))), 3);
}

std::string Helpers::FormatMinutes(float time) {
  float minutes = std::floor(std::fmod(time / 60.f, 60.f));
  return Digits(minutes, 1) + ":" + Digits(std::floor(std::fmod(time, 60.f)), 2) +
         (minutes > 0 ? " m" : " s");
}

std::string Helpers::FormatHours(float time) {
  float hours = std::floor(time / 3600.f), minutes = std::floor(std::fmod(time / 60.f, 60.f));
  return Digits(hours, 2) + ":" + Digits(minutes, 2) + ":" + Digits(std::floor(std::fmod(time, 60.f)), 2) +
         (hours > 0     ? " h"
          : minutes > 0 ? " m"
                        : " s");
}

std::string Helpers::FormatDays(float time) {
  float days = std::floor(time / 86400.f), hours = std::floor(std::fmod(time, 86400.f) / 3600.f);
  if (days < 1) return FormatHours(time);
  std::string text = Digits(days, 1) + " " + Tr(days > 1 ? "days" : "day");
  if (hours > 0)
    text += " " + Tr("AndText") + " " + Digits(hours, 1) + " " + Tr(hours > 1 ? "HoursText" : "HourText");
  return text;
}

std::string Helpers::RankName(float currentPoints) {
  int thousands = std::clamp(int(currentPoints * 0.001f), 0, 10);
  return Tr("Rank" + std::to_string(thousands + 1) + "TitleText");
}

void Helpers::RefreshRankNameTraduction() { GMS::rank = RankName(float(GMS::mvPoints)); }

std::string Helpers::DriveWheelString(int type) {
  return type == 0 ? "RWD" : type == 1 ? "FWD" : type == 2 ? "AWD" : "";
}

std::string Helpers::ColorToHexForRichText(engine::Color color) {
  auto channel = [](float value) { return int(engine::Clamp01(value) * 255.f + 0.5f); };
  char text[32];
  std::snprintf(text, sizeof text, "<color=#%02X%02X%02X>", channel(color.r), channel(color.g),
                channel(color.b));
  return text;
}

std::string Helpers::SpecUnitString(const std::string& unitText) {
  return "<color=unit><lowercase>" + unitText;
}

std::string Helpers::CurrentChallengerText(int challenger, int totalChallenger) {
  return ColorToHexForRichText(ColorsAndSprites::currentChallengerColor) + std::to_string(challenger) +
         "<sub><size=60></color>" + SpecUnitString("/" + std::to_string(totalChallenger)) +
         "\n</sub></color><lowercase><size=20>" +
         Tr(MainMenu::IsSoloChallenge() ? "Challenge" : "Challenger");
}

std::string Helpers::TargetTimeText(const std::string& title, const std::string& targetValue,
                                    const std::string& categoryAndUnit) {
  return "<size=20>" + title + "</size>\n" + targetValue + "\n<size=16>" + categoryAndUnit;
}

// ---------------------------------------------------------------- panels and objects

void Helpers::TranslatePanel(const Ref<engine::Rectangle>& panel, Vec3 start, Vec3 end, bool condition,
                             bool downUp, float speed) {
  Vec2 target(condition ? end : start);
  Vec2& place = panel->anchoredPosition;
  int axis = downUp ? 1 : 0;
  GMS::aPanelIsInTransition = std::abs(place[axis] - target[axis]) > 0.1f;
  place = GMS::aPanelIsInTransition ? engine::Lerp(place, target, engine::Clock::unscaledDeltaTime * speed)
                                    : target;
}

void Helpers::SetActiveSafe(const Ref<engine::Object>& object, bool value) {
  if (object->activeSelf() != value) object->SetActive(value);
}

void Helpers::SetRayCastSafe(const Ref<engine::Graphic>& graphic, bool value) {
  graphic->raycastTarget = value;
}

Vec3 Helpers::ArrowRotation(bool isOn) { return isOn ? GMS::toggleOnRotation : GMS::zeroPosition; }

int Helpers::CarToDisplay() {
  if (GMS::playerHome) return PlayerHome::carDisplay;
  auto* lent = MapEvent::CarLent();
  return lent ? lent->car : GMS::carSelected;
}

bool Helpers::CanRefillOrOpenInAppOrWatchAd() {
  if (!GMS::isMultiPlayer) return true;
  return GMS::lobby ? !MyLobbyPlayerList::IsLocalPlayerReady() : !GMS::race;
}

void Helpers::LogException(const std::string& message) { engine::Log::Error(message); }

// ---------------------------------------------------------------- draws

bool Helpers::RandomBool() { return engine::Random::Range(0, 2) != 0; }

int Helpers::RandomRange(int minInclusive, int maxExclusive, int last) {
  bool hasOthers = maxExclusive - minInclusive > 1;
  int drawn;
  do drawn = engine::Random::Range(minInclusive, maxExclusive);
  while (drawn == last && hasOthers);
  return drawn;
}

int Helpers::RandomRangeExtended(int minInclusive, int maxExclusive, std::vector<int>& list, int extendTo) {
  std::vector<int> fresh;
  for (int i = minInclusive; i < maxExclusive; ++i)
    if (std::find(list.begin(), list.end(), i) == list.end()) fresh.push_back(i);
  // A small range may be used up before the list is long enough; the oldest draw comes again then, too.
  if (!list.empty() && (int(list.size()) > extendTo || fresh.empty())) {
    int oldest = list.front();
    list.erase(list.begin());
    return oldest;
  }
  int drawn = fresh.empty() ? minInclusive : fresh[engine::Random::Range(0, int(fresh.size()))];
  list.push_back(drawn);
  return drawn;
}

std::string Helpers::GetComputerName(int tier) {
  auto names = NameList::nameDictionnary.find(tier);
  if (names == NameList::nameDictionnary.end() || names->second.empty()) return "";
  NameList::nameListRef = names->second;
  return NameList::nameListRef[engine::Random::Range(0, int(NameList::nameListRef.size()))];
}

std::string Helpers::PlayerNameShown() {
  return GMS::playerName.empty() ? Tr("UserNameText") : GMS::playerName;
}

engine::Quat Helpers::QuaternionSafeLookRotation(Vec3 direction, Vec3 up) {
  return direction == Vec3(0) ? engine::Quat(1, 0, 0, 0) : engine::LookRotation(direction, up);
}

// ---------------------------------------------------------------- maps

namespace {
// Unlike std::clamp, this allows `low` to be above `high`.
float Between(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
}  // namespace

float Helpers::Proportionalize(float value, float min, float max, float newMin, float newMax) {
  if (newMin > newMax)
    engine::Log::Error("Proportionlize is inverted------newMinValue = " + std::to_string(newMin) +
                       "--------newMaxValue = " + std::to_string(newMax));
  float t = (value - min) / (max - min) * 100.f / 100.f;
  return Between(newMin + t * (newMax - newMin), newMin, newMax);
}

float Helpers::ProportionalizeInverted(float value, float min, float max, float newMin, float newMax) {
  float t = (value - min) / (max - min) * 100.f / 100.f;
  float mapped = (newMax - newMin) * t + newMin;
  return newMin > 0 ? Between(mapped, newMax, newMin) : Between(mapped, newMin, newMax);
}

float Helpers::PercentageToValue(float percentage, float maxValue) { return percentage * maxValue / 100.f; }

float Helpers::RegularizeTime(float time, float lastTime, float currentDistance, float lastDistance,
                              float distance) {
  return Proportionalize(distance, lastDistance, currentDistance, lastTime, time);
}

float Helpers::RegularizeTimeTo100(float time, float lastTime, float speed, float lastSpeed) {
  return Proportionalize(100, lastSpeed, speed, lastTime, time);
}

float Helpers::RegularizeSpeed(float speed, float lastSpeed, float currentDistance, float lastDistance,
                               float distance) {
  auto map = lastSpeed < speed ? Proportionalize : ProportionalizeInverted;
  return map(distance, lastDistance, currentDistance, lastSpeed, speed);
}
}  // namespace game
