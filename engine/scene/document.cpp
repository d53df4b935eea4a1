/*
 * Reads XML files and expands them into finished element trees. Find hands out a file's parsed
 * Source from a cache that threads share under one mutex; Builder then copies its elements into a
 * new Document, unrolling repeats, replacing uses by the template's elements and filling braces
 * from the Scope at hand. Errors collect in the Document with file and line. Only Sources are
 * cached, so each Read expands anew.
 */
#include "engine/scene/document.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <mutex>
#include <set>

#include "engine/core/behaviour.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
constexpr int kDeepest = 24;  // The limit for nested templates.

struct Source {
  std::string path;
  pugi::xml_document xml;
  std::vector<ptrdiff_t> lines;  // The offset of each line.
  std::string error;

  // The offsets say where lines begin, so the number of beginnings at or before the offset is the
  // line, counted from 1. With lines {0, 10, 25}, offset 12 gives 2.
  std::string Place(ptrdiff_t offset) const {
    auto line = std::upper_bound(lines.begin(), lines.end(), offset) - lines.begin();
    return path + ".xml:" + std::to_string(line);
  }
};

std::mutex mutex;
std::map<std::string, std::shared_ptr<const Source>>& Sources() {
  static auto& all = *new std::map<std::string, std::shared_ptr<const Source>>;
  return all;
}

std::shared_ptr<const Source> Parse(const std::string& path, const std::string& text) {
  auto source = std::make_shared<Source>();
  source->path = path;
  source->lines = {0};
  for (size_t i = 0; i < text.size(); ++i)
    if (text[i] == '\n') source->lines.push_back(ptrdiff_t(i) + 1);
  auto result = source->xml.load_buffer(text.data(), text.size());
  if (!result) source->error = source->Place(result.offset) + ": " + result.description();
  return source;
}

// The lock is released while the file is read and parsed, so two threads may parse the same path
// at once; the map keeps the later result.
std::shared_ptr<const Source> Find(const std::string& path) {
  {
    std::lock_guard lock(mutex);
    if (auto found = Sources().find(path); found != Sources().end()) return found->second;
  }
  auto text = Files::Read(Files::Content(path + ".xml"));
  auto source = text ? Parse(path, *text) : nullptr;
  std::lock_guard lock(mutex);
  // A missing file is stored as null, so it isn't looked for again; Define can still replace it.
  return Sources()[path] = source;
}

// What {…} may refer to: the attributes of a <use>, the counters of a <repeat>, and those around it.
struct Scope {
  std::map<std::string, std::string, std::less<>> values;
  Scope* outer = nullptr;
  // Every name looked up here, found or not. Use passes on the attributes that are missing from
  // it.
  std::set<std::string, std::less<>> asked;

  const std::string* Find(std::string_view name) {
    asked.emplace(name);
    if (auto found = values.find(name); found != values.end()) return &found->second;
    return outer ? outer->Find(name) : nullptr;
  }
};

// Evaluates sums and products of numbers and names, such as "96+i*72".
class Sum {
 public:
  Sum(std::string_view text, Scope& scope) : text(text), scope(scope) {}
  // Succeeds only if every word was a number and the whole text was used up. With i at 2,
  // "96+i*72" gives 240.
  bool Read(float& result) {
    result = Terms();
    return isGood && text.empty();
  }

 private:
  char Take(std::string_view signs) {
    if (text.empty() || signs.find(text[0]) == signs.npos) return 0;
    char sign = text[0];
    text.remove_prefix(1);
    return sign;
  }
  float Terms() {
    float v = Factors();
    while (char sign = Take("+-")) v = sign == '+' ? v + Factors() : v - Factors();
    return v;
  }
  float Factors() {
    float v = One();
    while (char sign = Take("*/%")) {
      float by = One();
      v = sign == '*' ? v * by : sign == '/' ? v / by : std::fmod(v, by);
    }
    return v;
  }
  // No sign may precede a number: "-5" fails, though a name may stand for -5. Spaces aren't
  // skipped, so "i + 1" fails too.
  float One() {
    if (Take("(")) {
      float v = Terms();
      isGood = Take(")") && isGood;
      return v;
    }
    auto length = std::min(text.find_first_of("+-*/%()"), text.size());
    std::string_view word = text.substr(0, length);
    text.remove_prefix(length);
    std::string_view number = word;
    if (auto* value = word.empty() || std::isdigit(word[0]) ? nullptr : scope.Find(word)) number = *value;
    float v = 0;
    auto read = std::from_chars(number.data(), number.data() + number.size(), v);
    if (number.empty() || read.ptr != number.data() + number.size()) isGood = false;
    return v;
  }
  std::string_view text;
  Scope& scope;
  bool isGood = true;
};

class Builder {
 public:
  Document& document;
  std::string around;  // Where the current template is used, for messages.

  void Children(const Source& source, const pugi::xml_node& from, pugi::xml_node to, Scope& scope,
                int depth) {
    for (auto child : from.children())
      if (child.type() == pugi::node_element) Element(source, child, to, scope, depth);
  }

