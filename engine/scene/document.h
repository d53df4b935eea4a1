#pragma once
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

namespace engine {
// A scene or template file, ready to be built: <use>, <repeat> and {parameters} are resolved. Every element
// says in kPlace where it stands, for messages. Reading needs nothing of the running game, so any thread may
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
  static void Define(const std::string& path, const std::string& text);  // a file that is not on the disk
};
}  // namespace engine
