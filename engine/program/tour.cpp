#include "engine/program/tour.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <regex>
#include <thread>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/program/program.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/walk.h"

namespace engine {
namespace {
constexpr float kFrame = 1 / 60.f;
constexpr float kPatience = 2;  // Seconds to wait for a control to slide in.

struct Failure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Line {
  int number = 0;
  std::string text;
  std::vector<std::string> words;

  const std::string& Word(size_t i) const {
    if (i >= words.size()) throw Failure("something is missing");
    return words[i];
  }
  template <class T = float>
  T Number(size_t i) const {
    T v = 0;
    auto& word = Word(i);
    auto read = std::from_chars(word.data(), word.data() + word.size(), v);
    if (read.ec != std::errc() || read.ptr != word.data() + word.size())
      throw Failure(word + " is no number");
    return v;
  }
};

// Splits at spaces; a quoted text is one word.
std::vector<std::string> Words(const std::string& line) {
  std::vector<std::string> words;
  for (size_t i = 0; i < line.size(); ++i) {
    if (std::isspace(line[i])) continue;
    if (line[i] == '#') break;
    auto& word = words.emplace_back();
    bool quoted = line[i] == '"';
    for (i += quoted; i < line.size() && (quoted ? line[i] != '"' : !std::isspace(line[i])); ++i) {
      if (quoted && line.compare(i, 2, "\\\"") == 0) ++i;
      word += line[i];
    }
  }
  return words;
}

void FindAll(const std::vector<Object*>& among, const std::string& name, std::vector<Object*>& found) {
  for (auto* o : among) {
    if (o->name == name) found.push_back(o);
    FindAll(o->Children(), name, found);
  }
}

// Returns whether any part of the object is visible.
bool IsShown(const Object& object) {
  if (!object.activeInHierarchy()) return false;
  if (!object.rectangle) return true;
  bool shown = false;
  WalkCanvases([](const Canvas&) { return true; },
               [&](const Place& place) {
                 if (shown || place.alpha < 0.05f) return;
                 auto* o = place.object;
                 while (o && o != &object) o = o->Parent();
                 if (!o || (place.rectangle->Others().graphics.empty() && place.object != &object)) return;
                 Vec2 a = place.toCanvas(Vec2(0)), b = place.toCanvas(place.size);
                 Vec2 from = glm::max(glm::min(a, b), Vec2(place.clip.x, place.clip.y));
                 Vec2 to = glm::min(glm::max(a, b), Vec2(place.clip.z, place.clip.w));
                 shown = place.canvas->mode == Canvas::kWorld || (from.x + 1 < to.x && from.y + 1 < to.y);
               });
  return shown;
}

// "Panel/Button" picks one of several objects of the same name. A touchable one is preferred, then a visible
// one.
Object* FindObject(const std::string& name) {
  auto slash = name.rfind('/');
  std::vector<Object*> all;
  FindAll(World::Roots(), name.substr(slash + 1), all);
  if (slash != name.npos)
    std::erase_if(all, [outer = name.substr(0, slash)](Object* o) {
      while (o && o->name != outer) o = o->Parent();
      return !o;
    });
  for (auto* o : all)
    if (o->rectangle && Interface::WhyUntouchable(*o).empty()) return o;
  for (auto* o : all)
    if (IsShown(*o)) return o;
  return all.empty() ? nullptr : all[0];
}

Object& Named(const std::string& name) {
  auto* object = FindObject(name);
  if (!object) throw Failure("nothing is called " + name);
  return *object;
}

std::string WithoutTags(const std::string& text) {
  static const std::regex tags("<[^<>]*>");
  return std::regex_replace(text, tags, "");
}

bool Compare(const std::string& is, const std::string& sign, const std::string& wanted) {
  if (sign == "~") return std::regex_search(is, std::regex(wanted));
  double a = 0, b = 0;
  auto number = [](const std::string& s, double& v) {
    return std::from_chars(s.data(), s.data() + s.size(), v).ptr == s.data() + s.size() && !s.empty();
  };
  bool numbers = number(is, a) && number(wanted, b);
  bool areWhole = a == std::floor(a) && b == std::floor(b);
  double tolerance = areWhole ? 0 : 1e-5 * std::max(1.0, std::abs(b));
  if (sign == "=") return numbers ? std::abs(a - b) <= tolerance : is == wanted;
  if (sign == "!=") return !Compare(is, "=", wanted);
  if (sign == "<" || sign == ">") return numbers && (sign == "<" ? a < b : a > b);
  throw Failure("what is " + sign + "?");
}

std::string Preference(const std::string& key) {
  if (!Preferences::HasKey(key)) throw Failure("no preference is called " + key);
  if (auto text = Preferences::GetString(key); !text.empty()) return text;
  constexpr int kOther = -123456789;
  if (int v = Preferences::GetInt(key, kOther); v != kOther) return std::to_string(v);
  return Value(Preferences::GetFloat(key)).Text();
}

// A "$DATA" at the start of a word stands for the data folder of the tour.
std::string InData(const std::string& word) {
  return word.starts_with("$DATA")
             ? std::filesystem::path(Files::Data()).parent_path().string() + word.substr(5)
             : word;
}

// One run of the game, from a start to the quit or the end of the file.
class Session {
 public:
  explicit Session(const Tour& tour) : tour(tour) {}

