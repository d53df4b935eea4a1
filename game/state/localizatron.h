#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/event.h"
#include "game/state/singleton.h"

namespace game {
// Every text that the player sees, by key and language: the tables of content/Localization.
class Localizatron : public Singleton<Localizatron> {
 public:
  static constexpr const char* kName = "Localizatron";

  // A key or a language that no table holds throws std::out_of_range. Screens use Tr instead.
  static const std::string& Translate(const std::string& key);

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

// The text of a key in the player's language, with the arguments in place of {0}, {1} and so on. A missing
// text is logged as an error, which fails a strict tour, and the key is shown instead.
std::string Tr(const std::string& key, const std::vector<std::string>& arguments = {});
}  // namespace game
