#include "engine/core/utf8.h"

#include <utf8proc.h>

namespace engine::utf8 {
// Returns the character at `at` and moves past it. An invalid byte is read as -1.
static int32_t Read(std::string_view text, size_t& at) {
  int32_t character = -1;
  auto size =
      utf8proc_iterate(reinterpret_cast<const uint8_t*>(text.data()) + at, text.size() - at, &character);
  at += size > 0 ? size : 1;
  return size > 0 ? character : -1;
}

std::vector<uint32_t> Decode(std::string_view text) {
  std::vector<uint32_t> characters;
  for (size_t at = 0; at < text.size();)
    if (int32_t character = Read(text, at); character >= ' ' || character == '\n')
      characters.push_back(character);
  return characters;
}

std::string Encode(uint32_t character) {
  uint8_t bytes[4];
  return {bytes, bytes + utf8proc_encode_char(character, bytes)};
}

size_t Next(std::string_view text, size_t at) {
  if (at < text.size()) Read(text, at);
  return at;
}

size_t Previous(std::string_view text, size_t at) {
  size_t previous = 0;
  for (size_t next = 0; next < at && next < text.size(); Read(text, next)) previous = next;
  return previous;
}

std::string Trimmed(std::string text) {
  text.erase(text.find_last_not_of(' ') + 1);
  return text.erase(0, text.find_first_not_of(' '));
}

std::string WithoutCase(std::string_view text) {
  std::string folded;
  for (uint32_t letter : Decode(text)) folded += Encode(ToUpper(letter));
  return folded;
}

uint32_t ToUpper(uint32_t character) {
  // The micro sign would read as an M, and few fonts have a capital sharp s.
  return character == U'µ' || character == U'ß' ? character : utf8proc_toupper(character);
}

uint32_t ToLower(uint32_t character) { return utf8proc_tolower(character); }
}  // namespace engine::utf8
