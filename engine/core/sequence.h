#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace engine {
// What a sequence waits for. Waits count its owner's `deltaTime`; `co_await` stands as a statement of its
// own.
struct Wait {
  enum Kind { kSeconds, kNextFrame, kEndOfFrame, kUntil } kind = kNextFrame;
  float seconds = 0;
  std::function<bool()> condition;
};
inline Wait Seconds(float s) { return {Wait::kSeconds, s, {}}; }
inline Wait NextFrame() { return {Wait::kNextFrame, 0, {}}; }
inline Wait EndOfFrame() { return {Wait::kEndOfFrame, 0, {}}; }
inline Wait Until(std::function<bool()> condition) { return {Wait::kUntil, 0, std::move(condition)}; }

// A coroutine that a behaviour runs: `Run(ShowPrice());`. It runs at once up to its first wait, and ends when
// that behaviour's object is deactivated or destroyed. Pass parameters by value, keep only values and Refs
// across a wait, and never write one as a capturing lambda. A sequence can await another sequence.
class Sequence {
 public:
  struct promise_type {
    Wait wait;
    std::coroutine_handle<promise_type> inner, outer;  // a sequence that awaits another
    std::exception_ptr error;
    Sequence get_return_object() {
      return Sequence(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
    auto await_transform(Wait w) {
      wait = std::move(w);
      return std::suspend_always{};
    }
    // The inner sequence runs first; what it throws comes out of the `co_await`.
    struct Nested {
      promise_type* outer;
      bool await_ready() { return !outer->inner; }
      void await_suspend(std::coroutine_handle<promise_type>) {}
      void await_resume() {
        if (!outer->inner) return;
        auto error = outer->inner.promise().error;
        std::exchange(outer->inner, {}).destroy();
        if (error) std::rethrow_exception(error);
      }
    };
    Nested await_transform(Sequence&& s) {
      inner = std::exchange(s.handle, {});
      if (inner) inner.promise().outer = std::coroutine_handle<promise_type>::from_promise(*this);
      return {this};
    }
  };
  Sequence(Sequence&& o) noexcept : handle(std::exchange(o.handle, {})) {}
  Sequence& operator=(Sequence&& o) noexcept {
    std::swap(handle, o.handle);
    return *this;
  }
  ~Sequence() { Drop(handle); }

 private:
  friend class World;
  explicit Sequence(std::coroutine_handle<promise_type> h) : handle(h) {}
  static void Drop(std::coroutine_handle<promise_type> h) {
    if (!h) return;
    Drop(std::exchange(h.promise().inner, {}));
    h.destroy();
  }
  std::coroutine_handle<promise_type> handle;
};
}  // namespace engine
