#pragma once
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

namespace engine {
// A scene or template file with its <use>, <repeat> and {parameters} resolved. Every element has its file
// position in the attribute kPlace, for messages. Reading doesn't touch the running game, so any thread may
// do it.
//
//   <repeat count="5" as="i"> <text name="Row{i+1}" at="24 {96+i*72}"/> </repeat>
//   <repeat each="Engine Gearbox Tires" as="part" index="i"> ... </repeat>
//   <use template="UI/Card" part="Engine"/>
//
// The last one fills in {part} or {part|fallback} in content/UI/Card.xml. Attributes that the template
// doesn't ask for go to its outermost element.
struct Document {
  static constexpr const char* kPlace = ":place";
  pugi::xml_document xml;
  std::vector<std::string> errors;

  // `path` without ".xml", below content/. Null when there is no such file.
  static std::shared_ptr<const Document> Read(const std::string& path);
  static bool Exists(const std::string& path);
  // Registers a file that exists only in memory.
  static void Define(const std::string& path, const std::string& text);
};
}  // namespace engine
