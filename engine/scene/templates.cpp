/*
 * Turns elements into objects with behaviours. BuildOne creates the object, lets the function
 * taught for the element fill it, attaches the behaviours and goes on to the children; a use left
 * in the document goes to the providers instead. BuildOne and BuildScene must run inside Stage, or
 * with a Building alive as in Check, because the steps share the state behind `now`, a plain
 * pointer without a lock. When the outermost Stage has built everything, it resolves wants and
 * handlers, logs the problems, and only then activates the new roots and wakes them.
 */
#include "engine/scene/templates.h"

#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/scene/document.h"
#include "engine/scene/scenes.h"

namespace engine {
namespace {
struct Provider {
  std::string prefix;
  std::function<bool(const std::string&, Object&)> make;
};
std::vector<Provider>& Providers() {
  static auto& all = *new std::vector<Provider>;
  return all;
}

std::map<std::string, Elements::Build, std::less<>>& Vocabulary() {
  static auto& all =
      *new std::map<std::string, Elements::Build, std::less<>>{{"object", [](Object&, auto&) {}}};
  return all;
}

// State that exists only while a file is being built.
struct Building;
Building* now = nullptr;
struct Building {
  Building() { now = this; }
  ~Building() { now = nullptr; }
  // Root objects stay inactive until everything is built; the flag says whether they are activated then.
  std::vector<std::pair<Ref<Object>, bool>> tops;
  std::unordered_set<const void*> placed;               // Nodes whose children have been built.
  std::unordered_map<const Object*, std::string> from;  // The file position of each object with behaviours.
  std::vector<std::tuple<Ref<Object>, std::string, std::string>> handlers;
  std::vector<std::string> problems;
  // Set by BuildOne before an element's function runs, since Handler gets no node to take a
  // position from.
  std::string at;
};
void Problem(const std::string& text) { now->problems.push_back(text); }

void Describe(Object& object, const pugi::xml_node& node) {
  auto read = [&](const char* name, auto& field) {
    if (auto a = node.attribute(name)) field = Value(a.value()).As<std::remove_cvref_t<decltype(field)>>();
  };
  read("tag", object.tag);
  read("layer", object.layer);
  read("position", object.localPosition);
  read("persist", object.persistent);
  read("runsInPause", object.runsInPause);
  if (auto a = node.attribute("rotation")) object.SetLocalEuler(Value(a.value()).As<Vec3>());
  if (auto a = node.attribute("scale")) {
    auto scale = Value(a.value()).As<std::vector<float>>();
    object.localScale = scale.size() == 1 ? Vec3(scale[0]) : Value(a.value()).As<Vec3>();
  }
}

void AddBehaviours(Object& object, const pugi::xml_node& node) {
  for (auto& word : Value(node.attribute("behaviour").value()).As<std::vector<std::string>>()) {
    // "-Fade" attaches the behaviour Fade switched off; the name then starts at 1 instead of 0.
    bool isOff = word[0] == '-';
    auto found = BehaviourClass::All().find(std::string_view(word).substr(isOff));
    if (found == BehaviourClass::All().end()) {
      Problem(Elements::Where(node) + ": no behaviour is called " + word);
      continue;
    }
    auto& b = static_cast<Behaviour&>(object.Attach(found->second.make()));
    b.SetEnabled(!isOff);
    // A want with a setter takes the attribute's value now. Others keep the text as the name of
    // their target, which FillWants looks for once everything is built.
    for (auto& want : b.wants)
      if (auto a = node.attribute(want.name.c_str()))
        want.set ? want.set(Value(a.value())) : void(want.target = a.value());
    now->from[&object] = Elements::Where(node);
  }
}

// A handler named in a file, such as "GarageStage.SelectPart(2)".
struct Call {
  std::string behaviour, method;
  Value value;
  bool hasValue = false;

  // "GarageStage.SelectPart(2)" gives behaviour GarageStage, method SelectPart and value 2. The
  // bracket goes before the dot is looked for, since a value such as 0.5 has a dot too.
  explicit Call(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    auto open = text.find('(');
    if (hasValue = open != text.npos; hasValue)
      value = std::string(text.substr(open + 1, text.rfind(')') - open - 1));
    text = text.substr(0, std::min(open, text.find_last_not_of(' ') + 1));
    auto dot = text.find('.');
    if (dot != text.npos) behaviour = text.substr(0, dot);
    method = text.substr(dot == text.npos ? 0 : dot + 1);
  }

  const BehaviourClass::Handler* In(const Behaviour& b) const {
    auto* known = BehaviourClass::Of(b);
    if (!known || (!behaviour.empty() && known->name != behaviour)) return nullptr;
    auto found = known->handlers.find(method);
    return found == known->handlers.end() ? nullptr : &found->second;
  }

