/*
 * Buttons here pass presses on to whatever car, pause panel or result screen the race holds at
 * that moment, while the read-outs poll static flags and copy them into widgets frame by frame. A
 * value changed elsewhere therefore shows on a later frame without any notice being sent. Some
 * small panels read their flag just once, when they start. GraphPanel alone gathers data of its
 * own: it samples the car by distance and draws what it has kept.
 */
#include <algorithm>

#include "engine/core/log.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_set_up.h"
#include "game/car/car_timer.h"
#include "game/car/torque_curves_list.h"
#include "game/opponent/leader_controle_script.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/instantiate_cars.h"
#include "game/race/pause_main_panel.h"
#include "game/race/race.h"
#include "game/race/results/results_solo.h"
#include "game/state/gms.h"
#include "game/wired.h"

// Race controls and read-outs that no scene of the game uses. EventGallery lays them over a race or a test
// drive.
namespace game {
namespace race_bench {
using engine::Behaviour, engine::Image, engine::Object, engine::Text;

// The panel needs an Animator on its own object, since the result is used unchecked.
void Show(const Behaviour& panel, bool value) {
  panel.object().Get<engine::Animator>()->SetBool("Show", value);
}
// A false start counts as well, so whatever waits for this also goes away when the start is
// spoiled.
bool IsStartOver() { return Race::christmasEnded || Race::falseStart; }
// Halves go to the even neighbour: 62.5 gives 62 and 63.5 gives 64.
std::string Whole(float value) { return std::to_string(int(engine::RoundHalfEven(value))); }

class RaceBench : public Behaviour {
 public:
  void Brake() {
    if (Car()) Car()->BrakePressButton();
  }
  void ReleaseBrake() {
    if (Car()) Car()->BrakeReleasedButton();
  }
  void Steer(bool isLeft) {
    if (Car()) isLeft ? Car()->SteerLeftButton() : Car()->SteerRightButton();
  }
  void ReleaseSteering(bool isLeft) {
    if (Car()) isLeft ? Car()->SteerLeftRelease() : Car()->SteerRightRelease();
  }
  void StraightenCurve() { TorqueCurvesList::SetCurveLinear(TorqueCurvesList::veCurve); }
  void DisableCars() { InstantiateCars::inst->DisableCars(); }
  void DestroyCars() { InstantiateCars::inst->DestroyCars(); }
  // Each press creates one more car; Frame reports on the one that computerScript refers to.
  void SendLeader() { engine::Templates::Create("Cars/Car_14")->Add<LeaderControleScript>(); }

  void WatchReplay() {
    if (ResultsSolo::inst) ResultsSolo::inst->WatchReplay();
  }

  // The buttons of the older pause overlay.
  void Pause() {
    if (TopPanelRace::inst) TopPanelRace::inst->Pause();
  }
  void Resume() {
    if (PauseMainPanel::inst) PauseMainPanel::inst->Resume();
  }
  void Quit() {
    if (PauseMainPanel::inst) PauseMainPanel::inst->Quit();
  }
  void Units(bool isMetric) { GMS::kph = isMetric; }

  void Frame() override {
    auto speed = [](float kmh) { return Whole(CarSetUp::RoundNum(kmh, 5)); };
    figures->text = "Best trap speeds " + speed(CarTimer::GetBestQuarterMileTrapSpeedFromScripts()) + " / " +
                    speed(CarTimer::GetBestHalfMileTrapSpeedFromScripts());
    // The text was set afresh just above, so this part is added once a frame and vanishes along
    // with the leader.
    if (auto& leader = LeaderControleScript::computerScript)
      figures->text += ", leader " + speed(leader->carSpeed);
    finishPanels->SetActive(Race::finish);
    auto& car = CarControleScript::carScript;
    // The exchange stands last in the condition, so the flag is used up only when a car has
    // reached its mark. Put first, it would be spent on the first frame and the comment would
    // never come.
    if (car && car->capture0To100 && !std::exchange(isTo100Shown, true))
      CommentPanel::PostTimeAccelerationComment(CarTimerTo100::playTime);
  }

