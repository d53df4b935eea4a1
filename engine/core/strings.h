#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// The parts between the separators, empty ones included: "a;;b" has three.
std::vector<std::string> Split(std::string_view text, char separator);
// The words between any of the separators. None of them is empty.
std::vector<std::string> SplitWords(std::string_view text, std::string_view separators);

// Exactly that many decimals, as in "2.50". Halves go to the even digit, and a zero has no sign.
std::string Decimals(float value, int decimals);
// The shortest text of the rounded value, as in "2.5".
std::string DecimalsAtMost(float value, int decimals);

std::string ToBase64(std::string_view bytes);
// Returns no bytes if the text isn't Base64.
std::string FromBase64(std::string_view text);
}  // namespace engine
