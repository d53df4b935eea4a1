#include "engine/core/world.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/scene/scenes.h"

namespace engine {
namespace {
constexpr double kTolerance = 1e-4;  // In seconds. A sum of frame times never equals a wait exactly.

void Report(const Component* who, const char* what, const char* error, bool once = false) {
  std::string line = (who ? World::NameOf(*who) + ", " : "") + what + ": " + error;
  once ? Log::ErrorOnce(line) : Log::Error(line);
}

template <class Call>
void Guarded(const Component* who, const char* what, Call&& call, bool once = false) {
  try {
    call();
  } catch (const std::exception& e) {
    Report(who, what, e.what(), once);
  } catch (...) {
    Report(who, what, "unknown exception", once);
  }
}

void ListTree(Object& top, bool activeOnly, std::vector<Ref<Object>>& all) {
  if (activeOnly && !top.activeSelf()) return;
  all.push_back(top);
  for (auto* child : top.Children()) ListTree(*child, activeOnly, all);
}

bool IsBelow(const Object* o, const Object& top) {
  while (o && o != &top) o = o->Parent();
  return o;
}

// While it exists, `deltaTime` is that of this behaviour.
struct OwnTime {
  explicit OwnTime(const Behaviour& b) {
    if (Clock::timeScale != 1 && b.object().RunsInPause()) Clock::deltaTime = Clock::unscaledDeltaTime;
  }
  ~OwnTime() { Clock::deltaTime = scaled; }
  const float scaled = Clock::deltaTime;
};
}  // namespace

struct World::Running {
  int id;
  Behaviour* owner;
  std::coroutine_handle<Sequence::promise_type> top;
  Wait* wait = nullptr;
  double left = 0;  // seconds
  long since = 0;   // The frame in which the wait began.
  long ticket = 0;  // Orders the waits by when they began.
  bool isRunning = false, isStopped = false;
  ~Running() { Sequence::Drop(top); }
};

struct World::State {
  std::vector<Object*> roots;
  // The enabled behaviours. They are sorted at the start of each phase; until then new ones stay at the end.
  std::vector<Behaviour*> behaviours;
  bool hasNews = false;  // Some came, went or have to be refreshed; StartNew() sees to it.
  std::vector<std::unique_ptr<Running>> sequences;
  std::vector<Ref<Object>> doomed;
  std::vector<Object*> buried;
  std::vector<std::function<void()>> before, after;
  long births = 0, tickets = 0;
  int lastSequence = 0;
  double physicsTime = 0;
};

World::State& World::Get() {
  static auto& state = *new State;
  return state;
}

const std::vector<Object*>& World::Roots() { return Get().roots; }
void World::BeforeFrame(std::function<void()> work) { Get().before.push_back(std::move(work)); }
void World::AfterFrame(std::function<void()> work) { Get().after.push_back(std::move(work)); }

void World::Guard(const Component* who, const char* what, const std::function<void()>& call) {
  Guarded(who, what, call);
}

std::string World::NameOf(const Component& part) {
  auto* behaviour = dynamic_cast<const Behaviour*>(&part);
  auto* known = behaviour ? BehaviourClass::Of(*behaviour) : nullptr;
  return (known ? known->name : TypeName(typeid(part))) + " on " + part.object().name;
}

void World::Step(float seconds, const std::function<void()>& draw) {
  auto& s = Get();
  isStepping = true;
  ++Clock::frameCount;
  Clock::unscaledDeltaTime = seconds;
  Clock::deltaTime = seconds * Clock::timeScale;
  Clock::unscaledTime += Clock::unscaledDeltaTime;
  Clock::time += Clock::deltaTime;

  Scenes::BeforeFrame();
  StartNew();
  for (size_t i = 0; i < s.before.size(); ++i) Guarded(nullptr, "before the frame", s.before[i]);
  for (s.physicsTime += Clock::deltaTime; s.physicsTime > Clock::fixedDeltaTime - kTolerance;
       s.physicsTime -= Clock::fixedDeltaTime)
    Phase("PhysicsStep", &Behaviour::PhysicsStep);
  Phase("Frame", &Behaviour::EachFrame);
  ResumeEnded(false);
  Phase("Frame", &Behaviour::FirstFrame);
  Phase("LateFrame", &Behaviour::LateFrame);
  Phase("Frame", &Behaviour::FirstFrame);
  if (draw) Guarded(nullptr, "the picture", draw);
  ResumeEnded(true);

  for (size_t i = 0; i < s.doomed.size(); ++i)  // Destroying an object may add others to the list.
    if (auto* o = s.doomed[i].Get()) Destroy(*o);
  s.doomed.clear();
  Bury();
  for (size_t i = 0; i < s.after.size(); ++i) Guarded(nullptr, "after the frame", s.after[i]);
  isStepping = false;
}

// ---------------------------------------------------------------- behaviours

void World::CreateAndEnable(Behaviour& b) {
  if (!b.isCreated) {
    b.isCreated = true;
    b.FillWants();
    b.order = b.Order();
    b.birth = ++Get().births;
    Guarded(&b, "Created", [&] { b.Created(); });
  }
  if (b.enabled && b.object().activeInHierarchy()) SetEnabled(b, true);
}

void World::SetEnabled(Behaviour& b, bool value) {
  if (b.isAwake == value) return;
  if (!value) {
    Retire(b);
    Guarded(&b, "Disabled", [&] { b.Disabled(); });
    return;
  }
  auto& s = Get();
  b.isAwake = s.hasNews = true;
  b.isFresh = b.hadFrame = false;
  b.slot = int(s.behaviours.size());
  s.behaviours.push_back(&b);
  Guarded(&b, "Enabled", [&] { b.Enabled(); });
}

void World::Retire(Behaviour& b) {
  if (!b.isAwake) return;
  b.isAwake = false;
  Get().behaviours[b.slot] = nullptr;
  Get().hasNews = true;
}

void World::StartNew() {
  auto& s = Get();
  while (s.hasNews) {
    s.hasNews = false;
    std::erase(s.behaviours, nullptr);
    std::sort(s.behaviours.begin(), s.behaviours.end(), [](const Behaviour* a, const Behaviour* b) {
      return a->order != b->order ? a->order < b->order : a->birth < b->birth;
    });
    for (size_t i = 0; i < s.behaviours.size(); ++i) s.behaviours[i]->slot = int(i);
    for (size_t i = 0, count = s.behaviours.size(); i < count; ++i) {
      auto* b = s.behaviours[i];
      if (!b || b->isStarted) continue;
      b->isStarted = true;
      Guarded(b, "Started", [&] { b->Started(); });
    }
    if (s.hasNews) continue;  // Texts may need what others prepare in Started().
    for (size_t i = 0, count = s.behaviours.size(); i < count; ++i) {
      auto* b = s.behaviours[i];
      if (!b || std::exchange(b->isFresh, true)) continue;
      Guarded(b, "Refreshed", [&] { b->Refreshed(); });
    }
  }
}

void World::Refresh() {
  auto& s = Get();
  for (auto* b : s.behaviours)
    if (b) b->isFresh = false;
  s.hasNews = true;
}

void World::Phase(const char* what, void (Behaviour::*callback)()) {
  StartNew();
  auto& all = Get().behaviours;
  for (size_t i = 0, count = all.size(); i < count; ++i)
    if (auto* b = all[i]) {
      OwnTime time(*b);
      Guarded(
          b, what, [&] { (b->*callback)(); }, true);
    }
}

void World::Everywhere(const char* what, const std::function<void(Behaviour&)>& call) {
  auto& all = Get().behaviours;
  for (size_t i = 0, count = all.size(); i < count; ++i)
    if (auto* b = all[i]) Guarded(b, what, [&] { call(*b); });
}

void World::Pause(bool paused) {
  isPaused = paused;
  Everywhere("Paused", [=](Behaviour& b) { b.Paused(paused); });
}

void World::Focus(bool focused) {
  Everywhere("Focused", [=](Behaviour& b) { b.Focused(focused); });
}

void World::Quit() {
  Everywhere("Quitting", [](Behaviour& b) { b.Quitting(); });
  for (auto* root : std::vector(Roots())) Destroy(*root);
  Bury();
}

// ---------------------------------------------------------------- objects

void World::Wake(Object& top) {
  std::vector<Ref<Object>> all;
  ListTree(top, true, all);
  for (auto& o : all)
    for (size_t i = 0; o && o->activeInHierarchy() && i < o->components.size(); ++i)
      if (auto* b = o->components[i]->AsBehaviour()) CreateAndEnable(*b);
}

void World::Sleep(Object& top) {
  std::vector<Ref<Object>> all;
  ListTree(top, false, all);
  for (auto& o : all)
    for (size_t i = 0; o && i < o->components.size(); ++i)
      if (auto* b = o->components[i]->AsBehaviour()) SetEnabled(*b, false);
  Stop([&](const Running& r) { return IsBelow(&r.owner->object(), top); });
}

void World::DestroyLater(Object& top) { Get().doomed.push_back(top); }

void World::Destroy(Object& top) {
  if (top.dying) return;
  top.dying = true;
  Sleep(top);
  std::vector<Ref<Object>> all;
  ListTree(top, false, all);
  for (auto& o : all)
    for (size_t i = 0; o && i < o->components.size(); ++i)
      if (auto* b = o->components[i]->AsBehaviour(); b && b->isCreated)
        Guarded(b, "Destroyed", [&] { b->Destroyed(); });
  Stop([&](const Running& r) { return IsBelow(&r.owner->object(), top); });

  std::erase(top.Siblings(), &top);
  all.clear();
  ListTree(top, false, all);
  for (auto& ref : all) {
    auto& o = *ref;
    o.dying = o.gone = true;
    for (auto& c : o.components) {
      if (auto* b = c->AsBehaviour()) Retire(*b);  // Its last callbacks may have enabled it again.
      c->OnDetach();
      c->Forget();
    }
    o.Forget();
  }
  Get().buried.push_back(&top);
}

// Frees destroyed objects, once none of their callbacks can still be running.
void World::Bury() {
  for (auto* o : std::exchange(Get().buried, {})) delete o;
}

void World::EndScene() {
  for (auto& root : std::vector<Ref<Object>>(Roots().begin(), Roots().end()))
    if (root && !root->persistent) Destroy(*root);
}

// ---------------------------------------------------------------- sequences

int World::Run(Behaviour& owner, Sequence sequence) {
  if (!owner.object().activeInHierarchy()) {
    Report(&owner, "Run", "a sequence was started on an object that is switched off");
    return 0;
  }
  auto& s = Get();
  auto& running =
      *s.sequences.emplace_back(new Running{++s.lastSequence, &owner, std::exchange(sequence.handle, {})});
  int id = running.id;
  Resume(running);
  return id;
}

void World::Resume(Running& r) {
  auto at = r.top;
  while (at.promise().inner) at = at.promise().inner;
  r.isRunning = true;
  while (true) {
    at.resume();
    if (!at.done()) {
      if (!at.promise().inner) break;  // The sequence is waiting.
      at = at.promise().inner;
    } else if (at.promise().outer) {
      at = at.promise().outer;
    } else {
      r.isStopped = true;
      if (at.promise().error)
        Guarded(r.owner, "sequence", [&] { std::rethrow_exception(at.promise().error); });
      break;
    }
  }
  r.isRunning = false;
  if (r.isStopped) {
    Sequence::Drop(std::exchange(r.top, {}));
    return;
  }
  r.wait = &at.promise().wait;
  r.left = r.wait->seconds;
  r.since = Clock::frameCount;
  r.ticket = ++Get().tickets;
}

void World::ResumeEnded(bool endOfFrame) {
  auto& s = Get();
  std::erase_if(s.sequences, [](auto& r) { return r->isStopped && !r->isRunning; });
  std::vector<Running*> waiting;
  for (auto& r : s.sequences)
    if ((r->wait->kind == Wait::kEndOfFrame) == endOfFrame && (endOfFrame || r->since < Clock::frameCount))
      waiting.push_back(r.get());
  std::sort(waiting.begin(), waiting.end(), [](auto* a, auto* b) { return a->ticket < b->ticket; });
  for (auto* r : waiting) {
    if (r->isStopped) continue;
    OwnTime time(*r->owner);
    bool hasEnded = r->wait->kind != Wait::kUntil;
    if (r->wait->kind == Wait::kSeconds) hasEnded = (r->left -= Clock::deltaTime) <= kTolerance;
    if (r->wait->kind == Wait::kUntil)
      Guarded(
          r->owner, "Until", [&] { hasEnded = r->wait->condition(); }, true);
    if (hasEnded && !r->isStopped) Resume(*r);
  }
}

void World::Stop(const std::function<bool(const Running&)>& which) {
  auto& all = Get().sequences;
  for (size_t i = 0; i < all.size(); ++i) {
    auto& r = *all[i];
    if (r.isStopped || !which(r)) continue;
    r.isStopped = true;
    if (!r.isRunning) Sequence::Drop(std::exchange(r.top, {}));
  }
}

void Behaviour::Stop(int sequence) {
  World::Stop([=](const World::Running& r) { return r.id == sequence; });
}

void Behaviour::StopAll() {
  World::Stop([this](const World::Running& r) { return r.owner == this; });
}
}  // namespace engine
