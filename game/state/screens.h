#pragma once
#include <string>

#include "engine/core/curve.h"
#include "engine/core/ref.h"
#include "engine/core/sequence.h"

namespace engine {
class Camera;
}

namespace game {
// Which scene runs, what its interface is doing, and what all screens share.
struct Screens {
  // Set by the scene just loaded.
  inline static bool logoScene = true, startGameScene = false, playerHome = false, mainMenu = false;
  inline static bool garage = false, createCar = false, bodyShop = false, lobby = false;
  inline static bool drive = false;  // test drive and solo challenges
  inline static bool race = false;
  inline static bool isMultiPlayer = false;  // the chosen race is an online one

  inline static bool loading = false;
  inline static bool cameraCheck = false;  // the panels make way for the view of the car
  inline static bool touchZone = false;    // the touch began on the 3D view
  inline static bool aTutorialIsOn = false, isTakingScreenshot = false, canCheckForResult = false;
  inline static bool aPanelIsInTransition = false, aScrollRectIsInTransition = false;
  inline static bool displayNotes = false, displayNotesCreateCar = false, displayNotesTestDrive = false;
  inline static bool displayStats = false;

  // Anchored positions and speeds of sliding panels.
  inline static const engine::Vec3 zeroPosition{0, 0, 0};
  inline static const engine::Vec3 bottomPanelPosition{0, -720, 0}, topPanelPosition{0, 720, 0};
  inline static const engine::Vec3 leftPanelPosition{-1280, 0, 0}, rightPanelPosition{1280, 0, 0};
  inline static const engine::Vec3 leftSubPanelPosition{-440, 0, 0}, rightSubPanelPosition{440, 0, 0};
  inline static const engine::Vec3 toggleOnRotation{0, 0, 180};
  inline static constexpr float normalPanelSpeed = 7, upDownPanelSpeed = 3.6f, subPanelSpeed = 5;

  inline static int eventDragRatio = 5;  // pixels
  inline static float screenRatio = 1.777777f;
  inline static int startScreenWidth = 1280, startScreenHeight = 720;
  inline static float startScreenDpi = 320, targetDPI = 300;
  inline static engine::Ref<engine::Camera> myMainCamera;
  inline static float myZoomTimeScale = 1;  // slow motion of a race
  inline static std::string playerTag = "Player", computerTag = "Computer";

  // Curves over 0..1, in this order: a pop-in, a pulse, a panel's entrance, the race camera's motion, a
  // camera blend, and an engine's volume over distance.
  static const engine::Curve scaleCurve, overScaleCurve, panelUIEffectCurve;
  static const engine::Curve raceCurve, cameraBlendCurve, soundRollOffCurve;

  // co_await GMS::halfSecondDelay;
  inline static const engine::Wait frameDelay = engine::EndOfFrame();
  inline static const engine::Wait smallSecondDelay = engine::Seconds(0.2f);
  inline static const engine::Wait halfSecondDelay = engine::Seconds(0.5f);
  inline static const engine::Wait secondDelay = engine::Seconds(1);
  inline static const engine::Wait twoSecondDelay = engine::Seconds(2);

  inline static bool quitGame = false;  // The player is asked whether to leave the game.
  inline static engine::Ref<engine::Camera> myUICamera;
};
}  // namespace game