 private:
  Wired<Text> figures{this, "benchFigures"};
  Wired<Object> finishPanels{this, "finishPanels"};
  bool isTo100Shown = false;

  // Looks the car up for each call instead of keeping it, as it may be gone between a press and
  // its release. Null means that there is no car.
  static CarControleScript* Car() { return CarControleScript::carScript.Get(); }
};
BEHAVIOUR(RaceBench, Brake, ReleaseBrake, Steer, ReleaseSteering, StraightenCurve, DisableCars, DestroyCars,
          SendLeader, WatchReplay, Pause, Resume, Quit, Units)

// The older pause overlay, with a choice of units.
class UIPause : public Behaviour {
 public:
  // Exactly one of the two is told to be active, whichever code changed the pause flag.
  void ButtonDisplay() {
    pauseButton->SetActive(!GMS::pause);
    pausePanel->SetActive(GMS::pause);
  }
  void Frame() override {
    ButtonDisplay();
    // The pause objects are dealt with before this return, so they also work during the opening
    // camera move. Until it ends, the unit images keep the opacity that they had.
    if (!(Race::christmasStart || GMS::drive) || !CameraRace::isAnimationFinish) return;
    kphImage->color.a = GMS::kph ? 1 : 0.5f;
    mphImage->color.a = GMS::kph ? 0.5f : 1;
  }

 private:
  Wired<Object> pauseButton{this, "OldPause"}, pausePanel{this, "PausePanel"};
  Wired<Image> kphImage{this, "KPH"}, mphImage{this, "MPH"};
};
BEHAVIOUR(UIPause)

// Gear, speed and engine speed as plain numbers.
class Data : public Behaviour {
 public:
  void Frame() override {
    auto& car = CarControleScript::carScript;
    if (!car) return;
    // Gears are stored two above the forward gear's number less one: 0 is reverse, 1 is neutral,
    // and 2 shows as "1".
    gearDisplayText->text = car->gear == 0 ? "R" : car->gear == 1 ? "N" : std::to_string(car->gear - 1);
    // The car's speed is in km/h, so 100 shows as "62" when miles are chosen.
    speedDisplayText->text = Whole(car->carSpeed * (GMS::kph ? 1 : 0.621371f));
    // An engine below idle shows its idle speed. The clamp requires that idle isn't above
    // engineMaxRpm.
    rpmDisplayText->text = Whole(std::clamp(car->speedRpm, car->idle, car->engineMaxRpm));
  }

 private:
  Wired<Text> gearDisplayText{this, "gearDisplay"}, speedDisplayText{this, "speedDisplay"},
      rpmDisplayText{this, "rpmDisplay"};
};
BEHAVIOUR(Data)

// Collects figures of the player's car while it drives, and draws the speeds among them.
class GraphPanel : public Behaviour {
 public:
  struct Graph {
    // The values double as indices into graphs. CollectGraphsValues fills Speed to Torque by
    // counting up, so these four must stay first and in this order, and kCount must stay last.
    enum Specification {
      Speed,
      Rpm,
      Power,
      Torque,
      DriveWheelTorque,
      DriveWheelTorqueLost,
      NextGearRpm,
      TorqueNextGear,
      AirResistance,
      DownForce,
      Kynetic,
      WheelRpm,
      RollingResistance,
      Acceleration,
      TractiveEffort,
      TotalResistance,
      SurplusEffort,
      RequiredPower,
      kCount
    } specification;
    std::vector<float> values;
  };

  void SetGraphArray() {
    for (int i = 0; i < Graph::kCount; ++i) graphs[i] = {Graph::Specification(i), {}};
  }

  void CollectGraphsValues(int index) {
    auto& car = *CarControleScript::carScript;
    for (int i = Graph::Speed; float value : {car.carSpeed, car.rpm, car.currentHp, car.indicatedTorque})
      graphs[i++].values.push_back(value);
    // The arrays have a fixed size, so the caller must keep the index below kSamples, as Frame
    // does.
    rpm[index] = car.rpm;
    speed[index] = car.carSpeed;
    distance[index] = car.object().Position().z;
  }

