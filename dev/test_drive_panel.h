#pragma once
#include <algorithm>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The throttle-hold and rpm-hold controls of the test drive. The car doesn't follow their values, so players
// don't get them.
class TestDrivePanel : public engine::Behaviour {
 public:
  inline static bool controlByTPS = false;
  inline static int testDriveTPS = 100, testDriveRpm = 0;
  static constexpr int minTPS = 1, maxTPS = 100, minRPM = 1000, maxRPM = 10000;
  inline static bool tpsInput = false, rpmInput = false;  // The field is being edited.

  static void AddToEveryTestDrive();

  void ControlByTPS() { Choose(true); }
  void ControlByRPM() { Choose(false); }
  void PlusTPS() { Step(*tpsField, testDriveTPS, 1, minTPS, maxTPS); }
  void MinusTPS() { Step(*tpsField, testDriveTPS, -1, minTPS, maxTPS); }
  void PlusRPM() { Step(*rpmField, testDriveRpm, 100, minRPM, maxRPM); }
  void MinusRPM() { Step(*rpmField, testDriveRpm, -100, minRPM, maxRPM); }

  void Started() override;
  void Frame() override;

 private:
  Wired<engine::InputField> tpsField{this, "TPSField"}, rpmField{this, "RPMField"};
  WiredList<engine::Animator> panels{this, "holdPanel"}, hints{this, "holdHint"};  // throttle, rpm
  WiredList<engine::Image> choices{this, "holdChoices"};

  static void Choose(bool byThrottle);
  static int Limiters(int value, int least, int most) { return std::clamp(value, least, most); }
  static void Step(engine::InputField& field, int& value, int by, int least, int most);
};

}  // namespace game
