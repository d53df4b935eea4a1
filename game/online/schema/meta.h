#pragma once
#include <bit>
#include <memory>
#include <typeinfo>

#include "game/online/schema/properties.h"

namespace game {

// Every property has the same priority and goes, uncompressed, to the controller and to all proxies.
struct NetProperty {
  static constexpr int kPriority = 1;
  static constexpr uint32_t kFilters = 0xC0000000;
  std::string name;
  int objectOffset = 0;  // The parts of a command are its objects 1 to 3.
};

// Describes a network type.
struct NetMeta {
  // One state update carries at most this much; the rest goes into the next one.
  static constexpr int kPacketMaxBits = 512, kPacketMaxProperties = 16, kPacketMaxPropertiesBits = 5;

  int TypeId = 0;
  std::string_view TypeKey;
  const std::type_info* TypeObject = nullptr;
  std::string name;
  int countObjects = 1;
  std::vector<NetProperty> properties;

  int PropertyIdBits() const { return int(std::bit_width(properties.size())); }
  size_t IndexOf(std::string_view property) const;  // Throws if there is no such property.
};

template <class T>
class Meta;

// An object that goes back to the pool of its type when it is dropped.
struct PoolReturn {
  template <class T>
  void operator()(T* object) const {
    Meta<T>::Instance().Return(object);
  }
};
template <class T>
using Pooled = std::unique_ptr<T, PoolReturn>;

// The meta of one type is also its factory and its pool.
template <class T>
class Meta : public NetMeta {
 public:
  // It is never destroyed, because objects may be returned while the program exits.
  static Meta& Instance() {
    static Meta& instance = *new Meta;
    return instance;
  }

  Pooled<T> Create() {
    if (_pool.empty()) return Pooled<T>(new T());
    Pooled<T> object(_pool.back());
    _pool.pop_back();
    InitObject(*object);
    return object;
  }
  void Return(T* object) { _pool.push_back(object); }

  // Hands an event to the target if that listens to events of this type.
  static void Dispatch(const T& event, auto& target) {
    if (auto* listener = dynamic_cast<typename T::Listener*>(&target)) listener->OnEvent(event);
  }

 private:
  std::vector<T*> _pool;

  Meta() { InitMeta(); }
  static void InitObject(T& object) { object = T(); }

  void InitMeta() {
    TypeId = T::kTypeId;
    TypeKey = NetTypeOf<T>().key;
    TypeObject = &typeid(T);
    name = NetAssets::ToString<T>();
    if constexpr (requires { &T::Input; }) {
      AddPart<decltype(T::Input)>("Input");
      AddPart<decltype(T::Result)>("Result");
      AddPart<decltype(T::LocalResult)>("LocalResult");
    } else {
      for (auto& property : NetAssets::Properties<T>()) properties.push_back({property});
    }
  }

  template <class Part>
  void AddPart(const char* prefix) {
    for (auto& property : Meta<Part>::Instance().properties)
      properties.push_back({NetAssets::Combine(prefix, property.name), countObjects});
    ++countObjects;
  }
};

// The factories that the network knows.
struct NetEnvironment {
  inline static std::vector<const NetMeta*> factories;

  static void EnvironmentSetup();
  static void EnvironmentReset() {}  // The metas live as long as the program.

  // Returns none if the type isn't registered.
  template <class T>
  static Pooled<T> Create() {
    for (auto* factory : factories)
      if (factory->TypeKey == NetTypeOf<T>().key && *factory->TypeObject == typeid(T))
        return Meta<T>::Instance().Create();
    return {};
  }
};

}  // namespace game
