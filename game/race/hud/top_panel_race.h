#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/presentation/cameras/race_views.h"
#include "game/wired.h"

namespace game {

// Shows the pause and camera buttons, the progress of both cars, and the time or the gap.
class TopPanelRace : public engine::Behaviour {
 public:
  inline static engine::Ref<TopPanelRace> inst;
  engine::Wired<engine::Text> timerText{this, "timerText"};
  engine::Wired<engine::Text> multiplayerTimerText{this, "multiplayerTimerText"};

  void Pause();
  void PauseGameAccepted();
  void CameraAngle();
  // Returns the icon of the camera button.
  static const char* CameraSprite(int view) { return view == RaceViews::kOrbit ? "orbit" : "view"; }

  void Created() override;
  void Started() override;
  void Refreshed() override;
  void LateFrame() override;

 private:
  using Object = engine::Object;
  using Slider = engine::Slider;

  Wired<engine::Button> pauseButton{this, "PauseButton"};
  Wired<engine::Image> cameraImage{this, "cameraImage"};
  // The car on "StartPosition1" and the one beside it; online, the other way round.
  Wired<Slider> playerProgression{this, "playerProgression"},
      computerProgression{this, "computerProgression"};
  Wired<Object> progressionPanel{this, "progressionPanel"};
  engine::WiredList<Object> halfMileImages{this, "halfMileImages"};
  Wired<Object> timeDisplayPanel{this, "timeDisplayPanel"},
      distanceDisplayPanel{this, "distanceDisplayPanel"},
      timeDistanceForMultiplayerPanel{this, "timeDistanceForMultiplayerPanel"};
  Wired<engine::Text> distanceText{this, "distanceText"}, distanceUnitText{this, "distanceUnitText"};

  float lastDistance = 1e6f;
  bool viewShown = false, progressionOnlyOnce = false;  // The final positions have been written.

  void MovePanel();
  void ProgressionBar();
  void ProgressionBarMultiplayer();
  void ProgressionBarDrive();
  void ShowGap();
  void NextView(int& view);
  static void Show(Slider& bar, float share);
  static void Paint(Slider& bar, engine::Color color);
};

}  // namespace game