  // Finds the nearest behaviour among the parents. One that is named may be anywhere in the scene.
  Behaviour* Find(const Object& from) const {
    for (auto* o = &from; o; o = o->Parent())
      for (auto& b : o->GetAll<Behaviour>())
        if (In(*b)) return b.Get();
    // Without a behaviour's name the search ends with the parents, so an equal method name
    // elsewhere in the scene isn't called.
    Behaviour* found = nullptr;
    if (!behaviour.empty())
      for (auto* root : World::Roots())
        root->EachBehaviour([&](Behaviour& b) {
          if (!found && In(b)) found = &b;
        });
    return found;
  }
  bool MayStandElsewhere() const {  // Then it is looked up when it is called.
    // It is enough that the class exists and has the method; whether an object carries it shows
    // only at the call.
    auto known = BehaviourClass::All().find(behaviour);
    return known != BehaviourClass::All().end() && known->second.handlers.contains(method);
  }
};

// Semicolons separate calls: "Save;Close" gives two. One at the end adds no empty call.
std::vector<Call> Calls(std::string_view text) {
  std::vector<Call> calls;
  while (!text.empty()) {
    auto end = std::min(text.find(';'), text.size());
    calls.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return calls;
}

// Puts a placeholder for a missing template: its path on a canvas, or a box in the world.
void StandIn(const std::string& path, Object& object) {
  pugi::xml_document made;
  bool isFlat = path.starts_with("UI/") || (object.Parent() && object.Parent()->rectangle);
  auto node = made.append_child(isFlat ? "text" : "box");
  node.append_attribute("text") = path.c_str();
  node.append_attribute("color") = "#FF00FF";
  node.append_attribute("touch") = "false";
  if (auto known = Vocabulary().find(node.name()); known != Vocabulary().end()) known->second(object, node);
}
}  // namespace

// Replaces what the element meant before. An empty function makes BuildChildren pass over the
// element.
void Elements::Teach(std::string element, Build build) {
  Vocabulary()[std::move(element)] = std::move(build);
}

std::string Elements::Where(const pugi::xml_node& node) { return node.attribute(Document::kPlace).value(); }

Ref<Object> Elements::BuildOne(const pugi::xml_node& node, Object* parent) {
  std::string element = node.name(), at = Where(node);
  // Objects below an inactive parent can't run yet, so only those without a parent, or with an
  // active one, must be held back in tops.
  bool isTop = !parent || parent->activeInHierarchy();
  auto& object = Object::Create(node.attribute("name").as_string(element.c_str()), parent);
  object.active = false;  // No behaviour wakes before the whole file is built.
  Describe(object, node);
  auto known = Vocabulary().find(element);
  now->at = at;
  try {
    if (element == "use") {
      std::string path = node.attribute("template").value();
      if (!Templates::Make(path, object)) {
        Problem((at.empty() ? "" : at + ": ") + "nothing is called " + path);
        StandIn(path, object);
      }
    } else if (known == Vocabulary().end()) {
      Problem(at + ": unknown element <" + element + ">");
    } else {
      known->second(object, node);
    }
  } catch (const std::exception& e) {
    Problem(at + ": " + e.what());
  }
  if (object.persistent && parent) Problem(at + ": only an outermost element can persist");
  AddBehaviours(object, node);
  // The element's function may have built the children already, perhaps under another parent than
  // the object itself; `placed` keeps them from being built twice.
  if (!now->placed.contains(node.internal_object())) BuildChildren(object, node);
  // The address may belong to another node later, once the document is gone, and would then hide
  // that node's children.
  now->placed.erase(node.internal_object());
  bool isActive = !node.attribute("active") || Value(node.attribute("active").value()).As<bool>();
  if (isTop)
    now->tops.push_back({object, isActive});
  else
    object.active = isActive;
  return object;
}

void Elements::BuildChildren(Object& parent, const pugi::xml_node& node) {
  Stage([&] {
    now->placed.insert(node.internal_object());
    for (auto child : node.children()) {
      auto known = Vocabulary().find(std::string_view(child.name()));
      if (known == Vocabulary().end() || known->second) BuildOne(child, &parent);
    }
  });
}

void Elements::BuildScene(const Document& document, bool persistentOnly) {
  for (auto child : document.xml.document_element().children()) {
    bool persists = Value(child.attribute("persist").value()).As<bool>();
    // A persistent object with this name is already there and isn't built again. The comparison
    // needs the name attribute; the element's own name, which BuildOne falls back to, isn't
    // considered.
    auto isThere = [&](const Object* root) {
      return root->persistent && root->name == child.attribute("name").value();
    };
    if (persists ? std::ranges::any_of(World::Roots(), isThere) : persistentOnly) continue;
    BuildOne(child, nullptr);
  }
}

std::vector<std::string> Elements::Resolve() {
  // Runs when everything is built, because a want or handler may name an object that comes later
  // in the file.
  for (auto& [top, isActive] : now->tops)
    top->EachBehaviour([](Behaviour& b) {
      auto from = now->from.find(&b.object());
      for (auto& missing : b.FillWants())
        if (from != now->from.end())
          Problem(from->second + ": " + World::NameOf(b) + " finds nothing called " + missing);
    });
  for (auto& [control, text, at] : now->handlers)
    for (auto& call : Calls(text))
      if (control && !call.MayStandElsewhere() && !call.Find(*control))
        Problem(at + ": nothing has a handler " + text);
  return std::move(now->problems);
}

void Elements::Stage(const std::function<void()>& make) {
  if (now) return make();  // An enclosing build will activate it.
  // Outlives the Building, so that `now` is null again when behaviours wake: what they create is
  // then a build of its own.
  std::vector<std::pair<Ref<Object>, bool>> tops;
  {
    Building building;
    make();
    for (auto& problem : Resolve()) Log::ErrorOnce(problem);
    tops = std::move(building.tops);
  }
  // All roots get their flag before the first one wakes. Waking one may destroy another, hence the
  // check of top in the second loop.
  for (auto& [top, isActive] : tops) top->active = isActive;
  for (auto& [top, isActive] : tops)
    if (top && top->activeInHierarchy()) World::Wake(*top);
}

std::vector<std::string> Elements::Check(const std::string& path) {
  auto document = Document::Read(path);
  if (!document) return {path + ".xml: no such file"};
  // Not a Stage: the objects are built and resolved but not activated or woken here, and are
  // destroyed at the end.
  Building building;
  auto first = "scenes/" + Scenes::Order()[0];
  // The persistent objects of the first scene are there in the running game, so references to them
  // must be found here too.
  if (auto around = Document::Read(first); around && first != path) BuildScene(*around, true);
  // Drops the problems met while building the first scene.
  building.problems = document->errors;
  if (path.starts_with("scenes/"))
    BuildScene(*document, false);
  else
    BuildOne(document->xml.document_element(), nullptr);
  auto problems = Resolve();
  for (auto& [top, isActive] : building.tops) top->DestroyNow();
  return problems;
}

std::function<void(const Value&)> Elements::Handler(Object& control, const std::string& text) {
  // Only a handler set during a build is checked by Resolve; one set later shows a mistake when it
  // is called.
  if (now) now->handlers.emplace_back(control, text, now->at);
  return [from = Ref<Object>(control), calls = Calls(text), text](const Value& value) {
    for (auto& call : calls)
      if (auto* b = call.Find(*from))
        World::Guard(b, call.method.c_str(), [&] { (*call.In(*b))(*b, call.hasValue ? call.value : value); });
      else
        Log::Error(from->name + ": nothing has a handler " + text);
  };
}

Ref<Object> Templates::Create(const std::string& path, Object* parent) {
  auto document = Document::Read(path);
  pugi::xml_document made;  // Generated content is built like a <use template="..."/> in a file.
  // Without a file, a made-up use element sends the path through BuildOne to the providers.
  if (!document) made.append_child("use").append_attribute("template") = path.c_str();
  Ref<Object> result;
  Elements::Stage([&] {
    if (document) std::ranges::for_each(document->errors, Problem);
    auto node = document ? document->xml.document_element() : made.document_element();
    if (!node) return;
    result = Elements::BuildOne(node, parent);
    if (result) result->name = path.substr(path.rfind('/') + 1) + "(Clone)";
  });
  return result;
}

bool Templates::Exists(const std::string& path) {
  if (Document::Exists(path)) return true;
  // A provider answers only by making the thing, so an inactive object serves for the trial and is
  // destroyed afterwards.
  auto& object = Object::Create(path);
  object.SetActive(false);
  bool isMade = Make(path, object);
  object.DestroyNow();
  return isMade;
}

void Templates::Provide(std::string prefix, std::function<bool(const std::string&, Object&)> make) {
  Providers().push_back({std::move(prefix), std::move(make)});
}

// Asks in order of registration; a provider that returns false leaves the path to the next with a
// fitting prefix.
bool Templates::Make(const std::string& path, Object& into) {
  return std::ranges::any_of(Providers(),
                             [&](auto& p) { return path.starts_with(p.prefix) && p.make(path, into); });
}
}  // namespace engine
