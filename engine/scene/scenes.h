#pragma once
#include <functional>
#include <memory>
#include <string>

namespace engine {
// A scene on its way: reads in the background up to 0.9 and waits there until activation is allowed.
struct SceneLoad {
  std::string name;
  float progress = 0;
  bool allowActivation = true;
  bool isDone = false;
};

// Scenes are the files content/scenes/NAME.xml; content/scenes/order.txt lists them, first scene first.
class Scenes {
 public:
  static void Load(const std::string& name);  // at once (start of the program, tests)
  static std::shared_ptr<SceneLoad> LoadAsync(const std::string& name);
  static const std::string& Current();
  static int CurrentIndex();  // place in order.txt, -1 before the first scene
  static bool Exists(const std::string& name);

  // Called after every scene load once all its objects are created; lower order first.
  static void OnLoaded(std::function<void(const std::string& name)> hook, int order);
};
}  // namespace engine
