#pragma once
#include <mutex>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/core/world.h"

namespace game {
// The base of a behaviour that exists once, is created on first use and survives scene changes.
// T gives its name in kName.
template <class T>
class Singleton : public engine::Behaviour {
 public:
  // Returns null once the object has been destroyed, so that nothing recreates it while the game quits.
  static engine::Ref<T> Instance() {
    if (applicationIsQuitting) return nullptr;
    std::lock_guard guard(_lock);
    if (!instance) instance = engine::World::Find<T>();
    if (!instance) {
      auto& object = engine::Object::Create(std::string("(singleton) ") + T::kName);
      object.Persist();
      instance = &object.template Add<T>();
    }
    return instance;
  }

  void Destroyed() override { applicationIsQuitting = true; }

 private:
  inline static engine::Ref<T> instance;
  inline static std::recursive_mutex _lock;  // The new behaviour may ask for itself while it is created.
  inline static bool applicationIsQuitting = false;
};
}  // namespace game