  void Do(const Line& line) {
    auto& command = line.Word(0);
    auto found = Commands().find(command);
    if (found == Commands().end()) throw Failure("what is " + command + "?");
    bool before = command == "pref" || command == "env" || command == "seed" || command == "start";
    if (!before && !isRunning) throw Failure("the game isn't running");
    if (command == "pref" && isRunning) throw Failure("the game is running");
    (this->*found->second)(line);
  }

  void End() {
    if (isRunning) Program::Close();
    isRunning = false;
  }
  void TakeShot(const std::string& name) {
    Frame(true);
    std::filesystem::path file = std::filesystem::path(tour.shots) / name;
    if (!file.has_extension()) file += ".png";
    if (!tour.picture) return;
    auto picture = Renderer::ReadBack();
    Files::Write(file.string(), file.extension() == ".jpg" ? picture.EncodeJpeg() : picture.EncodePng());
  }
  bool isRunning = false;
  long frames = 0;
  double logicSeconds = 0;

 private:
  using Command = void (Session::*)(const Line&);
  static const std::map<std::string, Command>& Commands() {
    static const std::map<std::string, Command> all{
        {"pref", &Session::Pref},     {"seed", &Session::Seed},        {"start", &Session::Start},
        {"press", &Session::Press},   {"down", &Session::Down},        {"up", &Session::Up},
        {"hold", &Session::Hold},     {"drag", &Session::Drag},        {"tap", &Session::Tap},
        {"swipe", &Session::Swipe},   {"pinch", &Session::Pinch},      {"type", &Session::Type},
        {"key", &Session::Key},       {"wait", &Session::Wait},        {"until", &Session::Until},
        {"expect", &Session::Expect}, {"shot", &Session::Shot},        {"quit", &Session::Quit},
        {"pace", &Session::Pace},     {"wheel", &Session::Wheel},      {"env", &Session::Env},
        {"kill", &Session::Kill},     {"minimize", &Session::Minimize}};
    return all;
  }

  void Frame(bool draw = false) {
    if (!isRunning) throw Failure("the game has ended");
    auto start = std::chrono::steady_clock::now();
    bool goesOn = Program::Frame(kFrame, draw && tour.picture);
    if (!draw)
      ++frames,
          logicSeconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    if (!goesOn) End();
    if (pace > 0)
      std::this_thread::sleep_until(pacedSince +
                                    std::chrono::duration<double>(++pacedFrames * kFrame / pace));
  }
  void Frames(float seconds) {
    for (long left = std::lround(seconds / kFrame); left > 0; --left) Frame();
  }

  void Pref(const Line& line) {
    auto &key = line.Word(1), &kind = line.Word(2), &value = line.Word(3);
    Preferences::Open(Files::Data());
    if (kind == "int")
      Preferences::SetInt(key, line.Number<int>(3));
    else if (kind == "float")
      Preferences::SetFloat(key, line.Number(3));
    else if (kind == "text")
      Preferences::SetString(key, value);
    else
      throw Failure("what kind is " + kind + "?");
    Preferences::Close();
  }
  void Env(const Line& line) { setenv(line.Word(1).c_str(), InData(line.Word(2)).c_str(), 1); }
  void Seed(const Line& line) { Random::Seed(uint64_t(line.Number(1))); }
  void Start(const Line& line) {
    if (isRunning) throw Failure("the game is running");
    Scenes::isSteady = true;
    if (!Program::Open(tour.picture ? Renderer::kOffscreen : Renderer::kNone, tour.width, tour.height,
                       "tour"))
      throw Failure("there is no picture");
    isRunning = true;
    auto& scene = line.words.size() > 1 ? line.words[1] : Scenes::Order()[0];
    if (!Scenes::Exists(scene)) throw Failure("there is no scene " + scene);
    Scenes::Start(scene);
    Frame();
  }
  void Quit(const Line&) { End(); }
  void Kill(const Line&) { isRunning = false; }  // The process ends next, with everything left open.
  void Minimize(const Line&) {
    World::Pause(true);
    World::Pause(false);
  }

