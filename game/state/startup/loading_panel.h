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
// told in the log and the player goes on where he is.
class LoadingPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<LoadingPanel> inst;
  inline static int tipNumber = 0;          // shown last; two in a row differ, also across scenes
  inline static bool waitOnlyOnce = false;  // the first panel of the run has been there for a second
  inline static bool shaderWarmedUpDone = false;
  inline static std::vector<int> stagesDoneList;  // of races on a strip by chance
  static constexpr float waitLimit = 8;           // seconds for everything that a loaded scene waits for

  engine::Wired<engine::Object> mainPanel{this, "mainPanel"};
  engine::Wired<engine::Image> bckgImage{this, "bckgImage"}, imageFill{this, "imageFill"};
  engine::Wired<engine::Text> loadingMainText{this, "loadingMainText"};

  void StartLoadingStartGame();  // behind black: without the picture
  void StartLoadingPlayerHome();
  void StartLoadingMainMenu();
  void StartLoadingGarage();
  void StartLoadingBodyShop();
  void StartLoadingCreateCar();
  void StartLoadingTestDrive();
  void StartLoadingMultiplayerLobby();
  void StartLoadingRace();         // the strip of the event that was entered
  void StartLoadingMultiplayer();  // an online race: the other side loads the scene
  void LoadDisplay();              // only the picture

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
