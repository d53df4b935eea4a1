#pragma once
#include <cstdlib>
#include <string>

namespace platform {
// Returns the value of an environment variable such as MV2_CLOUD, or "" if it isn't set.
inline std::string Environment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

// Something outside the game. Each kind is a class whose own functions are the desktop's provider;
// a test derives from it, overrides what it scripts and calls Use() with it.
template <class T>
class Service {
 public:
  static T& Get() {
    static T desktop;
    return other ? *other : desktop;
  }
  static void Use(T* scripted) { other = scripted; }  // Null restores the desktop's provider.
  virtual ~Service() = default;

 private:
  inline static T* other = nullptr;
};

// A service that has to start before it can be used.
template <class T>
class StartedService : public Service<T> {
 public:
  enum State { kIdle, kStarting, kReady, kUnavailable };
  virtual void Start() { state = kUnavailable; }
  bool IsReady() const { return state == kReady; }
  bool HasAnswered() const { return state >= kReady; }  // It has started or failed.

 protected:
  State state = kIdle;
};
}  // namespace platform
