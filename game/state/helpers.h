#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/object.h"

namespace engine {
class Graphic;
class Rectangle;
}  // namespace engine

namespace game {
// What every screen uses: numbers and times as text, sliding panels, random numbers, remapping.
struct Helpers {
  static std::string CurrencyFormat(int currency);                    // 1,234,567
  static std::string GroupedText(float value);                        // Like CurrencyFormat, after rounding.
  static std::string ShortText(float value, int mostDecimals = 0);    // 3.5 or 3.55: no zeros at the end
  static std::string DecimalText(float value, int numberOfDecimals);  // one decimal, or two
  static std::string SignedText(float num1, float num2,
                                int numberOfDecimals);  // the difference, "+" when above 0
  static std::string SignedTextAndClampTwoDecimal(float num1, float num2);
  static std::string Format(float time);         // 12.345, a race time
  static std::string FormatMinutes(float time);  // 2:05 m
  static std::string FormatHours(float time);    // 01:02:05 h
  static std::string FormatDays(float time);     // 1 day and 2 hours
  static std::string RankName(float currentPoints);
  static void RefreshRankNameTraduction();
  static std::string DriveWheelString(int type);

  // Rich-text fragments. Their tags are left open.
  static std::string ColorToHexForRichText(engine::Color color);
  static std::string SpecUnitString(const std::string& unitText);  // grey, in lower case
  static std::string CurrentChallengerText(int challenger, int totalChallenger);
  static std::string TargetTimeText(const std::string& title, const std::string& targetValue,
                                    const std::string& categoryAndUnit);

  // One frame of a panel's slide, also in a pause: to `end` while the condition holds, else to `start`.
  static void TranslatePanel(const engine::Ref<engine::Rectangle>& panel, engine::Vec3 start,
                             engine::Vec3 end, bool condition, bool downUp, float speed);
  static void SetActiveSafe(const engine::Ref<engine::Object>& object, bool value);
  static void SetRayCastSafe(const engine::Ref<engine::Graphic>& graphic, bool value);
  static engine::Vec3 ArrowRotation(bool isOn);
  static int CarToDisplay();  // the car in play: the one that the hub shows, a lent one, or the main car
  static bool CanRefillOrOpenInAppOrWatchAd();
  static void LogException(const std::string& message);  // also while the log is switched off

  static bool RandomBool();
  static int RandomRange(int minInclusive, int maxExclusive, int last);  // never `last`
  // Avoids the recent results, which are kept in the caller's list.
  static int RandomRangeExtended(int minInclusive, int maxExclusive, std::vector<int>& list, int extendTo);
  static std::string GetComputerName(int tier);
  static std::string PlayerNameShown();  // also of someone who goes by none
  static engine::Quat QuaternionSafeLookRotation(engine::Vec3 direction, engine::Vec3 up = {0, 1, 0});

  // These map a value linearly from one range to another and clamp the result.
  static float Proportionalize(float value, float min, float max, float newMin, float newMax);
  static float ProportionalizeInverted(float value, float min, float max, float newMin, float newMax);
  static float PercentageToValue(float percentage, float maxValue);
  // When, and how fast, a line was crossed between two frames.
  static float RegularizeTime(float time, float lastTime, float currentDistance, float lastDistance,
                              float distance);
  static float RegularizeTimeTo100(float time, float lastTime, float speed, float lastSpeed);
  static float RegularizeSpeed(float speed, float lastSpeed, float currentDistance, float lastDistance,
                               float distance);
};
}  // namespace game
