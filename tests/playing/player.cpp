#include "tests/playing/player.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/program/program.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/ui/walk.h"
#include "platform/clock.h"

namespace playing {
using namespace engine;

namespace {
constexpr int kLongestFrame = 120;  // Real seconds; beyond that the game counts as hung.

constexpr double kAMonday = 1798452000;
double& utc = Shared<double>() = kAMonday;

struct Calendar : platform::UtcClock {
  double Now() const override { return Player::Utc(); }
};

Object* FindActive(const std::vector<Object*>& among, const std::function<bool(Object&)>& fits) {
  for (auto* object : among) {
    if (!object->activeSelf()) continue;
    if (fits(*object)) return object;
    if (auto* below = FindActive(object->Children(), fits)) return below;
  }
  return nullptr;
}
}  // namespace

double& Player::Utc() { return utc; }

bool Player::Session(const std::string& dataFolder, int seed, const std::function<void()>& play) {
  std::fflush(nullptr);
  if (pid_t child = fork()) {
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) std::puts(WTERMSIG(status) == SIGALRM ? "The game hung." : "The game crashed.");
    return status == 0;
  }
  for (auto* setting : {"MV2_HOST", "MV2_RELAY", "MV2_CLOUD", "XDG_PICTURES_DIR", "XDG_CONFIG_HOME"})
    unsetenv(setting);
  setenv("HOME", dataFolder.c_str(), 1);
  Calendar calendar;
  platform::UtcClock::Use(&calendar);
  Files::SetData(dataFolder);
  Random::Seed(seed);
  Scenes::isSteady = true;
  bool failed = !Program::Open(Renderer::kNone, 1280, 720, "playing");
  try {
    Scenes::Start(Scenes::Order()[0]);
    play();
  } catch (const GameEnded&) {
  } catch (const GameKilled&) {
    std::fflush(nullptr);
    _exit(failed || Log::Errors());
  } catch (const std::exception& finding) {
    std::puts(finding.what());
    failed = true;
  }
  Program::Close();
  std::fflush(nullptr);
  _exit(failed || Log::Errors());
}

void Player::Frame() {
  alarm(kLongestFrame);
  bool goesOn = Program::Frame(frameTime, false);
  seconds += frameTime;
  Utc() += frameTime;
  if (Log::Errors()) Require(false, "the game logged an error");
  if (!goesOn) throw GameEnded();
  AfterFrame();
}

void Player::Wait(float time) {
  for (double end = seconds + time; seconds < end;) Frame();
}

void Player::Touch(int finger, Vec2 at, Touch::Phase phase) {
  Input::FeedTouch(finger, at, phase);
  Frame();
}

void Player::Tap(Vec2 at, int finger) {
  Touch(finger, at, Touch::kBegan);
  Touch(finger, at, Touch::kEnded);
}

void Player::Drag(Vec2 from, Vec2 way, int frames) {
  Touch(0, from, Touch::kBegan);
  for (int i = 1; i <= frames; ++i) Touch(0, from + way * (float(i) / float(frames)), Touch::kMoved);
  Touch(0, from + way, Touch::kEnded);
}

void Player::Key(const std::string& key) {
  for (bool down : {true, false}) {
    Input::FeedKey(key, down);
    Frame();
  }
}

bool Player::Press(const std::string& name) {
  Vec2 last(-9);
  for (int tries = 0; tries < 60; ++tries) {
    auto* control = Ready(name);
    if (!control) return false;
    Vec2 at = Interface::MiddleOf(*control);
    if (glm::distance(at, std::exchange(last, at)) < 3 && Interface::Answers(at)) break;
    Wait(0.03f);
  }
  Remember(name);
  Tap(last);
  return true;
}

std::vector<Object*> Player::Touchable(const std::vector<std::string>& names) {
  std::vector<Object*> all;
  FindActive(World::Roots(), [&](Object& one) {
    if (!names.empty() && !std::ranges::count(names, one.name)) return false;
    if (one.rectangle && one.rectangle->Others().control && Interface::WhyUntouchable(one).empty())
      all.push_back(&one);
    return false;
  });
  return all;
}

Object* Player::Ready(const std::string& name) {
  return FindActive(World::Roots(), [&](Object& one) {
    return one.name == name && one.rectangle && Interface::WhyUntouchable(one).empty();
  });
}

long Player::NumberIn(const std::string& name) {
  auto* object = FindActive(World::Roots(), [&](Object& one) { return one.name == name; });
  auto text = object ? object->GetInChildren<Text>() : nullptr;
  long number = -1;
  bool isTag = false;
  for (char c : text ? text->text : "") {
    if (c == '<' || c == '>') isTag = c == '<';
    if (!isTag && c >= '0' && c <= '9') number = std::max(number, 0L) * 10 + (c - '0');
  }
  return number;
}

void Player::Remember(const std::string& step) {
  lastSteps.push_back(step);
  if (lastSteps.size() > 40) lastSteps.pop_front();
}

void Player::Require(bool holds, const std::string& otherwise) const {
  if (holds) return;
  std::string report = Scenes::Current() + ", after " + std::to_string(int(seconds)) + " s: " + otherwise;
  report += "\n  last steps:";
  for (auto& step : lastSteps) report += " " + step + ";";
  report += "\n  touchable:";
  for (auto* control : Touchable()) report += " " + control->name;
  throw std::runtime_error(report);
}
}  // namespace playing
