/*
 * Turns texts from scene files into typed values, finds the objects that behaviours refer to and
 * keeps the register of behaviour classes. FillWants() runs the wiring functions that a
 * behaviour's members left in its wants, and these search with FindNear(). Running sequences and
 * switching behaviours on or off is passed on to World.
 */
#include "engine/core/behaviour.h"

#include <typeindex>
#include <unordered_map>

#include "engine/core/strings.h"
#include "engine/core/world.h"

namespace engine {
namespace {
float ToNumber(std::string_view s) {
  // from_chars doesn't accept a leading plus. Text that is no number leaves v at 0, and anything
  // after a number is ignored.
  if (s.starts_with('+')) s.remove_prefix(1);
  float v = 0;
  std::from_chars(s.data(), s.data() + s.size(), v);
  return v;
}

Object* FindBelow(Object& from, std::string_view name) {
  if (from.name == name) return &from;
  for (auto* child : from.Children())
    if (auto* found = FindBelow(*child, name)) return found;
  return nullptr;
}
}  // namespace

Value::Value(float number) {
  char buffer[32];
  // to_chars writes the shortest text that reads back as the same float, without a closing zero,
  // so its end pointer sets the length.
  text.assign(buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr);
}

bool Value::Flag() const { return text == "true" || Number() != 0; }
float Value::Number() const { return text == "true" ? 1.f : ToNumber(text); }

std::vector<float> Value::Numbers() const {
  std::vector<float> all;
  for (auto& word : Words()) all.push_back(ToNumber(word));
  return all;
}

std::vector<std::string> Value::Words() const { return SplitWords(text, " ,\t\n"); }

Color Value::AsColor() const {
  if (text.starts_with('#')) {
    unsigned hex = 0;
    std::from_chars(text.data() + 1, text.data() + text.size(), hex, 16);
    // More than six digits means that the last two are alpha: #FFCC0080 gives FFCC00 with 128 /
    // 255, about 0.5.
    return text.size() > 7 ? Color::Hex(hex >> 8, float(hex & 255) / 255.f) : Color::Hex(hex);
  }
  auto v = Numbers();
  v.resize(std::max<size_t>(v.size(), 3));
  return {v[0], v[1], v[2], v.size() > 3 ? v[3] : 1.f};
}

Ref<Object> FindNear(const Object& from, std::string_view name) {
  auto slash = name.find('/');
  auto first = name.substr(0, slash);
  auto finish = [&](Object* found) {
    // Only the first name is searched for nearby; the rest of the path must lie below that one
    // match, as no other match is tried.
    return slash == name.npos ? Ref<Object>(found) : found->Find(name.substr(slash + 1));
  };
  const Object* searched = nullptr;
  // Climbs from the object to its root and skips the branch it came from, which has been searched
  // already. Nearer matches therefore win over distant ones, and other roots come last, the
  // persistent ones after the rest.
  for (auto* o = &from; o; searched = o, o = o->Parent()) {
    if (o->name == first) return finish(const_cast<Object*>(o));
    for (auto* child : o->Children())
      if (child != searched)
        if (auto* found = FindBelow(*child, first)) return finish(found);
  }
  for (bool persistent : {false, true})
    for (auto* root : World::Roots())
      if (root != searched && root->persistent == persistent)
        if (auto* found = FindBelow(*root, first)) return finish(found);
  return nullptr;
}

void Behaviour::SetEnabled(bool value) {
  enabled = value;
  // Before creation or under an inactive parent, only the flag changes.
  if (isCreated && object().activeInHierarchy()) World::SetEnabled(*this, value);
}

int Behaviour::Run(Sequence sequence) { return World::Run(*this, std::move(sequence)); }

std::vector<std::string> Behaviour::FillWants() {
  std::vector<std::string> missing;
  for (auto& want : wants)
    if (want.wire && !(!want.target.empty() && want.wire(*this, want.target)) &&
        !want.wire(*this, want.name) && want.required)
      missing.push_back(want.name);
  wants.clear();
  wants.shrink_to_fit();
  return missing;
}

std::map<std::string, BehaviourClass, std::less<>>& BehaviourClass::All() {
  // Registrations run while static objects are being built, so the map is made at first use. It is
  // never destroyed, so it also outlasts them all.
  static auto& all = *new std::map<std::string, BehaviourClass, std::less<>>;
  return all;
}

const BehaviourClass* BehaviourClass::Of(const Behaviour& b) {
  static auto& byType = *new std::unordered_map<std::type_index, const BehaviourClass*>;
  // Rebuilt when the sizes differ, as after a new registration. The pointers stay valid because a
  // std::map doesn't move its entries.
  if (byType.size() != All().size())
    for (auto& [name, c] : All()) byType[*c.type] = &c;
  auto found = byType.find(typeid(b));
  return found == byType.end() ? nullptr : found->second;
}
}  // namespace engine