  // Waits until the control stands still, and returns where to touch it.
  Vec2 Reach(const std::string& name) {
    Vec2 last(-1);
    std::string why;
    for (float left = kPatience; left > 0; left -= kFrame) {
      if (auto* object = FindObject(name); !object) {
        why = "nothing is called " + name;
      } else if (why = Interface::WhyUntouchable(*object); why.empty()) {
        Vec2 middle = Interface::MiddleOf(*object);
        if (glm::distance(middle, last) < 0.5f && Interface::Answers(middle)) return middle;
        last = middle;
      }
      Frame();
    }
    if (why.empty()) return last;  // The control never stops moving.
    throw Failure(why);
  }
  void Touch(int finger, Vec2 at, engine::Touch::Phase phase) {
    Input::FeedTouch(finger, at, phase);
    Frame();
  }
  void Tap(Vec2 at, float seconds = 0.05f) {
    Touch(0, at, engine::Touch::kBegan);
    Frames(seconds);
    Touch(0, at, engine::Touch::kEnded);
  }
  void Press(const Line& line) { Tap(Reach(line.Word(1))); }
  void Hold(const Line& line) { Tap(Reach(line.Word(1)), line.Number(2)); }
  void Tap(const Line& line) { Tap(Vec2(line.Number(1), line.Number(2))); }
  void Down(const Line& line) {
    auto& name = line.Word(1);
    if (fingers.contains(name)) throw Failure("a finger is there already");
    Vec2 at = Reach(name);
    int finger = 1;
    while (std::ranges::any_of(fingers, [&](auto& f) { return f.second.first == finger; })) ++finger;
    fingers[name] = {finger, at};
    Touch(finger, at, engine::Touch::kBegan);
  }
  void Up(const Line& line) {
    auto found = fingers.find(line.Word(1));
    if (found == fingers.end()) throw Failure("no finger is there");
    auto [finger, at] = found->second;
    fingers.erase(found);
    Touch(finger, at, engine::Touch::kEnded);
  }
  void Drag(const Line& line) { Drag(Reach(line.Word(1)), Vec2(line.Number(2), line.Number(3))); }
  void Swipe(const Line& line) {
    Drag(Vec2(line.Number(1), line.Number(2)), Vec2(line.Number(3), line.Number(4)));
  }
  void Pinch(const Line& line) {
    Input::FeedPinch(line.Number(1));
    Frame();
  }
  void Wheel(const Line& line) {
    Input::FeedWheel(Vec2(line.Number(1), line.Number(2)), line.Number(3));
    Frame();
  }
  void Drag(Vec2 from, Vec2 way) {
    constexpr int kSteps = 15;
    Touch(0, from, engine::Touch::kBegan);
    for (int i = 1; i <= kSteps; ++i) Touch(0, from + way * (float(i) / kSteps), engine::Touch::kMoved);
    Frames(0.1f);  // The finger rests, so that a list gets no momentum.
    Touch(0, from + way, engine::Touch::kEnded);
  }
  void Type(const Line& line) {
    auto& text = line.Word(2);
    auto* object = &Named(line.Word(1));
    auto field = object->Get<InputField>();
    if (!field) throw Failure("nothing can be typed there");
    if (!field->isFocused) Press(line);
    Input::FeedText(text);
    Frame();
  }
  void Key(const Line& line) {
    for (bool down : {true, false}) {
      Input::FeedKey(line.Word(1), down);
      Frame();
    }
  }
  void Wait(const Line& line) { Frames(line.Number(1)); }
  void Until(const Line& line) {
    for (long left = std::lround(line.Number(1) / kFrame); !Holds(line, 2); --left) {
      if (left <= 0) throw Failure("the time is up" + found);
      Frame();
    }
  }
  void Expect(const Line& line) {
    if (!Holds(line, 1)) throw Failure("it doesn't hold" + found);
  }
  void Pace(const Line& line) {
    pace = line.Number(1);
    pacedSince = std::chrono::steady_clock::now();
    pacedFrames = 0;
  }
  void Shot(const Line& line) { TakeShot(line.Word(1)); }

