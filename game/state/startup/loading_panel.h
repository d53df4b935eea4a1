#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"

namespace game {
// The loading screen: whoever leaves a scene calls LoadingPanel::inst->StartLoadingGarage() or one of the
// others. While a load runs GMS::loading is set and further calls do nothing. A scene that can't be loaded is
// logged as an error, and the current scene goes on.
class LoadingPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<LoadingPanel> inst;
  inline static int tipNumber = 0;          // The last tip, so that two in a row differ across scenes.
  inline static bool waitOnlyOnce = false;  // The first panel of the run has existed for a second.
  inline static bool shaderWarmedUpDone = false;
  inline static std::vector<int> stagesDoneList;  // The strips that were drawn for races on a random strip.
  static constexpr float waitLimit = 8;           // The longest wait for the shaders, in seconds.
  static constexpr int timeInterval = 150;        // Frames between two tips.

  engine::Wired<engine::Object> mainPanel{this, "mainPanel"};
  engine::Wired<engine::Image> bckgImage{this, "bckgImage"}, imageFill{this, "imageFill"};
  engine::Wired<engine::Text> loadingMainText{this, "loadingMainText"};

  void StartLoadingStartGame();  // Shows no loading screen, since the logo has faded to black.
  void StartLoadingPlayerHome();
  void StartLoadingMainMenu();
  void StartLoadingGarage();
  void StartLoadingBodyShop();
  void StartLoadingCreateCar();
  void StartLoadingTestDrive();
  void StartLoadingMultiplayerLobby();
  void StartLoadingRace();         // Loads the strip of the event that was entered.
  void StartLoadingMultiplayer();  // Only shows the screen; the online service loads the scene.
  void LoadDisplay();              // Shows the loading screen without loading anything.
  bool HasBeenSeen() const;        // It is no mere flash, or isn't shown at all.

  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  bool Load(const std::string& scene, bool display = true);
  bool CanActivate();
  void GiveBack(const std::string& why);
  void DrawBackground();
  void DrawTip();
  engine::Sequence WarmUpShaders();
  static std::string RaceScene();

  std::shared_ptr<engine::SceneLoad> async;
  int bckgNumber = 0;
  int frames = 0;
  float waitTime = 0, gateTime = 0;
};
}  // namespace game
