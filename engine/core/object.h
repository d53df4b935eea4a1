#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/ref.h"

namespace engine {
class Behaviour;
class Component;
class Rectangle;

// A node of the scene with a name, a transform, components and ordered children. On a canvas it also has a
// Rectangle.
class Object : public Referable {
 public:
  std::string name, tag;
  int layer = 0;
  Vec3 localPosition{0}, localScale{1};
  Quat localRotation{1, 0, 0, 0};

  // A new object is live at once. If it is active, its components get Created() inside Add.
  static Object& Create(std::string name, Object* parent = nullptr);
  void Destroy();  // The object exists until the end of this frame.
  void DestroyNow();
  void Persist();  // Moves it to the root, where it outlives scene changes.

  bool activeSelf() const { return active; }
  bool activeInHierarchy() const;
  bool RunsInPause() const { return runsInPause || (parent && parent->RunsInPause()); }
  void SetActive(bool value);

  Object* Parent() const { return parent; }
  void SetParent(Object* to, bool keepWorldPlace = false);
  const std::vector<Object*>& Children() const { return children; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling();
  Ref<Object> Find(std::string_view path) const;  // "Child/Grandchild", active or not

  static Ref<Object> FindByName(std::string_view name);  // active objects only
  static std::vector<Ref<Object>> FindAllByTag(std::string_view tag);

  // Components.
  template <class T>
  T& Add();
  template <class T>
  Ref<T> Get() const;  // first of that type, empty when there is none
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  template <class T>
  Ref<T> GetInChildren(bool includeInactive = true) const;  // own object first, depth first
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(bool includeInactive = true) const;
  template <class T>
  Ref<T> GetInParents() const;                                            // own object first
  void EachBehaviour(const std::function<void(Behaviour&)>& call) const;  // own and below, depth first
  Component& Attach(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  // World transform, computed from the parents.
  Mat4 ToParent() const;
  Mat4 ToWorld() const;
  Vec3 Position() const;
  void SetPosition(Vec3 world);
  Quat Rotation() const;
  void SetRotation(Quat world);
  Vec3 LocalEuler() const { return EulerAngles(localRotation); }
  void SetLocalEuler(Vec3 degrees) { localRotation = Euler(degrees); }
  Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
  Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
  Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
  Vec3 PointToWorld(Vec3 local) const { return Vec3(ToWorld() * Vec4(local, 1)); }
  Vec3 PointToLocal(Vec3 world) const { return Vec3(glm::inverse(ToWorld()) * Vec4(world, 1)); }
  void LookAt(Vec3 target, Vec3 up = {0, 1, 0}) { SetRotation(LookRotation(target - Position(), up)); }

  Rectangle* rectangle = nullptr;  // set while the object has one
  bool persistent = false;
  bool runsInPause = false;  // It and all below it go by the unscaled clock, and so do their waits.

  ~Object() override;

 private:
  friend class World;
  friend struct Elements;
  explicit Object(std::string name) : name(std::move(name)) {}
  std::vector<Object*>& Siblings() const;
  template <class T>
  void Gather(std::vector<Ref<T>>& all, bool includeInactive) const;
  bool active = true;
  bool dying = false, gone = false;  // The memory of a destroyed object is kept until the frame ends.
  Object* parent = nullptr;
  std::vector<Object*> children;  // owned
  std::vector<std::unique_ptr<Component>> components;
};

// A part of an object. Renderers, sounds and controls are components; a Behaviour also has callbacks.
class Component : public Referable {
 public:
  Object& object() const { return *owner; }
  bool enabled = true;  // For a behaviour, use SetEnabled().
  bool activeAndEnabled() const { return enabled && owner->activeInHierarchy(); }

 protected:
  friend class Object;
  friend class World;
  // The engine's own components hook in here; the game's use Behaviour's callbacks.
  virtual void OnAttach() {}
  virtual void OnDetach() {}
  virtual Behaviour* AsBehaviour() { return nullptr; }  // This is faster than a dynamic_cast.
  Object* owner = nullptr;
};

template <class T>
Ref<T> Object::Get() const {
  for (auto& c : components)
    if (auto* t = dynamic_cast<T*>(c.get())) return t;
  return nullptr;
}
template <class T>
std::vector<Ref<T>> Object::GetAll() const {
  std::vector<Ref<T>> all;
  for (auto& c : components)
    if (auto* t = dynamic_cast<T*>(c.get())) all.push_back(t);
  return all;
}
template <class T>
T& Object::Add() {
  return static_cast<T&>(Attach(std::make_unique<T>()));
}
template <class T>
Ref<T> Object::GetInChildren(bool includeInactive) const {
  if (auto own = Get<T>()) return own;
  for (auto* child : children)
    if (includeInactive || child->active)
      if (auto found = child->GetInChildren<T>(includeInactive)) return found;
  return nullptr;
}
template <class T>
std::vector<Ref<T>> Object::GetAllInChildren(bool includeInactive) const {
  std::vector<Ref<T>> all;
  Gather(all, includeInactive);
  return all;
}
template <class T>
void Object::Gather(std::vector<Ref<T>>& all, bool includeInactive) const {
  for (auto& c : components)
    if (auto* t = dynamic_cast<T*>(c.get())) all.push_back(t);
  for (auto* child : children)
    if (includeInactive || child->active) child->Gather(all, includeInactive);
}
template <class T>
Ref<T> Object::GetInParents() const {
  for (auto* o = this; o; o = o->parent)
    if (auto found = o->Get<T>()) return found;
  return nullptr;
}
}  // namespace engine
