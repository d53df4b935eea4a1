#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {
class CarControleScript;
class Drivetrain;

// A blink that advances by one step per call.
struct Blink {
  float glowSpeed = 1, glowPower = 0;
  bool glowUp = false;  // The lit half.
  void ShifterEffectGlow();
};

// Controls and gauges of the player's car.
class StartCluster : public engine::Behaviour {
 public:
  inline static engine::Ref<StartCluster> inst;
  // The hidden and the shown position of the accelerator's panel.
  inline static const engine::Vec3 accPanelStartPos{-10.7f, 132.13f, 0}, accPanelEndPos{114.96f, 132.13f, 0};

  static bool CanReachPedal();
  virtual void Accelerate();
  void HoldPedal(bool isKeyHeld);
  void Compression();
  void ToggleAutomaticAccelerator();
  virtual void GearUp();
  void GearUpByKey();  // In the first race the button waits for its hint, and the key doesn't.
  void GearDown();
  void Nitro();

  // The race is on, and the car still stands in neutral.
  static bool IsLaunchDue(const Drivetrain& car);

  // The share of the rev gauge that lies within that range of a point.
  static float ShiftRangeSize(float range, float engineMaxRpm) { return (range + range) / engineMaxRpm; }

  void Created() override;
  void Started() override;
  void Refreshed() override;
  void Frame() override;
  void Destroyed() override;

 protected:
  // The cluster of an online race overrides these.
  struct NitroGauge {
    bool isThere, isOn;
    float capacity;
  };
  virtual CarControleScript* Car() const;
  virtual NitroGauge OwnNitro() const;
  virtual float PanelSpeed() const;
  virtual bool IsInMiddleBand(const Drivetrain& car) const;
  virtual void ShowPedal(const Drivetrain& car);

 private:
  using Image = engine::Image;
  using Object = engine::Object;
  using Rectangle = engine::Rectangle;
  using Text = engine::Text;

  Wired<Rectangle> accPanel{this, "AcceleratorPanel"};
  Wired<engine::CanvasGroup> pedal{this, "AcceleratorPedalButton"};
  Wired<Image> pedalImage{this, "AcceleratorImage"};
  Wired<Image> automaticImage{this, "AutomaticAccelerator"}, automaticArrow{this, "automaticArrow"};
  Wired<Text> automaticText{this, "automaticText"};

  Wired<Object> nitroPanel{this, "NitroClusterPanel"}, nitroBottle{this, "nitroBottle"},
      nitroDoubleBottle{this, "nitroDoubleBottle"};
  Wired<Image> nitroFill{this, "NitroFill"}, nitroContour{this, "nitroContour"};
  Wired<Image> nitroEffect{this, "nitroEffect"}, nitroBurst{this, "nitroBurst"};
  Wired<Text> nitroText{this, "nitroText"};

  Wired<Text> speedText{this, "speedText"}, speedUnitText{this, "speedUnitText"};
  Wired<Text> rpmText{this, "rpmText"}, rpmUnitText{this, "rpmUnitText"};
  Wired<Text> gearText{this, "gearText"};
  Wired<Image> gearBackground{this, "gearBackground"}, shiftEffect{this, "shiftEffect"};
  Wired<Image> shiftIndicator{this, "shiftIndicator"};

  Wired<Rectangle> revImage{this, "revImage"};
  Wired<Image> revFill{this, "revFill"}, speedRpmFill{this, "speedRpmFill"};
  Wired<Rectangle> perfectImage{this, "perfectImage"}, goodImage{this, "goodImage"},
      poorImage{this, "poorImage"};

  Wired<Rectangle> gearUpPanel{this, "GearUpPanel"}, gearDownPanel{this, "GearDownPanel"};
  Wired<Object> manualShifter{this, "ManualShifter"};
  Wired<Image> gearDownImage{this, "GearDownButton"};
  Wired<Object> nextGearArrow{this, "GearUpImage"}, backGearArrow{this, "GearDownImage"};
  Wired<Object> shiftBurst{this, "shiftBurst"};

  Wired<Image> mechanicalTuneIcon{this, "mechanicalTuneIcon"}, tireGripBonusIcon{this, "tireGripBonusIcon"},
      shiftTimeBonusIcon{this, "shiftTimeBonusIcon"};

  float timer = 0;  // of the shift under way, 0..1
  float pedalScale = 1, pedalPulse = 0, nitroAngle = 0;
  int lastGear = -1;
  float lastSpeed = -1, lastRpm = -1, lastNitro = -1;
  bool boostsShown = false;
  Blink blink;

  void ShiftUp(bool waitsForHint);
  static bool TutorialAllowsGearUp(const Drivetrain& car, bool waitsForHint);
  void MovePanel(const Drivetrain& car);
  void ShowNitro();
  void ShiftIndicator(const Drivetrain& car);
  void RpmDisplay(const Drivetrain& car);
  void ShowFigures(const Drivetrain& car);
  void ShowGauge(const Drivetrain& car);
  void ShowGear(const Drivetrain& car);
  void ShowBoosts();
  void ShiftEffect2(const Rectangle& button);
  void NitroEffect();
};

}  // namespace game
