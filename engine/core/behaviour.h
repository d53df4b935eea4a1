#pragma once
#include <any>
#include <charconv>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/sequence.h"

namespace engine {
class Behaviour;

// A number or text that a scene file or a control passes to a handler or a setting.
class Value {
 public:
  Value() = default;
  Value(std::string text) : text(std::move(text)) {}
  Value(const char* text) : text(text) {}
  Value(float number);
  Value(int number) : text(std::to_string(number)) {}
  Value(bool flag) : text(flag ? "1" : "0") {}
  // Numbers, bool ("true", "1"), enums by number, std::string, Vec2, Vec3, Vec4, Color ("#FFCC00", "1 0.8
  // 0"), std::vector<float>, std::vector<std::string> (separated by spaces). What is missing reads as 0.
  template <class T>
  T As() const;
  const std::string& Text() const { return text; }
  bool Empty() const { return text.empty(); }

 private:
  bool Flag() const;
  float Number() const;
  Color AsColor() const;
  std::vector<float> Numbers() const;
  std::vector<std::string> Words() const;
  std::string text;
};

template <class T>
T Value::As() const {
  if constexpr (std::is_same_v<T, std::string>) {
    return text;
  } else if constexpr (std::is_same_v<T, bool>) {
    return Flag();
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    return static_cast<T>(Number());
  } else if constexpr (std::is_same_v<T, Color>) {
    return AsColor();
  } else if constexpr (std::is_same_v<T, std::vector<float>>) {
    return Numbers();
  } else if constexpr (std::is_same_v<T, std::vector<std::string>>) {
    return Words();
  } else {
    T v(0.f);
    auto numbers = Numbers();
    for (size_t i = 0; i < numbers.size() && i < size_t(T::length()); ++i) v[int(i)] = numbers[i];
    return v;
  }
}

// A scripted component. World describes the order of its callbacks.
class Behaviour : public Component {
 public:
  void SetEnabled(bool value);
  bool IsEnabled() const { return enabled; }

  // Starts a sequence and returns an id that can stop it.
  int Run(Sequence sequence);
  void Stop(int sequence);
  void StopAll();

  virtual int Order() const { return 0; }  // Lower orders run first in a frame.

  // --- callbacks
  virtual void Created() {}
  virtual void Enabled() {}
  virtual void Started() {}  // before its first frame
  // It was switched on, or what it shows may be out of date, see World::Refresh(). Texts are written here.
  virtual void Refreshed() {}
  virtual void PhysicsStep() {}
  virtual void Frame() {}
  virtual void LateFrame() {}
  virtual void Disabled() {}
  virtual void Destroyed() {}
  virtual void Paused(bool paused) {}  // the program went to the background or came back
  virtual void Focused(bool focused) {}
  virtual void Quitting() {}

  // The references and settings that the class expects from its scene. They are filled before Created().
  struct Want {
    std::string name;
    // Returns false if there is no object of that name and type.
    std::function<bool(Behaviour&, const std::string& target)> wire;
    std::function<void(const Value&)> set;
    bool required = true;
    std::string target;  // Set if the scene names an object other than `name`.
  };
  std::vector<Want> wants;
  std::vector<std::string> FillWants();  // Returns the required names that were not found.

