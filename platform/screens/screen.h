#pragma once
#include <functional>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"

namespace platform {
// What a phone's services draw themselves, the desktop draws with the templates of content/UI/Desktop, on a
// canvas of their own over the game.
class Screen : public engine::Behaviour {
 public:
  inline static std::function<void(engine::Object& canvas)> opened;  // The game hears of each.
  void Close() { object().Destroy(); }

 protected:
  template <class T>
  static T& Create(const std::string& name) {
    auto canvas = engine::Templates::Create("UI/Desktop/" + name);
    for (auto& entrance : canvas->GetAllInChildren<engine::Animator>()) entrance->Play();
    if (opened) opened(*canvas);
    return *canvas->Get<T>();
  }
  static std::string Translate(const std::string& key) {
    return engine::Text::translate ? engine::Text::translate(key) : key;
  }
  static engine::Text& TextIn(engine::Object& row, const std::string& name) {
    return *engine::FindNear(row, name)->Get<engine::Text>();
  }
};
}  // namespace platform
