#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/event.h"

namespace game {
// Every text that the player sees, by key and language: the tables of content/Localization.
class Localizatron {
 public:
  // A key or a language that no table holds throws std::out_of_range.
  static const std::string& Translate(const std::string& key);
  static std::string Translate(const std::string& key,
                               const std::vector<std::string>& arguments);  // {0}, {1} ..

  static std::string TranslateOrKey(const std::string& key);  // for what must show in any case

  static const std::string& Language() { return language; }
  static void SetLanguage(const std::string& name);
  inline static engine::Event<> LocalizationChanged;

  static void Read(const std::string& folder);
  static void ReadTable(const std::string& name, const std::string& text);

 private:
  using Texts = std::unordered_map<std::string, std::string>;
  inline static std::unordered_map<std::string, Texts> dictionary;
  inline static std::string language = "English";
};
}  // namespace game
