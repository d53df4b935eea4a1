#include "engine/scene/scenes.h"

namespace engine {
namespace {
std::string current;
}
void Scenes::Load(const std::string& name) { current = name; }
std::shared_ptr<SceneLoad> Scenes::LoadAsync(const std::string& name) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  return load;
}
const std::string& Scenes::Current() { return current; }
int Scenes::CurrentIndex() { return -1; }
bool Scenes::Exists(const std::string&) { return false; }
void Scenes::OnLoaded(std::function<void(const std::string&)>, int) {}
}  // namespace engine