  bool Holds(const Line& line, size_t at) {
    auto &kind = line.Word(at), &name = line.Word(at + 1);
    found.clear();
    if (kind == "scene") {
      found = ": the scene is " + Scenes::Current();
      return Scenes::Current() == name;
    }
    if (kind == "log") {
      std::regex wanted(line.Word(at + 2));
      return std::ranges::any_of(Log::Lines(), [&](auto& l) { return std::regex_search(l, wanted); });
    }
    if (kind == "file") {
      std::filesystem::path path = InData(name);
      std::regex wanted(path.filename().string());
      return std::ranges::any_of(Files::List(path.parent_path()), [&](auto& file) {
        return std::regex_match(file, wanted) &&
               Files::Read(path.parent_path() / file).value_or("").find(line.Word(at + 2)) != file.npos;
      });
    }
    if (kind == "pref") {
      auto value = Preference(name);
      found = ": it is " + value;
      return Compare(value, line.Word(at + 2), line.Word(at + 3));
    }
    auto* object = FindObject(name);
    if (kind == "shown") return object && IsShown(*object);
    if (kind == "hidden") return !object || !IsShown(*object);
    if (kind == "ready") {
      found = ": " + (object ? Interface::WhyUntouchable(*object) : "nothing is called " + name);
      return object && Interface::WhyUntouchable(*object).empty();
    }
    if (kind != "text") throw Failure("what is " + kind + "?");
    auto text = object ? object->GetInChildren<Text>() : nullptr;
    if (!text) {
      found = ": no text is called " + name;
      return false;
    }
    auto words = text->plain ? text->text : WithoutTags(text->text);
    found = ": it is \"" + words + "\"";
    return Compare(words, line.Word(at + 2), line.Word(at + 3));
  }

  const Tour& tour;
  float pace = 0;
  std::chrono::time_point<std::chrono::steady_clock, std::chrono::duration<double>> pacedSince;
  long pacedFrames = 0;
  std::map<std::string, std::pair<int, Vec2>> fingers;
  std::string found;  // The actual value, for the failure message.
};

std::vector<Line> ReadLines(const std::string& file) {
  std::vector<Line> lines;
  std::ifstream in(file);
  if (!in) throw Failure("no such file");
  int number = 0;
  for (std::string text; std::getline(in, text);) {
    ++number;
    if (auto words = Words(text); !words.empty()) lines.push_back({number, text, words});
  }
  return lines;
}

int Play(const Tour& tour, const Line* line, const Line* end) {
  Session session(tour);
  Random::Seed(1);
  auto fail = [&](const std::string& why) {
    std::printf("%s:%d: %s\n  %s\n", tour.file.c_str(), line->number, line->text.c_str(), why.c_str());
    if (session.isRunning) try {
        session.TakeShot("failed");
        std::printf("  see %s/failed.png\n", tour.shots.c_str());
      } catch (...) {
      }
    return 1;
  };
  try {
    for (; line != end; ++line) session.Do(*line);
    session.End();
  } catch (const std::exception& e) {
    return fail(e.what());
  }
  --line;
  if (tour.strict && Log::Errors())
    return fail("the game logged " + std::to_string(Log::Errors()) + " errors");
  if (session.frames)
    std::printf("%s: %.1f s of play, %.3f ms a frame\n", tour.file.c_str(), double(session.frames) * kFrame,
                session.logicSeconds / double(session.frames) * 1e3);
  return 0;
}
}  // namespace

// Each run of the game has its own process, because the game's state is static and a new start must not
// inherit it.
int Tour::Run() {
  bool ownData = data.empty();
  std::error_code ignored;
  if (ownData) {
    data = std::filesystem::temp_directory_path() / ("tour-" + std::to_string(getpid()));
    std::filesystem::remove_all(data, ignored);  // A tour that was killed may have left it.
  }
  Files::SetData(data);
  int result = 0;
  try {
    auto lines = ReadLines(file);
    for (size_t from = 0, to; from < lines.size() && !result; from = to) {
      for (to = from; to < lines.size() && lines[to].words[0] != "quit" && lines[to].words[0] != "kill";)
        ++to;
      to = std::min(to + 1, lines.size());
      std::fflush(nullptr);
      if (pid_t child = fork(); child == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);  // A signal that ends the tour ends its game too.
        int failed = Play(*this, &lines[from], lines.data() + to);
        std::fflush(nullptr);
        _exit(failed);
      } else {
        int status = 0;
        waitpid(child, &status, 0);
        result = WIFEXITED(status) ? WEXITSTATUS(status) : 1;
        if (WIFSIGNALED(status))
          std::printf("%s: the game crashed, signal %d\n", file.c_str(), WTERMSIG(status));
      }
    }
  } catch (const Failure& e) {
    std::printf("%s: %s\n", file.c_str(), e.what());
    result = 1;
  }
  if (ownData) std::filesystem::remove_all(data, ignored);
  return result;
}
}  // namespace engine
