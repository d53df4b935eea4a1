/*
 * Reads scene documents, in the background if need be, and puts them in the place of the running
 * scene. LoadAsync, and Load during a step, queue a document for BeforeFrame, which activates at
 * most one per call; otherwise Load activates directly. Activate ends the old scene, builds the
 * new objects and then calls the hooks.
 */
#include "engine/scene/scenes.h"

#include <algorithm>
#include <future>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/scene/document.h"
#include "engine/scene/templates.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
struct Loading {
  std::shared_ptr<SceneLoad> load;
  std::future<std::shared_ptr<const Document>> document;
};
struct Hook {
  std::function<void(const std::string&)> call;
  int order;
};
struct State {
  std::string current;
  std::vector<Loading> loading;
  std::vector<Hook> hooks;
};
State& Get() {
  static auto& state = *new State;
  return state;
}

std::string PathOf(const std::string& name) {
  std::string forDevelopment = "scenes/dev/" + name;
  return Scenes::hasDevelopmentScenes && Document::Exists(forDevelopment) ? forDevelopment : "scenes/" + name;
}
}  // namespace

const std::string& Scenes::Current() { return Get().current; }

bool Scenes::Exists(const std::string& name) { return Document::Exists(PathOf(name)); }

const std::vector<std::string>& Scenes::Order() {
  static const auto order = Files::Rows("scenes/order.txt");
  return order;
}

void Scenes::OnLoaded(std::function<void(const std::string&)> hook, int order) {
  auto& hooks = Get().hooks;
  // upper_bound keeps hooks of equal order in the sequence of their registration.
  auto after = std::ranges::upper_bound(hooks, order, {}, &Hook::order);
  hooks.insert(after, {std::move(hook), order});
}

void Scenes::Load(const std::string& name) {
  if (World::isStepping) {
    LoadAsync(name);
    // Once read, the document can't hold up the next BeforeFrame.
    Get().loading.back().document.wait();
  } else {
    Activate(name, Document::Read(PathOf(name)).get());
  }
}

std::shared_ptr<SceneLoad> Scenes::LoadAsync(const std::string& name) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  Get().loading.push_back({load, std::async(std::launch::async, Document::Read, PathOf(name))});
  return load;
}

bool Scenes::IsLoading() { return !Get().loading.empty(); }

void Scenes::BeforeFrame() {
  auto& all = Get().loading;
  // Nobody is left who could allow these.
  std::erase_if(all, [](auto& l) { return !l.load->allowActivation && l.load.use_count() == 1; });
  for (size_t i = 0; i < all.size(); ++i) {
    auto& [load, document] = all[i];
    if (load->progress < 0.9f) {
      if (!isSteady && document.wait_for(std::chrono::seconds(0)) != std::future_status::ready) continue;
      document.wait();
      load->progress = 0.9f;
    }
    if (!load->allowActivation) continue;
    // Taken off the list first, because the scene's code may start further loads during Activate
    // and so change the list.
    auto ready = std::move(all[i]);
    all.erase(all.begin() + long(i));
    Activate(ready.load->name, ready.document.get().get());
    ready.load->progress = 1;
    // Set even when Activate could only log an error, so whoever waits for it goes on.
    ready.load->isDone = true;
    return;
  }
}

void Scenes::Activate(const std::string& name, const Document* document, bool persistentOnly) {
  if (!document) return Log::Error("there is no scene " + name);
  for (auto& error : document->errors) Log::ErrorOnce(error);
  if (!document->xml.document_element()) return;  // A broken file leaves the current scene running.
  World::EndScene();
  // Set before the build, so that behaviours already see the new name when they wake.
  Get().current = name;
  Elements::Stage([&] { Elements::BuildScene(*document, persistentOnly); });
  // Runs over a copy, since a hook may register another.
  for (auto& hook : std::vector(Get().hooks)) World::Guard(nullptr, "scene loaded", [&] { hook.call(name); });
}

void Scenes::Start(const std::string& name) {
  if (!Order().empty() && name != Order()[0]) {
    // Builds only the persistent objects of the first scene and gives them a step of 0 before the
    // wanted scene is loaded. The hooks run for this scene too.
    Activate(Order()[0], Document::Read("scenes/" + Order()[0]).get(), true);
    World::Step(0);
  }
  Load(name);
}
}  // namespace engine
