/*
 * Checks that a running game shows the same texts, switches and sliders as it would if its scene
 * or popup were built anew. Disagreement first looks for sounds that play although switched off,
 * then now and then has a fork of the process do the comparing. The fork lets the screen come to
 * rest, may try one changed setting, rebuilds the screen and matches the values by their path in
 * the tree. Its findings come back through a pipe, and an empty string means that nothing was
 * found.
 */
#include "tests/playing/agreement.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/program/program.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/walk.h"
#include "game/car/car_controle_script.h"
#include "game/hub/shared/cart_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/sub_selection_panel.h"
#include "game/state/gms.h"
#include "game/tutorial/scenario_panel.h"
#include "game/tutorial/tutorial_panel.h"

namespace playing {
using namespace engine;
using game::GMS, game::Popup, std::string;

namespace {
constexpr float kFrame = 1 / 30.f;

// What every text, switch and slider on the screen says, by its place in the tree.
using Screen = std::map<string, string>;

Screen Read() {
  Screen all;
  WalkCanvases([](const Canvas&) { return true; },
               [&](const Place& place) {
                 auto& object = *place.object;
                 Vec2 middle = place.toCanvas(place.size / 2.f);
                 bool isInside = middle.x > place.clip.x && middle.y > place.clip.y &&
                                 middle.x < place.clip.z && middle.y < place.clip.w && middle.x > 0 &&
                                 middle.y > 0 && middle.x < Canvas::kSize.x && middle.y < Canvas::kSize.y;
                 // On a screen canvas only what has its middle inside both the clip and the canvas
                 // counts. On other canvases the position is ignored, and those with a depth test
                 // are left out.
                 if (place.canvas->mode == Canvas::kScreen ? !isInside : place.canvas->depthTest) return;
                 if (place.alpha < 0.05f || object.GetInParents<InputField>()) return;
                 string says;
                 if (auto text = object.Get<Text>()) says += text->text;
                 if (auto toggle = object.Get<Toggle>()) says += toggle->isOn ? " on" : " off";
                 if (auto slider = object.Get<Slider>()) says += " " + std::to_string(slider->value);
                 if (says.empty()) return;
                 string path;
                 for (auto* o = &object; o; o = o->Parent()) path = "/" + o->name + path;
                 // Objects with the same path have their words strung together in the order of the
                 // walk: two labels saying A and B give "A;B;".
                 all[path] += says + ";";
               });
  return all;
}

void Wait(float seconds) {
  // Each wait starts the two minutes afresh, so a game that hangs is ended by the signal, and
  // Aside sees that in the child's status.
  alarm(120);
  for (float time = 0; time < seconds; time += kFrame) Program::Frame(kFrame, false);
}

// Waits until nothing but running numbers changes, and returns the rest.
Screen AtRest() {
  Screen screen = Read();
  for (int tries = 0; tries < 20; ++tries) {
    Wait(1);
    Screen now = Read();
    bool isSame = true;
    for (auto& [path, says] : now) isSame = isSame && screen.contains(path);
    for (auto& [path, says] : screen) isSame = isSame && now.contains(path);
    if (isSame && tries > 4 && !now.empty()) {  // Prizes come up one by one.
      // A clock that went from 9 to 8 in the last second is dropped, while a text that stood still
      // is kept.
      std::erase_if(now, [&](auto& one) { return screen[one.first] != one.second; });
      return now;
    }
    screen = std::move(now);
  }
  // An empty screen has no paths to compare, so one that does not settle within 20 tries yields no
  // differences.
  return {};
}

struct Settings {
  int language = GMS::language;
  bool kph = GMS::kph, manual = GMS::manualTransmission;
  float difficulty = GMS::gameDifficultySetting;

