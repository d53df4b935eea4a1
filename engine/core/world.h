#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/clock.h"

namespace engine {
// Runs the scene tree. The order below is a contract; much of the game leans on it.
//
// A frame: interface events -> physics steps of 0.02 s that are due -> Frame() by Order(), then by creation
// -> sequences whose wait has ended -> LateFrame() -> drawing -> end-of-frame waits in the order in which
// they began -> destruction and the commit of preferences.
//
// Nothing is seen before its first Frame(). What is switched on when the turn of its order has passed gets it
// before the LateFrame() of the others, or at the latest before the drawing.
//
// A scene change: the old scene ends completely -> all active objects of the new one get Created() and
// Enabled() in file order -> the scene-loaded hooks by their order -> Started() before each behaviour's first
// frame -> Refreshed(), once all of them have started.
class World {
 public:
  static void Step(float unscaledSeconds, const std::function<void()>& draw = {});  // one frame

  // Hooks around a frame, for the engine's own systems (input, interface, sound, preferences).
  static void BeforeFrame(std::function<void()> work);
  static void AfterFrame(std::function<void()> work);

  static const std::vector<Object*>& Roots();

  static void Refresh();  // Refreshed() everywhere, before the next phase of the frame

  // Everything live and of that type, active ones only unless asked.
  template <class T>
  static std::vector<Ref<T>> FindAll(bool includeInactive = false);
  template <class T>
  static Ref<T> Find(bool includeInactive = false);

  static void Pause(bool paused);  // the program loses or regains the foreground: Paused() everywhere
  inline static bool isPaused = false;
  static void Focus(bool focused);  // Focused()
  static void Quit();               // Quitting() everywhere, then everything is destroyed
  static void RequestQuit() { quitRequested = true; }
  inline static bool quitRequested = false;

  // Calls back into the game; what it throws is logged with the behaviour's and the object's name.
  static void Guard(const Component* who, const char* what, const std::function<void()>& call);
  static std::string NameOf(const Component& part);  // "GarageStage on MainPanel"

 private:
  friend class Object;
  friend class Behaviour;
  friend class Scenes;
  friend class Templates;
  friend struct Elements;
  static void Wake(Object& top);   // Created() and Enabled() of everything active below, in order
  static void Sleep(Object& top);  // Disabled() of everything below; its sequences end
  static void Destroy(Object& top);
  static void DestroyLater(Object& top);
  static void EndScene();  // destroys everything that does not persist
  static void CreateAndEnable(Behaviour& behaviour);
  static void SetEnabled(Behaviour& behaviour, bool value);
  static void Retire(Behaviour& behaviour);  // Removes it from the frame loop.
  static void StartNew();
  static void Phase(const char* what, void (Behaviour::*callback)());
  static void Everywhere(const char* what, const std::function<void(Behaviour&)>& call);
  static void Bury();
  inline static bool isStepping = false;

  struct Running;
  static int Run(Behaviour& owner, Sequence sequence);
  static void Resume(Running& running);
  static void ResumeEnded(bool endOfFrame);
  static void Stop(const std::function<bool(const Running&)>& which);
  struct State;
  static State& Get();
};

template <class T>
std::vector<Ref<T>> World::FindAll(bool includeInactive) {
  std::vector<Ref<T>> all;
  for (auto* root : Roots())
    if (includeInactive || root->activeSelf())
      for (auto& found : root->GetAllInChildren<T>(includeInactive)) all.push_back(found);
  return all;
}
template <class T>
Ref<T> World::Find(bool includeInactive) {
  for (auto* root : Roots())
    if (includeInactive || root->activeSelf())
      if (auto found = root->GetInChildren<T>(includeInactive)) return found;
  return nullptr;
}
}  // namespace engine
