#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The test drive: the player's car alone on a road, read-outs, and an optional paid timing board.
class TestDrive : public engine::Behaviour {
 public:
  inline static engine::Ref<TestDrive> inst;
  inline static bool isInTestDrive = false;
  inline static bool showTabMenu = false;  // The read-outs are open.

  void TestDriveBack();
  void OpenTestRun();
  void OpenTestDriveNotes();
  void OpenCarSpecification();
  void PauseAndPanelAnimators();  // In a pause the gauges and the top bar make way for the notes at once.
  void Pause();                   // Toggles the pause; the pause button loses its background meanwhile.
  void CameraCheck();             // Toggles the view without panels.
  void CameraAngle();             // Changes between the free and the automatic view.

  void Created() override;
  void Frame() override;
  void Disabled() override { inst = nullptr; }

 private:
  engine::Wired<engine::Image> cameraImage{this, "cameraImage"}, pauseImage{this, "Pause"};
  Wired<engine::Rectangle> topPanel{this, "topPanel"}, cameraCheckButton{this, "cameraCheckButton"},
      testRunButton{this, "testRunButton"}, carTestSpecificationPanel{this, "carTestSpecificationPanel"},
      slipDisplay{this, "slipDisplay"}, clusterPanel{this, "ClusterMainPanel"};
  Wired<engine::Object> pauseTestDrivePanel{this, "pauseTestDrivePanel"},
      openIconPanel{this, "openIconPanel"}, closeIconPanel{this, "closeIconPanel"};
  bool scenarioOnlyOnce = false;

  void Introduce();
  void MovePanels();
};

}  // namespace game
