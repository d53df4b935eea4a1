#include <gtest/gtest.h>

#include <filesystem>
#include <set>
#include <sstream>

#include "engine/core/strings.h"
#include "engine/scene/templates.h"
#include "engine/storage/files.h"
#include "engine/ui/fonts.h"
#include "engine/ui/style.h"
#include "engine/ui/text_layout.h"
#include "game/state/languages.h"
#include "game/state/localizatron.h"
#include "tests/support/world.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {
// Every scene and template, without ".xml". Templates that others use are looked at there, where their names
// resolve.
std::vector<std::string> Everything() {
  std::set<std::string> files, used;
  for (auto& entry : fs::recursive_directory_iterator(Files::Content())) {
    auto path = entry.path().lexically_relative(Files::Content());
    if (path.extension() != ".xml" || !path.has_parent_path()) continue;
    if (*path.begin() == "Scenery") continue;  // plans that the strips are made from, no templates
    files.insert(path.replace_extension().string());
    // Every test's process runs this at its start, and a regular expression would be slow.
    std::string text = *Files::Read(entry.path()), use = "template=\"";
    for (size_t at = 0; (at = text.find(use, at)) != text.npos;) {
      at += use.size();
      used.insert(text.substr(at, text.find('"', at) - at));
    }
  }
  std::vector<std::string> open;
  std::ranges::set_difference(files, used, std::back_inserter(open));
  return open;
}

TEST(Texts, StandOnceAndInEveryLanguage) {
  game::Localizatron::Read("Localization");
  for (auto& line : Log::Lines()) ADD_FAILURE() << line;
}

// The last column of the table in content/README.md has the words that no text uses.
TEST(Texts, CallEachThingByItsOneName) {
  auto lower = [](std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
  };
  auto isLetter = [](unsigned char c) { return std::isalpha(c) != 0; };
  std::string readme = *Files::Read(Files::Content("README.md"));
  std::vector<std::string> words;
  for (auto& line : Split(readme.substr(readme.find("|---|---|---|---|---|\n")), '\n'))
    if (auto cells = Split(line, '|'); cells.size() == 7)
      for (auto& word : SplitWords(cells[5], ","))
        if (size_t from = word.find_first_not_of(' '); from != word.npos)
          words.push_back(lower(word.substr(from, word.find_last_not_of(' ') - from + 1)));
  ASSERT_GT(words.size(), 10u);
  for (auto& name : Files::List(Files::Content("Localization")))
    for (auto& row : Split(lower(*Files::Read(Files::Content("Localization/" + name))), '\n'))
      for (auto& word : words)
        for (size_t at = row.find(';'); (at = row.find(word, at)) != row.npos; ++at) {
          size_t end = at + word.size();
          end += row.substr(end, 1) == "s";
          if (!isLetter(row[at - 1]) && !isLetter(row[end]))
            ADD_FAILURE() << word << " in " << name << ": " << row;
        }
}

struct Content : WorldTest, testing::WithParamInterface<std::string> {
  Content() {
    game::Localizatron::Read("Localization");
    Log::Clear();
  }
  static void LookAt(const pugi::xml_node& node) {
    for (auto a : node.attributes()) {
      std::string name = a.name(), value = a.value();
      std::stringstream options(value);  // of a dropdown
      for (std::string text; std::getline(options, text, '|');)
        if (text.size() > 1 && text[0] == '@')
          for (auto& language : game::kLanguages) {
            game::Localizatron::SetLanguage(language.name);
            try {
              game::Localizatron::Translate(text.substr(1));
            } catch (const std::out_of_range& missing) {
              ADD_FAILURE() << Elements::Where(node) << ": " << missing.what() << ", " << language.name;
            }
          }
      if (name == "icon" && !value.empty() && !Fonts::Icon(value) && !Style::Made(value))
        ADD_FAILURE() << Elements::Where(node) << ": no icon is called " << value;
    }
    if (node.name() == std::string("button")) LookAtButton(node);
    for (auto child : node.children()) LookAt(child);
  }

  // A button whose width stands in its file shows its whole text in every language.
  static void LookAtButton(const pugi::xml_node& node) {
    std::string key = node.attribute("text").value();
    auto size = Value(node.attribute("size").value()).As<Vec2>();
    if (!key.starts_with("@") || size.x <= 0) return;
    pugi::xml_document alone;
    auto button = alone.append_child("button");
    for (auto a : node.attributes())
      if (a.name() != std::string("press")) button.append_copy(a);
    for (auto& language : game::kLanguages) {
      game::Localizatron::SetLanguage(language.name);
      auto& place = Object::Create("Place");
      Elements::BuildChildren(place, alone);
      auto text = place.GetInChildren<Text>();
      text->text = game::Localizatron::Translate(key.substr(1));
      auto& glyphs = TextLayout::Of(*text, size, text->layout).glyphs;
      EXPECT_NE(glyphs.back().code, 0x2026u) << Elements::Where(node) << " cuts " << text->text;
      place.DestroyNow();
    }
  }
};

// Whatever a scene or a template names is there: behaviours, their wires, handlers, texts in every language,
// icons.
TEST_P(Content, Resolves) {
  for (auto& problem : Elements::Check(GetParam())) ADD_FAILURE() << problem;
  LookAt(Document::Read(GetParam())->xml);
  for (auto& line : Log::Lines())
    if (line.starts_with("error: ")) ADD_FAILURE() << line;
}
INSTANTIATE_TEST_SUITE_P(All, Content, testing::ValuesIn(Everything()), [](auto& info) {
  std::string name = info.param;
  std::ranges::replace_if(
      name, [](char c) { return !std::isalnum(c); }, '_');
  return name;
});
}  // namespace