 private:
  friend class World;
  using Component::enabled;  // Change it with SetEnabled(), which calls the callbacks.
  Behaviour* AsBehaviour() override { return this; }
  void EachFrame() { hadFrame = true, Frame(); }
  void FirstFrame() {
    if (!hadFrame) EachFrame();
  }
  bool isCreated = false, isAwake = false, isStarted = false, isFresh = false, hadFrame = false;
  int order = 0;
  long birth = 0;
  int slot = -1;
};

// Finds an object by name, active or not: first in its own subtree, then in those of its parents.
Ref<Object> FindNear(const Object& from, std::string_view name);

// Wired<Text> backText{this, "backText"};   filled from the scene by name; used like a Ref.
// T is Object, a component or a behaviour. `required` false: a scene may leave it out. The scene may name
// another target: <panel ... backText="Other"/>.
template <class T>
class Wired : public Ref<T> {
 public:
  Wired(Behaviour* owner, const char* name, bool required = true) {
    owner->wants.push_back({name,
                            [this](Behaviour& b, const std::string& target) {
                              auto found = FindNear(b.object(), target);
                              if (!found) return false;
                              if constexpr (std::is_same_v<T, Object>)
                                Ref<T>::operator=(found);
                              else
                                Ref<T>::operator=(found->template Get<T>());
                              return this->Get() != nullptr;
                            },
                            {},
                            required});
  }
  using Ref<T>::operator=;
};

// WiredList<Image> claws{this, "claws"};   "claws0", "claws1", ... or the children of "claws", in order.
template <class T>
class WiredList : public std::vector<Ref<T>> {
 public:
  WiredList(Behaviour* owner, const char* name, bool required = true) {
    owner->wants.push_back({name,
                            [this](Behaviour& b, const std::string& target) {
                              this->clear();
                              auto add = [this](Object& o) {
                                if constexpr (std::is_same_v<T, Object>)
                                  this->push_back(o);
                                else if (auto part = o.template Get<T>())
                                  this->push_back(part);
                              };
                              if (auto parent = FindNear(b.object(), target)) {
                                for (auto* child : parent->Children()) add(*child);
                              } else {
                                for (int i = 0;; ++i) {
                                  auto one = FindNear(b.object(), target + std::to_string(i));
                                  if (!one) break;
                                  add(*one);
                                }
                              }
                              return !this->empty();
                            },
                            {},
                            required});
  }
};

// Setting<float> speed{this, "speed", 2.5f};   the scene may give another value: <panel ... speed="3"/>.
template <class T>
class Setting {
 public:
  Setting(Behaviour* owner, const char* name, T initial = {}) : value(std::move(initial)) {
    owner->wants.push_back({name, {}, [this](const Value& v) { value = v.As<T>(); }, false});
  }
  operator const T&() const { return value; }
  const T& operator*() const { return value; }
  const T* operator->() const { return &value; }
  Setting& operator=(T v) {
    value = std::move(v);
    return *this;
  }
  T value;
};

// Behaviours known by name, with the handlers that controls in scene files may call.
struct BehaviourClass {
  using Handler = std::function<void(Behaviour&, const Value&)>;
  std::string name;
  std::function<std::unique_ptr<Behaviour>()> make;
  std::map<std::string, Handler, std::less<>> handlers;
  const std::type_info* type;
  static std::map<std::string, BehaviourClass, std::less<>>& All();
  static const BehaviourClass* Of(const Behaviour& b);  // Returns null for a class that is not registered.
};

namespace detail {
template <class B>
struct Registration {
  Registration(const char* name) {
    auto& c = BehaviourClass::All()[name];
    c.name = name;
    c.make = [] { return std::make_unique<B>(); };
    c.type = &typeid(B);
    self = &c;
  }
  template <class C>
  Registration& Add(const char* name, Sequence (C::*method)()) {
    self->handlers[name] = [method](Behaviour& b, const Value&) { b.Run((dynamic_cast<B&>(b).*method)()); };
    return *this;
  }
  template <class C>
  Registration& Add(const char* name, void (C::*method)()) {
    self->handlers[name] = [method](Behaviour& b, const Value&) { (dynamic_cast<B&>(b).*method)(); };
    return *this;
  }
  Registration& Add(const char* name, void (*function)()) {
    self->handlers[name] = [function](Behaviour&, const Value&) { function(); };
    return *this;
  }
  template <class C, class A>
  Registration& Add(const char* name, void (C::*method)(A)) {
    self->handlers[name] = [method](Behaviour& b, const Value& v) {
      (dynamic_cast<B&>(b).*method)(v.As<std::remove_cvref_t<A>>());
    };
    return *this;
  }
  BehaviourClass* self;
};
}  // namespace detail

// BEHAVIOUR(GarageStage, NextMode, BackMode)   in the class's .cpp, inside its namespace.
// Handlers take nothing or one value: press="SelectPart(2)", or a slider's new value.
#define MV_PARENS ()
#define MV_EXPAND(...) MV_EXPAND3(MV_EXPAND3(MV_EXPAND3(__VA_ARGS__)))
#define MV_EXPAND3(...) MV_EXPAND2(MV_EXPAND2(MV_EXPAND2(__VA_ARGS__)))
#define MV_EXPAND2(...) MV_EXPAND1(MV_EXPAND1(MV_EXPAND1(__VA_ARGS__)))
#define MV_EXPAND1(...) MV_EXPAND0(MV_EXPAND0(MV_EXPAND0(__VA_ARGS__)))
#define MV_EXPAND0(...) __VA_ARGS__
#define MV_HANDLER(Class, Method, ...) \
  .Add(#Method, &Class::Method) __VA_OPT__(MV_AGAIN MV_PARENS(Class, __VA_ARGS__))
#define MV_AGAIN() MV_HANDLER
#define BEHAVIOUR(Class, ...)                      \
  [[maybe_unused]] static auto registered##Class = \
      ::engine::detail::Registration<Class>(#Class) __VA_OPT__(MV_EXPAND(MV_HANDLER(Class, __VA_ARGS__)));
}  // namespace engine
