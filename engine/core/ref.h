#pragma once
#include <concepts>
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace engine {
struct EmptyReference : std::runtime_error {
  using std::runtime_error::runtime_error;
};
std::string TypeName(const std::type_info& type);  // as it is written in the code
[[noreturn]] void ThrowEmptyReference(const std::type_info& pointer);

// Anything that can be destroyed while others still point at it.
class Referable {
 public:
  Referable() = default;
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  virtual ~Referable() { Forget(); }

 protected:
  // References read as empty from here on, also while the rest of the destructor still runs.
  void Forget() {
    if (!tag) return;
    tag->alive = false;
    if (--tag->users == 0) delete tag;
    tag = nullptr;
    forgotten = true;
  }

 private:
  friend class World;
  template <class T>
  friend class Ref;
  struct Tag {
    bool alive = true;
    int users = 1;
  };
  Tag* GetTag() {
    if (!tag && !forgotten) tag = new Tag;
    return tag;
  }
  Tag* tag = nullptr;
  bool forgotten = false;
};

// A weak handle: reads as empty once its target is destroyed; using an empty one throws.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : Ref(target, target ? static_cast<Referable*>(target)->GetTag() : nullptr) {}
  Ref(T& target) : Ref(&target) {}
  Ref(const Ref& o) : Ref(o.target, o.tag) {}
  template <class U>
  requires std::convertible_to<U*, T*> Ref(const Ref<U>& o) : Ref(o.target, o.tag) {}
  ~Ref() { Drop(); }
  Ref& operator=(const Ref& o) {
    if (o.tag) ++o.tag->users;
    Drop();
    target = o.target, tag = o.tag;
    return *this;
  }

  T* Get() const { return tag && tag->alive ? target : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* live = Get();
    if (!live) ThrowEmptyReference(typeid(T*));
    return *live;
  }
  bool operator==(const Ref& o) const { return Get() == o.Get(); }
  bool operator==(const T* o) const { return Get() == o; }
  bool operator==(std::nullptr_t) const { return Get() == nullptr; }

 private:
  template <class U>
  friend class Ref;
  using Tag = Referable::Tag;
  Ref(T* target, Tag* tag) : target(tag ? target : nullptr), tag(tag) {
    if (tag) ++tag->users;
  }
  void Drop() {
    if (tag && --tag->users == 0) delete tag;
    tag = nullptr;
  }
  T* target = nullptr;
  Tag* tag = nullptr;
};
}  // namespace engine