  void Apply() const {
    if (GMS::language != language) GMS::SetLanguage(language);
    GMS::kph = kph;
    GMS::manualTransmission = manual;
    GMS::gameDifficultySetting = difficulty;
  }
  const char* ChangeOne(unsigned dice) {
    switch (dice % 4) {
      case 0:
        return language = (language + 1) % 3, "language";
      case 1:
        return kph = !kph, "units";
      case 2:
        return manual = !manual, "gearbox";
      default:
        return difficulty = difficulty < 1 ? 1.2f : 0.8f, "difficulty";
    }
  }
};

Screen Anew() {
  if (auto* popup = Popup::Frontmost(Popup::kCovers)) {
    // The parent is needed to show the popup again and can't be asked for once the popup is
    // destroyed.
    auto* below = (*popup)->Parent();
    (*popup)->DestroyNow();
    popup->Show(below);
  } else {
    Scenes::Load(Scenes::Current());
  }
  return AtRest();
}

string Differences(const Screen& now, const Screen& anew, const string& when) {
  string all;
  for (auto& [path, says] : now)
    if (auto other = anew.find(path); other != anew.end() && other->second != says)
      all += "\n  " + path + " says " + says + " instead of " + other->second + when;
  return all;
}

// Made anew, these would begin again: a drive, a dialog, and what is being tried on the car.
bool IsUnderWay() {
  auto cart = World::Find<game::CartPanel>();
  auto menu = World::Find<game::SubSelectionPanel>(true);
  return GMS::race || GMS::drive || World::Find<game::ScenarioPanel>() ||
         (cart && (GMS::cameraCheck || cart->Covered() != Vec2(0))) || (menu && menu->specNotificationCount);
}

string LookAnew(const string& name, unsigned dice) {
  Screen now = AtRest();
  int car = GMS::CarToDisplay();
  bool isUnderWay = IsUnderWay();

  const Settings before;
  Settings other = before;
  string setting = other.ChangeOne(dice);
  Screen changed, changedAnew, back;
  if (World::Find<game::SubSelectionPanel>(true)) {  // It has the settings.
    // The first reading is the same screen after the switch, the last one is built under the new
    // settings. A speed still in mph in the first but in km/h in the last is a difference.
    other.Apply();
    changed = AtRest();
    before.Apply();
    back = AtRest();
    other.Apply();
    changedAnew = Anew();
    before.Apply();
  }
  Screen anew = Anew();
  // What was different before the change says something about another place, and some offers take turns.
  auto isAsBefore = [&now = std::as_const(now)](const Screen& screen, const string& path) {
    auto was = now.find(path), is = screen.find(path);
    return was != now.end() && is != screen.end() && was->second == is->second;
  };
  std::erase_if(changed,
                [&](auto& one) { return !isAsBefore(back, one.first) || !isAsBefore(anew, one.first); });
  // How much more one can pay also depends on what is in the cart.
  if (isUnderWay && other.difficulty != before.difficulty) changed.clear();
  string found = Differences(changed, changedAnew, " after a change of the " + setting);
  if (isUnderWay || car != GMS::CarToDisplay()) now.clear();
  // A hint gives way to the next one.
  if (auto hint = World::Find<game::TutorialPanel>())
    std::erase_if(now,
                  [&](auto& one) { return one.first.find("/" + hint->object().name + "/") != string::npos; });
  // What is drawn by lot differs each time, though a rare lot can be long in coming.
  for (int lots = 0; lots < 30 && !Differences(now, anew, "").empty(); ++lots) {
    // Two rebuilds that disagree show that a text is random, so it is dropped. A stale text stays,
    // since the rebuilds agree with each other but not with it.
    Screen again = Anew();
    std::erase_if(now, [&](auto& one) { return again[one.first] != anew[one.first]; });
  }
  found += Differences(now, anew, "");
  if (Log::Errors()) found += " logged an error when it was made anew";
  return found.empty() ? "" : name + found;
}

// Has a fork of the process do the looking, so that the play goes on undisturbed.
string Aside(const std::function<string()>& look) {
  int ends[2];
  if (pipe(ends)) return "there is no pipe";
  // Buffered output would otherwise be copied into the child and could come out twice.
  std::fflush(nullptr);
  pid_t child = fork();
  if (!child) {
    string folder = std::filesystem::path(Files::Data()).parent_path(), copy = folder + "-aside";
    if (std::system(("cp -a '" + folder + "' '" + copy + "'").c_str())) _exit(1);  // The dates are shown.
    Preferences::Detach();
    Files::SetData(copy);
    setenv("HOME", copy.c_str(), 1);
    Input::LetGo();
    string found = look();
    std::filesystem::remove_all(copy);
    // Leaves without running the exit handlers and destructors inherited from the parent. The
    // status is 0 only if the whole text was written.
    _exit(write(ends[1], found.data(), found.size()) != ssize_t(found.size()));
  }
  alarm(0);
  // As long as the parent held this end open, its read would not report the end of the text.
  close(ends[1]);
  string found;
  char buffer[4096];
  // Reading comes before waitpid, because a child with more text than the pipe holds would block
  // in write and not exit.
  for (ssize_t n; (n = read(ends[0], buffer, sizeof buffer)) > 0;) found.append(buffer, size_t(n));
  close(ends[0]);
  int status = 0;
  waitpid(child, &status, 0);
  return status ? "the game crashed or hung when a screen was made anew" : found;
}
}  // namespace

string Disagreement(unsigned dice) {
  for (auto* source : SoundSource::All()) {
    bool isMusic = source->group.find("Music") != string::npos;
    if (source->isPlaying() && Mixer::Get(source->group) > -80 && !(isMusic ? GMS::musicOn : GMS::soundsOn))
      return source->object().name + " sounds at volume 0";
  }
  auto* popup = Popup::Frontmost(Popup::kCovers);
  bool canBeMade = popup ? !(popup->traits & Popup::kJoins) : !GMS::race;  // Otherwise its screen makes it.
  auto car = game::CarControleScript::carScript;
  bool isMoving = car && car->carSpeed > 0;
  if (GMS::loading || GMS::logoScene || GMS::startGameScene || !canBeMade || isMoving) return "";
  // What was seldom looked at comes first.
  static std::map<string, unsigned> looks;
  string name = popup ? popup->path : Scenes::Current();
  // The first look at a place needs dice to be a multiple of 6, the second a multiple of 12, and
  // from the tenth on it stays at 60.
  unsigned &before = looks[name], pause = std::min(6 + 6 * before, 60u);
  if (dice % pause) return "";
  ++before;
  // The quotient is passed on because dice itself is a multiple of pause here: with a pause of 12,
  // dice % 4 would be 0 every time and only the language would be changed.
  return Aside([&] { return LookAnew(name, dice / pause); });
}
}  // namespace playing
