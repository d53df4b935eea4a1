#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "engine/scene/templates.h"
#include "engine/storage/files.h"
#include "engine/ui/fonts.h"
#include "engine/ui/style.h"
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
    auto path = fs::relative(entry.path(), Files::Content());
    if (path.extension() != ".xml" || !path.has_parent_path()) continue;
    if (*path.begin() == "Scenery") continue;  // plans that the strips are made from, no templates
    files.insert(path.replace_extension().string());
    std::ifstream in(entry.path());
    std::string text(std::istreambuf_iterator<char>(in), {});
    static const std::regex use("template=\"([^\"{]+)\"");
    for (std::sregex_iterator it(text.begin(), text.end(), use), end; it != end; ++it) used.insert((*it)[1]);
  }
  std::vector<std::string> open;
  std::ranges::set_difference(files, used, std::back_inserter(open));
  return open;
}

TEST(Texts, StandOnceAndInEveryLanguage) {
  game::Localizatron::Read("Localization");
  for (auto& line : Log::Lines()) ADD_FAILURE() << line;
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
          for (auto* language : {"English", "French", "Spanish"}) {
            game::Localizatron::SetLanguage(language);
            try {
              game::Localizatron::Translate(text.substr(1));
            } catch (const std::out_of_range& missing) {
              ADD_FAILURE() << Elements::Where(node) << ": " << missing.what() << ", " << language;
            }
          }
      if (name == "icon" && !value.empty() && !Fonts::Icon(value) && !Style::Made(value))
        ADD_FAILURE() << Elements::Where(node) << ": no icon is called " << value;
    }
    for (auto child : node.children()) LookAt(child);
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
INSTANTIATE_TEST_SUITE_P(All, Content, testing::ValuesIn(Everything()),
                         [](auto& info) { return std::regex_replace(info.param, std::regex("\\W"), "_"); });
}  // namespace
