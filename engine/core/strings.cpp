#include "engine/core/strings.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdio>

namespace engine {
constexpr std::string_view kBase64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.emplace_back(text.substr(0, end));
  parts.emplace_back(text);
  return parts;
}

std::vector<std::string> SplitWords(std::string_view text, std::string_view separators) {
  std::vector<std::string> words;
  for (size_t from, to = 0; (from = text.find_first_not_of(separators, to)) != text.npos;) {
    to = std::min(text.find_first_of(separators, from), text.size());
    words.emplace_back(text.substr(from, to - from));
  }
  return words;
}

std::string Decimals(float value, int decimals) {
  char text[64];
  std::snprintf(text, sizeof text, "%.*f", decimals, value);
  bool isZero = std::string_view(text).find_first_not_of("-0.") == std::string_view::npos;
  return text[0] == '-' && isZero ? text + 1 : text;
}

std::string DecimalsAtMost(float value, int decimals) {
  double unit = std::pow(10, decimals);
  float rounded = float(std::nearbyint(double(value) * unit) / unit);
  if (rounded == 0) return "0";  // never "-0"
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, rounded).ptr};
}

std::string ToBase64(std::string_view bytes) {
  std::string text;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t group = 0;
    for (size_t k = 0; k < 3; ++k) group = group << 8 | (i + k < bytes.size() ? uint8_t(bytes[i + k]) : 0);
    for (size_t k = 0; k < 4; ++k)
      text += i + k <= bytes.size() ? kBase64Digits[group >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::string FromBase64(std::string_view text) {
  std::string bytes;
  size_t length = text.find_last_not_of('=') + 1;
  if (text.size() % 4 != 0 || text.size() - length > 2) return {};
  uint32_t group = 0;
  for (size_t i = 0; i < length; ++i) {
    size_t digit = kBase64Digits.find(text[i]);
    if (digit == kBase64Digits.npos) return {};
    group = group << 6 | uint32_t(digit);
    if (i % 4 != 0) bytes += char(group >> (6 - 2 * (i % 4)));
  }
  return bytes;
}
}  // namespace engine
