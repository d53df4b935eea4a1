#include "game/race/hud/start_cluster.h"

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_shift.h"
#include "game/car/race_time.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/race_solo.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
BEHAVIOUR(StartCluster, Accelerate, Compression, ToggleAutomaticAccelerator, GearUp, GearDown, Nitro)

using engine::Clamp01, engine::Clock, engine::Color, engine::Lerp, engine::Vec2;

namespace {
constexpr float kDoubleBottle = 9;  // nitro capacity
const engine::Curve kPedalPulse = engine::Curve::Smooth({{0, 1}, {0.5f, 0.55f}, {1, 1}});

int Rounded(float value) { return int(engine::RoundHalfEven(value)); }

// Rewrites the text only when its value has changed.
template <class T, class Make>
void Write(engine::Text& text, T& last, T value, Make make) {
  if (value == last) return;
  last = value;
  text.text = make(value);
}
}  // namespace

void Blink::ShifterEffectGlow() {
  if (glowPower < 0) glowUp = true;
  if (glowPower > 1) glowUp = false;
  glowPower += glowUp ? glowSpeed : -glowSpeed;
}

CarControleScript* StartCluster::Car() const { return CarControleScript::carScript.Get(); }

StartCluster::NitroGauge StartCluster::OwnNitro() const {
  return {!GMS::drive && !MainMenu::menuGhostAttack, CarNitro::nitroOn, CarNitro::nitroCapacity};
}

float StartCluster::PanelSpeed() const { return GMS::upDownPanelSpeed; }

// ---------------------------------------------------------------- controls

// In a race it slides in after the intro. In a test drive it ends the intro.
bool StartCluster::CanReachPedal() { return !GMS::pause && (!GMS::race || CameraRace::isAnimationFinish); }

void StartCluster::Accelerate() {
  if (!CanReachPedal()) return;
  GMS::touchZone = false;  // A thumb that rested there has been on the view until now.
  if (auto* car = Car()) car->accelerate = true;
  if (GMS::race)
    Race::inst->StartRace();
  else if (GMS::drive && !CameraRace::isAnimationFinish)
    MyCameraRigScript::inst->SkipIntroAnimation();
}

// Who holds it on through the intro, a pause, a reset or neutral needn't press it anew.
void StartCluster::HoldPedal(bool isKeyHeld) {
  auto* car = Car();
  if (!car || car->accelerate || Race::IsOverFor(*car)) return;
  if (isKeyHeld || pedal->object().Get<engine::Button>()->isPressed) Accelerate();
}

void StartCluster::Compression() {
  if (auto* car = Car(); car && (car->gear == 1 || GMS::HasPedal())) car->accelerate = false;
}

void StartCluster::ToggleAutomaticAccelerator() {
  GameSounds::EntrySound();
  GMS::manualAcceleration = !GMS::manualAcceleration;
  if (auto* car = Car(); car && car->gear > 1) car->accelerate = !GMS::manualAcceleration;
}

void StartCluster::GearUp() { ShiftUp(true); }

void StartCluster::GearUpByKey() { TutorialRacePanel::IsObligatory() ? ShiftUp(false) : GearUp(); }

void StartCluster::ShiftUp(bool waitsForHint) {
  auto* car = Car();
  if (!car || Race::IsOverFor(*car)) return;
  bool isLed = TutorialRacePanel::IsObligatory();
  if (GMS::race) {
    bool isRefused = GMS::pause || GMS::manualTransmission || !Race::canShift;
    if (isLed ? !TutorialAllowsGearUp(*car, waitsForHint) : isRefused) return;
  } else if (!GMS::drive || GMS::manualTransmission || !CameraRace::isAnimationFinish ||
             (GMS::pause && !isLed)) {
    return;
  }
  car->GearUpButton();
  ShiftEffect2(*gearUpPanel);
}

// In the first race only the gear change that is next goes through, and takes its hint away.
bool StartCluster::TutorialAllowsGearUp(const Drivetrain& car, bool waitsForHint) {
  using Guide = TutorialRacePanel;
  auto& tutorial = *Guide::inst;
  int step = Guide::number;
  if (step > Guide::kThirdShift) return true;
  bool isAsked = step != Guide::kRevs && step != Guide::kNitro;
  if (!isAsked || !Race::christmasEnded || !car.gearUp) return false;
  bool hasHint = GMS::pause && tutorial.IsPointing() && (tutorial.inPosition || step > Guide::kFirstShift);
  if (waitsForHint && !hasHint) return false;
  tutorial.AcceptButton();
  return true;
}

void StartCluster::GearDown() {
  auto* car = Car();
  if (!car || Race::IsOverFor(*car) || GMS::pause || TutorialRacePanel::IsObligatory() ||
      GMS::manualTransmission)
    return;
  if (GMS::race ? !Race::canShift : !GMS::drive || !CameraRace::isAnimationFinish) return;
  car->GearDownButton();
  ShiftEffect2(*gearDownPanel);
}

