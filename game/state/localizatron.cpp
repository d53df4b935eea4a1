#include "game/state/localizatron.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/storage/files.h"

namespace game {
BEHAVIOUR(Localizatron)

namespace {
void Replace(std::string& text, const std::string& what, const std::string& by) {
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size())
    text.replace(at, what.size(), by);
}

std::string Trimmed(const std::string& text) {
  size_t from = text.find_first_not_of(" \t\r"), to = text.find_last_not_of(" \t\r");
  return from == std::string::npos ? "" : text.substr(from, to - from + 1);
}

// A ';' would split the cell, so a ',' between double quotes stands for it.
void TakeQuotes(std::string& row) {
  for (size_t from = 0; (from = row.find('"', from)) != std::string::npos;) {
    size_t to = row.find('"', from + 2);
    if (to == std::string::npos) return;
    std::string run = row.substr(from, to - from + 1);
    std::erase(run, '"');
    Replace(run, ",", "[comma]");
    row.replace(from, to - from + 1, run);
    from += run.size();
  }
}
}  // namespace

const std::string& Localizatron::Translate(const std::string& key) {
  if (dictionary.empty()) Read("Localization");
  auto texts = dictionary.find(language);
  if (texts == dictionary.end()) throw std::out_of_range("Language not found: " + language);
  auto text = texts->second.find(key);
  if (text == texts->second.end()) throw std::out_of_range("Translation not found: " + key);
  return text->second;
}

std::string Tr(const std::string& key, const std::vector<std::string>& arguments) {
  try {
    std::string text = Localizatron::Translate(key);
    for (size_t i = 0; i < arguments.size(); ++i) Replace(text, "{" + std::to_string(i) + "}", arguments[i]);
    return text;
  } catch (const std::out_of_range& missing) {
    engine::Log::ErrorOnce(missing.what());
    return key;
  }
}

void Localizatron::SetLanguage(const std::string& name) {
  language = name;
  LocalizationChanged.Raise();
}

void Localizatron::Read(const std::string& folder) {
  std::string path = engine::Files::Content(folder);
  for (auto& name : engine::Files::List(path))
    if (name.ends_with(".txt"))
      if (auto text = engine::Files::Read(path + "/" + name)) ReadTable(name, *text);
}

void Localizatron::ReadTable(const std::string& name, const std::string& text) {
  std::vector<Texts*> columns;
  int line = 0;
  for (auto& row : engine::Split(text, '\n')) {
    ++line;
    if (row.ends_with('\r')) row.pop_back();
    if (row.empty()) continue;
    TakeQuotes(row);
    if (columns.empty()) {
      columns.push_back(nullptr);
      auto header = engine::Split(Trimmed(row), ';');
      for (size_t i = 1; i < header.size(); ++i) columns.push_back(&dictionary[header[i]]);
      continue;
    }
    auto cells = engine::Split(row, ';');
    for (auto& cell : cells) {
      Replace(cell, "[comma]", ";");
      Replace(cell, "[Newline]", "\n");
    }
    // One bad row must not stop the rows after it from being read.
    std::string fault = cells.size() > columns.size() ? " has a semicolon too many" : "";
    for (size_t i = 1; i < columns.size(); ++i)
      if (i >= cells.size())
        fault = " lacks a language";
      else if (!columns[i]->emplace(cells[0], cells[i]).second)
        fault = " stands twice";
    if (!fault.empty())
      engine::Log::Error(name + ", line " + std::to_string(line) + ": \"" + cells[0] + "\"" + fault);
  }
}
}  // namespace game
