#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/behaviour.h"

namespace pugi {
class xml_node;
}

namespace engine {
struct Document;

// Creates objects by path: "UI/LevelUpPanel" is content/UI/LevelUpPanel.xml, and "Cars/Car_7" comes from a
// generator. The new object is named after the last part of the path plus "(Clone)".
class Templates {
 public:
  // An unknown path is logged once and gets a visible placeholder.
  static Ref<Object> Create(const std::string& path, Object* parent = nullptr);
  static bool Exists(const std::string& path);

  // Registers generated content: `make` fills the new object for every path that starts with `prefix`, and
  // returns false if it doesn't know the path.
  static void Provide(std::string prefix, std::function<bool(const std::string& path, Object& into)> make);

 private:
  friend struct Elements;
  static bool Make(const std::string& path, Object& into);
};

// The elements of scene files. Each system of the engine registers its own with Teach().
//   <button name="Next" at="24 96" size="200 64" press="NextMode" icon="arrow-right"/>
// Common to all elements: name, tag, layer, active, persist (outlives scene changes), position, rotation,
// scale, behaviour="A B" ("-B" is switched off at first). An attribute called like a Setting of a behaviour
// sets it, one called like something Wired names another object for it. <object/> has nothing more. <use>,
// <repeat> and {parameters}: see document.h. Styles (content/style.xml): see ui/style.h.
struct Elements {
  // Called for every element of that name with its new object; the children in the file become children of
  // the object afterwards, unless `build` has placed them elsewhere with BuildChildren(). An element taught
  // without `build` makes no object: it is data that its parent's element reads.
  using Build = std::function<void(Object& object, const pugi::xml_node& node)>;
  static void Teach(std::string element, Build build);
  // Builds the children of `node` below `parent` in file order (components are attached, nothing is awake
  // yet).
  static void BuildChildren(Object& parent, const pugi::xml_node& node);

  // What press="NextMode" calls: the nearest behaviour outward that has such a handler.
  // "GarageStage.NextMode" names the behaviour's class, which may then be anywhere; "SelectPart(2)" gives its
  // own value instead of the control's; "A; B" calls both. A handler that doesn't exist is reported when the
  // file is loaded.
  static std::function<void(const Value&)> Handler(Object& control, const std::string& text);

  static std::string Where(const pugi::xml_node& node);  // "scenes/Garage.xml:12", for messages

  // Returns everything in that file that doesn't resolve. The file is built beside the first scene's
  // persistent objects, but no behaviour is woken.
  static std::vector<std::string> Check(const std::string& path);

 private:
  friend class Scenes;
  friend class Templates;
  static Ref<Object> BuildOne(const pugi::xml_node& node, Object* parent);
  static void BuildScene(const Document& document, bool persistentOnly);
  // Wakes what `make` builds only after it has returned.
  static void Stage(const std::function<void()>& make);
  static std::vector<std::string> Resolve();  // Wires the built objects and returns the problems.
};
}  // namespace engine
