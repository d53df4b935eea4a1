#include "engine/core/object.h"

#include <cxxabi.h>

#include "engine/core/behaviour.h"
#include "engine/core/world.h"

namespace engine {
namespace {
std::vector<Object*>& AllRoots() { return const_cast<std::vector<Object*>&>(World::Roots()); }

void Collect(Object& from, std::string_view tag, std::vector<Ref<Object>>& found) {
  if (!from.activeSelf()) return;
  if (from.tag == tag) found.push_back(from);
  for (auto* child : from.Children()) Collect(*child, tag, found);
}

Object* FindActive(Object& from, std::string_view name) {
  if (!from.activeSelf()) return nullptr;
  if (from.name == name) return &from;
  for (auto* child : from.Children())
    if (auto* found = FindActive(*child, name)) return found;
  return nullptr;
}
}  // namespace

std::string TypeName(const std::type_info& type) {
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  return name ? name.get() : type.name();
}

void ThrowEmptyReference(const std::type_info& pointer) {
  throw EmptyReference("empty reference to " + TypeName(pointer));
}

std::vector<Object*>& Object::Siblings() const { return parent ? parent->children : AllRoots(); }

Object& Object::Create(std::string name, Object* parent) {
  auto* o = new Object(std::move(name));
  o->parent = parent;
  if (parent) o->layer = parent->layer;
  o->Siblings().push_back(o);
  return *o;
}

Object::~Object() {
  Forget();
  for (auto* child : children) delete child;
}

void Object::EachBehaviour(const std::function<void(Behaviour&)>& call) const {
  for (auto& c : components)
    if (auto* b = c->AsBehaviour()) call(*b);
  for (auto* child : children) child->EachBehaviour(call);
}

Component& Object::Attach(std::unique_ptr<Component> component) {
  auto& added = *component;
  added.owner = this;
  components.push_back(std::move(component));
  added.OnAttach();
  if (auto* behaviour = added.AsBehaviour(); behaviour && activeInHierarchy())
    World::CreateAndEnable(*behaviour);
  return added;
}

void Object::Destroy() { World::DestroyLater(*this); }

void Object::DestroyNow() { World::Destroy(*this); }

void Object::Persist() {
  SetParent(nullptr, true);
  persistent = true;
}

bool Object::activeInHierarchy() const {
  for (auto* o = this; o; o = o->parent)
    if (!o->active || o->gone) return false;
  return true;
}

void Object::SetActive(bool value) {
  if (active == value || gone) return;
  active = value;
  if (parent && !parent->activeInHierarchy()) return;
  value ? World::Wake(*this) : World::Sleep(*this);
}

void Object::SetParent(Object* to, bool keepWorldPlace) {
  if (to == parent || gone) return;
  for (auto* o = to; o; o = o->parent)
    if (o == this) return;  // An object can't become its own descendant.
  Vec3 position, scale;
  Quat rotation;
  if (keepWorldPlace) {
    position = Position(), rotation = Rotation();
    scale = localScale;
    for (auto* o = parent; o; o = o->parent) scale *= o->localScale;
  }
  bool wasActive = activeInHierarchy();
  std::erase(Siblings(), this);
  parent = to;
  Siblings().push_back(this);
  if (keepWorldPlace) {
    for (auto* o = parent; o; o = o->parent)
      for (int i = 0; i < 3; ++i)
        if (o->localScale[i] != 0) scale[i] /= o->localScale[i];
    localScale = scale;
    SetRotation(rotation);
    SetPosition(position);
  }
  bool isActive = activeInHierarchy();
  if (isActive != wasActive) isActive ? World::Wake(*this) : World::Sleep(*this);
}

int Object::SiblingIndex() const {
  auto& all = Siblings();
  return int(std::find(all.begin(), all.end(), this) - all.begin());
}

void Object::SetSiblingIndex(int index) {
  auto& all = Siblings();
  std::erase(all, this);
  all.insert(all.begin() + std::clamp(index, 0, int(all.size())), this);
}

void Object::SetAsLastSibling() { SetSiblingIndex(int(Siblings().size())); }

Ref<Object> Object::Find(std::string_view path) const {
  auto slash = path.find('/');
  auto first = path.substr(0, slash);
  for (auto* child : children) {
    if (child->name != first) continue;
    if (slash == path.npos) return child;
    if (auto found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Ref<Object> Object::FindByName(std::string_view name) {
  auto slash = name.find('/');
  for (auto* root : AllRoots())
    if (auto* found = FindActive(*root, name.substr(0, slash)))
      return slash == name.npos ? Ref<Object>(found) : found->Find(name.substr(slash + 1));
  return nullptr;
}

std::vector<Ref<Object>> Object::FindAllByTag(std::string_view tag) {
  std::vector<Ref<Object>> found;
  for (auto* root : AllRoots()) Collect(*root, tag, found);
  return found;
}

Mat4 Object::ToParent() const {
  Mat4 m = glm::mat4_cast(localRotation);
  for (int i = 0; i < 3; ++i) m[i] *= localScale[i];
  m[3] = Vec4(localPosition, 1);
  return m;
}

Mat4 Object::ToWorld() const { return parent ? parent->ToWorld() * ToParent() : ToParent(); }

Vec3 Object::Position() const { return parent ? parent->PointToWorld(localPosition) : localPosition; }

void Object::SetPosition(Vec3 world) { localPosition = parent ? parent->PointToLocal(world) : world; }

Quat Object::Rotation() const { return parent ? parent->Rotation() * localRotation : localRotation; }

void Object::SetRotation(Quat world) {
  localRotation = parent ? glm::inverse(parent->Rotation()) * world : world;
}
}  // namespace engine