void StartCluster::Nitro() {
  TutorialRacePanel::Done(TutorialRacePanel::kNitro);
  if (!Car() || GMS::pause) return;
  Car()->ActivateNitroButton();
  NitroEffect();
}

void StartCluster::NitroEffect() {
  if (!OwnNitro().isOn) return;
  nitroBurst->object().SetActive(true);
  InstantiateParticles::inst->InstantiateShiftParticles(nitroBurst->object(), nitroBurst->color);
}

// A flash around the button that changed the gear.
void StartCluster::ShiftEffect2(const Rectangle& button) {
  auto& burst = *shiftBurst->rectangle;
  Vec2 there = button.ToCanvas()(button.Size() * 0.5f), here = burst.ToCanvas()(burst.Size() * 0.5f);
  burst.anchoredPosition += there - here;
  shiftBurst->SetActive(false);
  shiftBurst->SetActive(true);
}

// ---------------------------------------------------------------- gauges

void StartCluster::Created() {
  inst = this;
  object().rectangle->anchoredPosition = Vec2(GMS::bottomPanelPosition);
  accPanel->anchoredPosition = Vec2(accPanelStartPos);
}

void StartCluster::Destroyed() { inst = nullptr; }

void StartCluster::Started() {
  nitroPanel->SetActive(OwnNitro().isThere);
  bool isDouble = OwnNitro().capacity >= kDoubleBottle;
  nitroDoubleBottle->SetActive(isDouble);
  nitroBottle->SetActive(!isDouble);
}

void StartCluster::Refreshed() {
  speedUnitText->text = GMS::speedMinusculeText;
  rpmUnitText->text = GMS::rpmText;
  lastSpeed = -1;
  for (auto& panel : {gearUpPanel, gearDownPanel}) panel->object().SetActive(!GMS::manualTransmission);
  manualShifter->SetActive(GMS::manualTransmission);
}

void StartCluster::Frame() {
  if (RaceFinish::stopCars) SetEnabled(false);
  auto* car = Car();
  if (!car) return;
  if (BlackScreen::isFinish) {
    MovePanel(*car);
    if (nitroPanel->activeSelf()) ShowNitro();
  }
  ShowPedal(*car);
  ShiftIndicator(*car);
  ShowFigures(*car);
  ShowGauge(*car);
  ShowGear(*car);
  if (CameraRace::isAnimationFinish && !boostsShown) ShowBoosts();
}

void StartCluster::MovePanel(const Drivetrain& car) {
  bool isShown = CameraRace::isAnimationFinish;
  if (GMS::race)
    isShown &= !Race::IsOverFor(car);
  else
    isShown &= RaceSolo::inst ? !RaceSolo::challengeFinish : !GMS::cameraCheck;
  GMS::TranslatePanel(object().rectangle, GMS::bottomPanelPosition, GMS::zeroPosition, isShown, true,
                      PanelSpeed());
}

void StartCluster::ShowNitro() {
  nitroEffect->object().SetActive(OwnNitro().isOn);
  nitroContour->color = OwnNitro().isOn ? ColorsAndSprites::white : ColorsAndSprites::dim;
  if (OwnNitro().isOn) {
    nitroAngle = std::fmod(nitroAngle - 360 * Clock::deltaTime, 360.f);
    nitroEffect->object().SetLocalEuler({0, 0, nitroAngle});
  }
  Write(*nitroText, lastNitro, CarNitro::X, [&](float left) {
    nitroFill->fillAmount = left / OwnNitro().capacity;
    return std::to_string(Rounded(100 * left / OwnNitro().capacity));
  });
}

// The pedal shrinks while it is pressed and pulses while it is not. With the automatic throttle its panel
// slides away once a gear is in, and the pedal fades on the way.
void StartCluster::ShowPedal(const Drivetrain& car) {
  pedalScale = Lerp(pedalScale, car.accelerate ? 0.85f : 1, 6 * Clock::deltaTime);
  pedalImage->object().localScale = engine::Vec3(pedalScale);
  if (!car.accelerate) pedalPulse = std::fmod(pedalPulse + Clock::deltaTime, 1.f);
  pedalImage->color.a = car.accelerate ? 1 : kPedalPulse.Evaluate(pedalPulse);

  bool isAutomatic = !GMS::HasPedal();
  automaticImage->object().SetActive(!GMS::manualTransmission && !TutorialRacePanel::IsObligatory());
  automaticImage->color = isAutomatic ? ColorsAndSprites::accent : ColorsAndSprites::dim;
  automaticText->color = isAutomatic ? ColorsAndSprites::accent : ColorsAndSprites::white;
  automaticArrow->sprite = isAutomatic ? "next" : "back";
  GMS::TranslatePanel(accPanel, accPanelStartPos, accPanelEndPos, !isAutomatic || car.gear == 1, false,
                      GMS::subPanelSpeed);
  pedal->alpha =
      (accPanel->anchoredPosition.x - accPanelStartPos.x) / (accPanelEndPos.x - accPanelStartPos.x);
}

