#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine::utf8 {
// The characters of a text. Invalid bytes are left out, and so is everything below the space but '\n'.
std::vector<uint32_t> Decode(std::string_view text);
std::string Encode(uint32_t character);

// The byte at which the character after or before the one at `at` begins. Both stop at the ends of the text.
size_t Next(std::string_view text, size_t at);
size_t Previous(std::string_view text, size_t at);

std::string Trimmed(std::string text);           // without spaces at its ends
std::string WithoutCase(std::string_view text);  // Texts that differ only in case become equal.
uint32_t ToUpper(uint32_t character);
uint32_t ToLower(uint32_t character);
}  // namespace engine::utf8
