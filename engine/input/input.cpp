#include "engine/input/input.h"

#include <map>
#include <set>
#include <utility>

namespace engine {
namespace {
struct Finger {
  Vec2 position{0};
  bool held = false;
};
std::vector<Touch> fed, touches;
std::map<int, Finger> fingers;
std::set<std::string> held, wentDown, wentUp, fedDown, fedUp;
std::string text, fedText;
float pinch = 0, fedPinch = 0;
}  // namespace

const std::vector<Touch>& Input::Touches() { return touches; }
bool Input::KeyDown(const std::string& key) { return wentDown.contains(key); }
bool Input::KeyUp(const std::string& key) { return wentUp.contains(key); }
bool Input::Key(const std::string& key) { return held.contains(key); }
float Input::Pinch() { return pinch; }
Vec3 Input::Acceleration() { return {0, 0, -1}; }

void Input::FeedTouch(int finger, Vec2 position, Touch::Phase phase) {
  fed.push_back({finger, position, Vec2(0), phase});
}
void Input::FeedKey(const std::string& key, bool down) {
  if (down) {
    fedDown.insert(key);
    held.insert(key);
  } else {
    fedUp.insert(key);
    held.erase(key);
  }
}
void Input::FeedText(const std::string& utf8) { fedText += utf8; }
void Input::FeedPinch(float change) { fedPinch += change; }
std::string Input::TakeText() { return std::exchange(text, {}); }

void Input::BeginFrame() {
  touches = std::exchange(fed, {});
  wentDown = std::exchange(fedDown, {});
  wentUp = std::exchange(fedUp, {});
  text = std::exchange(fedText, {});
  pinch = std::exchange(fedPinch, 0.f);
}
}  // namespace engine