// Fills up over the last quarter of the revs before the best point to change up, and runs out while the gear
// changes.
void StartCluster::ShiftIndicator(const Drivetrain& car) {
  float& fill = shiftIndicator->fillAmount;
  if (!car.gearUp) {
    if (!GMS::manualTransmission) {
      shiftIndicator->color = ColorsAndSprites::accent;
      timer += RaceDeltaTime() / car.shiftTime;
    }
    fill = 1 - Clamp01(timer);
  } else {
    timer = 0;
    shiftIndicator->color = ColorsAndSprites::white;
    float lead = car.engineMaxRpm * float(GMS::shiftIndicatorPercentage) / 100;
    bool isFull = GMS::manualTransmission || car.rpm >= car.rpmBestShiftPoint;
    fill = isFull ? 1 : Clamp01((lead - std::abs(car.rpm - car.rpmBestShiftPoint)) / lead);
  }

  // The shift windows glide to the best shift point of the current gear.
  float gauge = revImage->Size().x, point = gauge * car.rpmBestShiftPoint / car.engineMaxRpm;
  float& place = perfectImage->anchoredPosition.x;
  place = Lerp(place, point, 6 * Clock::deltaTime);
  goodImage->anchoredPosition.x = poorImage->anchoredPosition.x = place;
  auto widen = [&](Rectangle& window, int range) {
    window.sizeDelta.x = gauge * ShiftRangeSize(float(range), car.engineMaxRpm);
  };
  widen(*perfectImage, GMS::perfectShiftRange);
  widen(*goodImage, GMS::goodShiftRange);
  widen(*poorImage, GMS::poorShiftRange);
}

void StartCluster::ShowFigures(const Drivetrain& car) {
  Write(*speedText, lastSpeed, car.carSpeed,
        [](float speed) { return std::to_string(Rounded(speed * GMS::speedConversion)); });
  Write(*rpmText, lastRpm, car.rpm, [](float rpm) { return std::to_string(Rounded(rpm)); });
  RpmDisplay(car);
}

bool StartCluster::IsLaunchDue(const Drivetrain& car) {
  return GMS::race && Race::christmasEnded && car.gear == 1;
}

bool StartCluster::IsInMiddleBand(const Drivetrain& car) const {
  return car.rpm < car.engineMaxRpm - float(2 * GMS::poorShiftRange);
}

void StartCluster::RpmDisplay(const Drivetrain& car) {
  Color band = car.rpm < car.engineMaxRpm / 2 ? ColorsAndSprites::muted
               : IsInMiddleBand(car)          ? ColorsAndSprites::white
                                              : ColorsAndSprites::accent;
  rpmText->color = Lerp(rpmText->color, band, 36 * Clock::deltaTime);
}

void StartCluster::ShowGauge(const Drivetrain& car) {
  bool isNeutral = car.gear == 1;
  revFill->fillAmount = car.rpm / car.engineMaxRpm;
  revFill->color = isNeutral ? ColorsAndSprites::white : ColorsAndSprites::accent;
  speedRpmFill->fillAmount = isNeutral ? 0 : car.speedRpm / car.engineMaxRpm;

  // The revs alone don't tell: the engine can run ahead of the road, and past the revs for a good launch.
  constexpr int kGood = 2;
  bool isDue = isNeutral ? CarShift::ShiftRating(car.rpm, car.rpmBestShiftPoint) >= kGood : car.shiftUp;
  if (isDue) blink.ShifterEffectGlow();
  bool isLit = isDue && blink.glowUp;
  gearBackground->color = isLit ? ColorsAndSprites::accent : ColorsAndSprites::dim;
  speedRpmFill->color = isLit ? ColorsAndSprites::accent : ColorsAndSprites::white;
  shiftEffect->object().SetActive(isLit);
}

void StartCluster::ShowGear(const Drivetrain& car) {
  bool isNeutral = car.gear == 1;
  Write(*gearText, lastGear, car.gear, [](int gear) {
    return gear == 0 ? "R" : gear == 1 ? "N" : std::to_string(gear - 1);
  });
  nextGearArrow->SetActive(car.gear < car.topGear + 1);
  backGearArrow->SetActive(!isNeutral);
  gearDownImage->color =
      !isNeutral && !TutorialRacePanel::IsObligatory() ? ColorsAndSprites::white : ColorsAndSprites::dim;
}

void StartCluster::ShowBoosts() {
  boostsShown = true;
  if (GMS::mechanicTuneAcceleration != 1) mechanicalTuneIcon->color = ColorsAndSprites::white;
  if (GMS::tireGripBonus != 1) tireGripBonusIcon->color = ColorsAndSprites::white;
  if (GMS::shiftTimeBonus != 0) shiftTimeBonusIcon->color = ColorsAndSprites::white;
}

}  // namespace game