  // The length of the Speed list is the sample count, so this also makes Frame start again at
  // index 0. The plain arrays keep old numbers until they are overwritten.
  void ClearAllGraphsValues() {
    for (auto& graph : graphs) graph.values.clear();
  }

  void Started() override { SetGraphArray(); }

  // It takes a sample at every ten metres.
  void Frame() override {
    auto& car = CarControleScript::carScript;
    int count = int(graphs[Graph::Speed].values.size());
    // The distance is measured from the last sample, not from a fixed grid: after one at 10.4 the
    // next is due beyond 20.4. A long frame still gives one sample, and sampling stops at 40.
    if (car && count < kSamples && car->object().Position().z > (count ? distance[count - 1] + 10 : 0.1f))
      CollectGraphsValues(count++);
    line->points.clear();
    auto size = line->object().rectangle->Size();
    // Sample 20 at 150 lands at half the width and half the height; 300 would reach the full
    // height.
    for (int i = 0; i < count; ++i)
      line->points.push_back(size * engine::Vec2(float(i) / kSamples, speed[i] / 300));
    summary->text = std::to_string(count) + " samples" + (count ? ", " + Whole(rpm[count - 1]) + " rpm" : "");
  }

 private:
  static constexpr int kSamples = 40;
  std::array<Graph, Graph::kCount> graphs{};
  std::array<float, kSamples> rpm{}, speed{}, distance{};
  Wired<engine::Polyline> line{this, "benchGraph"};
  Wired<Text> summary{this, "benchGraphSummary"};
};
BEHAVIOUR(GraphPanel, ClearAllGraphsValues)

// A banner that follows one of the race's flags until the start is over.
template <const bool& flag>
struct CountBanner : Behaviour {
  // The flag is a reference, so each frame sees its current value.
  void Frame() override {
    Show(*this, flag);
    if (IsStartOver()) object().Destroy();
  }
};
using One = CountBanner<Race::one>;
using Two = CountBanner<Race::two>;
BEHAVIOUR(One)
BEHAVIOUR(Two)

struct StartBonus : Behaviour {
  void Frame() override {
    if (IsStartOver()) object().Destroy();
  }
};
BEHAVIOUR(StartBonus)

struct BonusPanel : Behaviour {
  // Read once at the start, so a later finish doesn't open a panel that has already started.
  void Started() override { Show(*this, Race::finish); }
};
BEHAVIOUR(BonusPanel)

struct MainResultsPanel : BonusPanel {};
BEHAVIOUR(MainResultsPanel)

struct ResultsSubPanel : Behaviour {
  void Frame() override {
    // With no results in charge, the animator keeps its last setting.
    if (auto& results = ResultsScreen::inCharge) Show(*this, !results->showMoreDetails);
  }
};
BEHAVIOUR(ResultsSubPanel)

struct UITimer : Behaviour {
  void Started() override { object().SetActive(!GMS::drive); }
};
BEHAVIOUR(UITimer)

struct UIProgression : Behaviour {
  void Started() override { object().SetActive(GMS::race); }
};
BEHAVIOUR(UIProgression)

// Makes the touch area of a shifter a fifth of its width and height.
struct ManualShifterResize : Behaviour {
  Wired<engine::Rectangle> touchArea{this, "touchArea"};
  void Started() override { touchArea->sizeDelta = object().rectangle->Size() * 0.2f; }
};
BEHAVIOUR(ManualShifterResize)

// These only mark an object.
struct CarSteer : Behaviour {
  Wired<Object> pivot{this, "Pivot"};
};
BEHAVIOUR(CarSteer)
struct UITachometer : Behaviour {};
BEHAVIOUR(UITachometer)
struct LeaderDiscovered : Behaviour {};
BEHAVIOUR(LeaderDiscovered)
}  // namespace race_bench
}  // namespace game