 private:
  // A repeat leaves no element of its own. A use whose template has no readable file is copied
  // like an ordinary element, so that Elements::BuildOne can offer its path to the providers.
  void Element(const Source& source, const pugi::xml_node& from, pugi::xml_node to, Scope& scope, int depth) {
    std::string name = from.name(), place = source.Place(from.offset_debug()) + around;
    if (name == "repeat") return Repeat(source, from, to, scope, depth, place);
    if (name == "use") {
      auto path = Fill(from.attribute("template").value(), scope, place);
      auto used = Find(path);
      if (used && used->error.empty()) return Use(source, from, to, scope, depth, place, path, *used);
      if (used) document.errors.push_back(used->error);
    }
    auto made = to.append_child(name.c_str());
    for (auto a : from.attributes()) made.append_attribute(a.name()) = Fill(a.value(), scope, place).c_str();
    made.append_attribute(Document::kPlace) = place.c_str();
    Children(source, from, made, scope, depth);
  }

  void Repeat(const Source& source, const pugi::xml_node& from, pugi::xml_node to, Scope& scope, int depth,
              const std::string& place) {
    Value each = Fill(from.attribute("each").value(), scope, place);
    auto words = each.As<std::vector<std::string>>();
    int count = each.Empty() ? Value(Fill(from.attribute("count").value(), scope, place)).As<int>()
                             : int(words.size());
    std::string as = from.attribute("as").as_string("i"),
                index = from.attribute("index").as_string(as.c_str());
    for (int i = 0; i < count; ++i) {
      Scope inner{{}, &scope, {}};
      inner.values[index] = std::to_string(i);
      // Written after the index, so the word wins when both have the same name, as they do if only
      // `as` is given.
      if (!words.empty()) inner.values[as] = words[i];
      Children(source, from, to, inner, depth);
    }
  }

  void Use(const Source& source, const pugi::xml_node& from, pugi::xml_node to, Scope& scope, int depth,
           const std::string& place, const std::string& path, const Source& used) {
    if (depth >= kDeepest) {
      document.errors.push_back(place + ": " + path + " uses itself");
      return;
    }
    // Has no outer scope: a template sees the attributes of its use, filled in with the caller's
    // names, and nothing else of the caller.
    Scope given;
    for (auto a : from.attributes()) given.values[a.name()] = Fill(a.value(), scope, place);
    given.values.erase("template");
    given.values.try_emplace("name", path.substr(path.rfind('/') + 1));
    auto outermost = used.xml.document_element();
    // Messages from inside the template also tell where it was used. This must be undone before
    // the use's own children are built, since they stand in the calling file.
    auto outside = std::exchange(around, " (" + place + ")");
    Element(used, outermost, to, given, depth + 1);
    around = outside;
    auto made = to.last_child();
    // A {name} deeper inside doesn't use the name up: the outermost element still gets it, unless
    // its own name attribute is made from a parameter.
    if (!std::strchr(outermost.attribute("name").value(), '{')) given.asked.erase("name");
    for (auto& [name, value] : given.values) {
      if (given.asked.contains(name)) continue;
      auto a = made.attribute(name.c_str());
      (a ? a : made.append_attribute(name.c_str())) = value.c_str();
    }
    Children(source, from, made, scope, depth);
  }

  // Tries the name in braces first, then its fallback, then a sum, so a fallback also wins over
  // arithmetic. With i at 1, {96+i*72} is 168. Filled-in text isn't searched again, and a brace
  // that never closes stays as text.
  std::string Fill(std::string_view text, Scope& scope, const std::string& place) {
    std::string filled;
    while (true) {
      auto open = text.find('{'), close = text.find('}', open);
      filled += text.substr(0, open);
      if (close == text.npos) return open == text.npos ? filled : filled + std::string(text.substr(open));
      auto inside = text.substr(open + 1, close - open - 1);
      auto bar = inside.find('|');
      auto name = inside.substr(0, bar);
      float number;
      if (auto* value = scope.Find(name))
        filled += *value;
      else if (bar != inside.npos)
        filled += inside.substr(bar + 1);
      else if (Sum(name, scope).Read(number))
        filled += Value(number).Text();
      else
        document.errors.push_back(place + ": nothing is called {" + std::string(inside) + "}");
      text.remove_prefix(close + 1);
    }
  }
};
}  // namespace

// Null means no file; a file that doesn't parse gives a Document with the error and no elements,
// which callers notice by its empty document_element().
std::shared_ptr<const Document> Document::Read(const std::string& path) {
  auto source = Find(path);
  if (!source) return nullptr;
  auto document = std::make_shared<Document>();
  if (source->error.empty()) {
    Scope scope;
    Builder{*document, {}}.Children(*source, source->xml, document->xml, scope, 0);
  } else {
    document->errors.push_back(source->error);
  }
  return document;
}

bool Document::Exists(const std::string& path) { return Find(path) != nullptr; }

// Replaces the cached Source, so it also hides a file on disk. Documents already read don't
// change.
void Document::Define(const std::string& path, const std::string& text) {
  auto source = Parse(path, text);
  std::lock_guard lock(mutex);
  Sources()[path] = source;
}
}  // namespace engine
