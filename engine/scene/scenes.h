#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
struct Document;

// A scene that is loading in the background. Its progress stops at 0.9 until activation is allowed.
struct SceneLoad {
  std::string name;
  float progress = 0;
  bool allowActivation = true;
  bool isDone = false;
};

// Scenes are the files content/scenes/NAME.xml; content/scenes/order.txt lists them, first scene first.
class Scenes {
 public:
  static void Load(const std::string& name);  // Loads at once; if called during a frame, before the next one.
  static std::shared_ptr<SceneLoad> LoadAsync(const std::string& name);
  static bool IsLoading();  // The next scene is on its way.
  static const std::string& Current();
  static bool Exists(const std::string& name);
  static const std::vector<std::string>& Order();

  // Starts the game in that scene, with everything that the first scene would have kept alive.
  static void Start(const std::string& name);

  // Called after every scene load once all its objects are created; lower order first.
  static void OnLoaded(std::function<void(const std::string& name)> hook, int order);

  // Tours and tests: a load in the background takes exactly one frame, so that runs repeat.
  inline static bool isSteady = false;
  inline static bool hasDevelopmentScenes = false;  // those of content/scenes/dev are found by name too

 private:
  friend class World;
  static void BeforeFrame();  // Activates a scene that has finished loading.
  static void Activate(const std::string& name, const Document* document, bool persistentOnly = false);
};
}  // namespace engine
