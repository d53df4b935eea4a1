#include "engine/scene/templates.h"

#include "engine/core/log.h"

namespace engine {
namespace {
struct Provider {
  std::string prefix;
  std::function<bool(const std::string&, Object&)> make;
};
std::vector<Provider>& Providers() {
  static auto& all = *new std::vector<Provider>;
  return all;
}
}  // namespace

Ref<Object> Templates::Create(const std::string& path, Object* parent) {
  auto& made = Object::Create(path.substr(path.rfind('/') + 1) + "(Clone)", parent);
  for (auto& p : Providers())
    if (path.starts_with(p.prefix) && p.make(path, made)) return made;
  made.DestroyNow();
  Log::ErrorOnce("nothing is called " + path);
  return nullptr;
}

bool Templates::Exists(const std::string&) { return false; }

void Templates::Provide(std::string prefix, std::function<bool(const std::string&, Object&)> make) {
  Providers().push_back({std::move(prefix), std::move(make)});
}

void Elements::Teach(std::string, Build) {}
void Elements::BuildChildren(Object&, const pugi::xml_node&) {}
std::function<void(const Value&)> Elements::Handler(Object&, const std::string&) {
  return [](const Value&) {};
}
std::string Elements::Where(const pugi::xml_node&) { return {}; }
}  // namespace engine
