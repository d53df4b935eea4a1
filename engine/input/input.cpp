#include "engine/input/input.h"

#include <algorithm>
#include <deque>
#include <map>
#include <utility>

namespace engine {
namespace {
struct Finger {
  std::deque<Touch> news;  // Events that no frame has consumed yet.
  Touch now;
  bool down = false;
};
struct Key {
  std::deque<bool> news;
  bool held = false, wentDown = false, wentUp = false;
};
std::map<int, Finger> fingers;
std::map<std::string, Key> keys;
std::vector<Touch> touches;
std::vector<Typed> typed, fedTyped;
std::optional<std::string> copied;
float pinch = 0, fedPinch = 0;
std::optional<Vec2> wheel, fedWheel;
Vec2 mouseMovement{0}, fedMouseMovement{0};

// Consumes a finger's events for one frame. Moves are merged, but a press or a release gets a frame of its
// own, so a tap shorter than a frame is still seen as both.
void Advance(Finger& f) {
  f.now.delta = Vec2(0);
  f.now.phase = Touch::kStationary;
  while (!f.news.empty()) {
    Touch next = f.news.front();
    bool edge = next.phase != Touch::kMoved;
    if (edge && f.now.phase == Touch::kMoved) break;
    f.news.pop_front();
    Vec2 delta = f.down ? f.now.delta + next.position - f.now.position : Vec2(0);
    f.now = next;
    f.now.delta = delta;
    f.down = next.phase == Touch::kBegan || (f.down && !edge);
    if (edge) break;
  }
}

float Spread() { return touches.size() < 2 ? 0 : glm::distance(touches[0].position, touches[1].position); }

const Key* Find(const std::string& name) {
  auto found = keys.find(name);
  return found == keys.end() ? nullptr : &found->second;
}
}  // namespace

const std::vector<Touch>& Input::Touches() { return touches; }
bool Input::KeyDown(const std::string& key) { return Find(key) && Find(key)->wentDown; }
bool Input::AnyKeyDown() {
  return std::ranges::any_of(keys, [](auto& one) { return one.second.wentDown; });
}
bool Input::AnyKey() {
  return std::ranges::any_of(keys, [](auto& one) { return one.second.held; });
}
void Input::TakeKey(const std::string& key) { keys[key].wentDown = false; }
bool Input::KeyUp(const std::string& key) { return Find(key) && Find(key)->wentUp; }
bool Input::Key(const std::string& key) { return Find(key) && Find(key)->held; }
float Input::Pinch() { return pinch; }
std::optional<Vec2> Input::Wheel() { return wheel; }
Vec2 Input::MouseMovement() { return mouseMovement; }
float Input::TakePinch() { return std::exchange(pinch, 0.f); }

void Input::FeedTouch(int finger, Vec2 position, Touch::Phase phase) {
  auto& f = fingers[finger];
  bool down = f.news.empty() ? f.down : f.news.back().phase <= Touch::kStationary;
  // A hovering mouse is no touch.
  if (phase == Touch::kStationary || down == (phase == Touch::kBegan)) return;
  f.news.push_back({finger, position, Vec2(0), phase});
}

void Input::FeedKey(const std::string& key, bool down, bool isRepeat) {
  if (key.empty()) return;  // Some keys have no name, such as the one beside the left Shift if it writes "«".
  auto isHeld = [](const char* name) {
    auto& k = keys[name];
    return k.news.empty() ? k.held : k.news.back();
  };
  if (down)
    fedTyped.push_back({.key = key,
                        .hasShift = isHeld("Left Shift") || isHeld("Right Shift"),
                        .hasCtrl = isHeld("Left Ctrl") || isHeld("Right Ctrl")});
  if (isRepeat) return;
  auto& k = keys[key];
  if (down || (k.news.empty() ? k.held : k.news.back())) k.news.push_back(down);
}

void Input::FeedText(const std::string& utf8) { fedTyped.push_back({.text = utf8}); }
void Input::FeedPinch(float change) { fedPinch += change; }
void Input::FeedMouseMovement(Vec2 movement) { fedMouseMovement += movement; }
void Input::FeedWheel(Vec2 position, float notches) {
  fedWheel = position;
  FeedPinch(notches * 40);
}
std::vector<Typed> Input::TakeTyped() { return std::exchange(typed, {}); }
void Input::Copy(const std::string& text) { copied = text; }
std::optional<std::string> Input::TakeCopied() { return std::exchange(copied, std::nullopt); }

void Input::LetGo() {
  for (auto& [id, f] : fingers)
    FeedTouch(id, f.news.empty() ? f.now.position : f.news.back().position, Touch::kCanceled);
  for (auto& [name, k] : keys) FeedKey(name, false);
}

void Input::BeginFrame() {
  float before = Spread();
  size_t fingersBefore = touches.size();
  touches.clear();
  for (auto& [id, f] : fingers) {
    bool wasDown = f.down;
    Advance(f);
    if (wasDown || f.down) touches.push_back(f.now);
  }
  for (auto& [name, k] : keys) {
    k.wentDown = k.wentUp = false;
    if (k.news.empty()) continue;
    k.held = k.news.front();
    (k.held ? k.wentDown : k.wentUp) = true;
    k.news.pop_front();
  }
  typed = std::exchange(fedTyped, {});
  wheel = std::exchange(fedWheel, std::nullopt);
  mouseMovement = std::exchange(fedMouseMovement, Vec2(0));
  pinch = std::exchange(fedPinch, 0.f);
  if (touches.size() > 1 && fingersBefore == touches.size()) pinch += Spread() - before;
}
}  // namespace engine
