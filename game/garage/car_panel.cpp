#include "game/garage/car_panel.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/garage/garage_stage.h"
#include "game/garage/kit_preview.h"
#include "game/garage/spec_animation_script.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/race/instantiate_spoiler.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {
BEHAVIOUR(CarPanel, OpenSpecsNotes)
BEHAVIOUR(SpecAnimationScript)

namespace {
using Panel = CarPanel;
constexpr const char* kNames[Panel::kLines] = {
    "potential",     "power",      "torque",     "maxRpm",      "revLimiter",   "shiftTime",
    "efficiency",    "gear1",      "gear2",      "gear3",       "gear4",        "gear5",
    "gear6",         "finalDrive", "weight",     "area",        "drag",         "lift",
    "balance",       "tireSize",   "grip",       "driveType",   "nitroPower",   "nitroPressure",
    "nitroCapacity", "record",     "recordMile", "reaction",    "acceleration", "topSpeed",
    "xpBonus",       "moneyBonus", "doubleXp",   "doubleMedal", "doubleMoney",  "doublePoints"};

// "(+12 kg)"
std::string Beside(const std::string& figure, bool isMore = false) {
  return (isMore ? "(+" : "(") + figure + ")";
}
}  // namespace

CarPanel::Parts::Parts(Behaviour* owner, const std::string& name)
    : line(owner, (name + "Line").c_str()),
      title(owner, (name + "Title").c_str()),
      value(owner, (name + "Value").c_str()),
      extra(owner, (name + "Extra").c_str(), false),
      bar(owner, (name + "Bar").c_str(), false) {}

CarPanel::CarPanel() {
  for (auto* name : kNames) lines.emplace_back(this, name);
}

// ---------------------------------------------------------------- life cycle

void CarPanel::Started() {
  auto grid = ColorsAndSprites::carStageGridSprites[std::clamp(GMS::maxCarStage - 5, 0, 2)];
  for (auto* images : {&stageImages, &stageBckgImages})
    for (auto& image : *images) image->sprite = grid;
  scrollRect->SetNormalizedPosition({0, 1});
  RefreshCarPotential();
  ActiveBonus();
}

void CarPanel::Enabled() {
  if (GMS::garage) UpgradesDisplay();
  if (GMS::createCar) CreateCarUpgradesDisplay();
  if (GMS::bodyShop) BodyshopUpgradesDisplay();
}

void CarPanel::Frame() {
  auto& car = CarControleScript::carScript;
  if (!car || !showTabMenu) return;
  if (!carSpecHasRefresh && (GMS::garage || car->touchedGround)) {
    CarSpecifications();
    if (!GMS::garage && !GMS::createCar) engine::Log::Info("CarSpecifications");
  }
  if (GMS::garage || GMS::createCar || GMS::bodyShop) AnimationTextScale();
  float points = MyTimeManager::mvWatchAd.timeRemaining;
  if (GMS::mvPointsBonusActivated && points != doubleMVLastTimeRemaining)
    Value(kDoublePoints).text = GMS::FormatHours(doubleMVLastTimeRemaining = points);
}

void CarPanel::AnimationTextScale() {
  constexpr float kTallest = 1.4f, kSpeed = 1.4f;
  if (animationVector.y < 1) animateUp = true;
  if (animationVector.y > kTallest) animateUp = false;
  animationVector.y += (animateUp ? kSpeed : -kSpeed) * engine::Clock::deltaTime;
}

void CarPanel::RefreshCarPotential() {
  bool isKnown = GMS::potentialChecked;
  float potential = GMS::garage && !CanDisplayNewPotential() ? lastPotential : GMS::potential;
  lines[kPotential].bar->fillAmount = isKnown ? potential * 0.001f : 0;
  Value(kPotential).text = isKnown ? "<sprite=potential>" + GMS::ShortText(potential) : "--";
  if (isKnown && GMS::garage) UpgradesDisplay();
}

void CarPanel::Refreshed() {
  Titles();
  RefreshCarSpecifications();
}

void CarPanel::OpenSpecsNotes() {
  GameSounds::EntrySound();
  Tutorials::Found(PlayerHome::helpFirstTime);
  constexpr int kNotesStep = 8;
  if (GMS::playerHome) TutorialHomePanel::Done(kNotesStep);
  GMS::displayNotes = InstantiatePanel::specsNotesPanel.Show();
}

// ---------------------------------------------------------------- texts and bars

// Writes the titles that have a unit; the others are in the template.
void CarPanel::Titles() {
  std::string speed = " @ " + GMS::speedText, rpm = " @" + GMS::rpmText;
  std::string races = "(" + Tr("Races") + ")";
  std::string quarter = GMS::kph ? "402 " + GMS::fullDistanceText : "1/4 " + Tr("mile");
  std::string half = GMS::kph ? "804 " + GMS::fullDistanceText : "1/2 " + Tr("mile");
  const struct {
    Line line;
    std::string title, unit;
  } titles[] = {{kPower, Tr("Power"), GMS::powerText + rpm},
                {kTorque, Tr("Torque"), GMS::torqueText + rpm},
                {kEfficiency, Tr("Effiency"), "%"},
                {kFinalDrive, Tr("FinalDrive"), Tr("Ratio")},
                {kWeight, Tr("Weight"), GMS::weightText},
                {kFrontalArea, Tr("FrontalArea"), GMS::volumeText},
                {kWeightDistribution, Tr("WeightDistribution"), "%"},
                {kGrip, Tr("Grip"), Tr("Mu")},
                {kNitroPower, Tr("Torque"), GMS::torqueText},
                {kNitroPressure, Tr("Pressure"), Tr("Ratio")},
                {kNitroCapacity, Tr("Capacity"), GMS::weightText},
                {kRecord, quarter, "s" + speed},
                {kRecordMile, half, "s" + speed},
                {kReaction, Tr("Reaction"), "s"},
                {kAcceleration, GMS::generalAccelerationText, "s"},
                {kTopSpeed, Tr("MaxSpeed"), GMS::speedText},
                {kXpBonus, Tr("XPBonusMainText"), "%"},
                {kMoneyBonus, Tr("MoneyBonusMainText"), "%"},
                {kDoubleXp, Tr("DoubleXpTitleText"), races},
                {kDoubleMedal, Tr("DoubleMedalTitletext"), races},
                {kDoubleMoney, Tr("DoubleMoneyBonusTitleText"), races},
                {kDoublePoints, Tr("DoubleMVPointsTitleText"), "h:m:s"}};
  for (auto& [line, title, unit] : titles) lines[line].title->text = title + GMS::SpecUnitString(" " + unit);
  for (int n = 1; n <= 6; ++n)
    lines[kGear1 + n - 1].title->text =
        Tr("Gear" + std::to_string(n)) + GMS::SpecUnitString(" " + Tr("Ratio"));
}

// A livery's, in percent.
void CarPanel::ShowBonuses(int money, int xp) {
  for (auto& [line, percent] : {std::pair(kMoneyBonus, money), std::pair(kXpBonus, xp)}) {
    Value(line).text = std::to_string(percent);
    lines[line].bar->fillAmount = float(percent) / 100;
  }
}

void CarPanel::ActiveBonus() {
  ShowBonuses(GMS::totalMoneyBonus, GMS::totalXpBonus);
  const struct {
    Line line;
    bool isActive;
    std::string left;
  } perks[] = {
      {kDoubleXp, GMS::doubleXpActivated, std::to_string(GMS::sessionForXp)},
      {kDoubleMedal, GMS::doubleBronzeMedalActivated, std::to_string(GMS::sessionForMedal)},
      {kDoubleMoney, GMS::doubleBonusActivated, std::to_string(GMS::sessionForBonus)},
      {kDoublePoints, GMS::mvPointsBonusActivated, GMS::FormatHours(MyTimeManager::mvWatchAd.timeRemaining)}};
  for (auto& perk : perks) {
    Value(perk.line).text = perk.left;
    GMS::SetActiveSafe(lines[perk.line].line, perk.isActive);
  }
}

void CarPanel::CarSpecifications() {
  auto& car = *CarControleScript::carScript;
  if (GMS::garage && GarageStage::isChangingAnUpgrade) {
    ReCalculateForGarage();
  } else {
    Show(car, CarNitro::nitroPower, CarNitro::nitroCapacity);
    engine::Log::Info("Extra Tire grip = " + GMS::ShortText(car.extraTireGrip, 3));
    engine::Log::Info("Tire grip = " + GMS::ShortText(car.tireGrip, 3));
  }
  ShowRecords();
  ActiveBonus();
  if (GMS::bodyShop) BodyshopSpecifications();
  carSpecHasRefresh = true;
  if (GMS::garage) UpgradesDisplay();
  FillAmount();
  StageKit(GMS::CarToDisplay());
}

void CarPanel::ReCalculateForGarage() {
  auto next = KitPreview::Browsed();
  Show(next.car, next.nitroPower, next.nitroCapacity);
}

void CarPanel::Show(const Drivetrain& car, float nitroPower, float nitroCapacity) {
  auto fixed = [](float value) { return GMS::ShortText(value, 2); };
  Value(kPower).text = KitPreview::PowerText(car);
  Value(kTorque).text = KitPreview::TorqueText(car);
  Value(kMaxRpm).text = GMS::GroupedText(car.engineMaxRpm);
  // The limit may have been tuned for a kit that turns higher.
  float launchRpm = std::min(car.launchRpmLimiter, car.engineMaxRpm);
  Value(kRevLimiter).text = car.launchLimiter ? GMS::GroupedText(launchRpm) : "--";

  Value(kShiftTime).text = fixed(car.shiftTime) + " s";
  Value(kEfficiency).text = fixed(car.mechanicalEffiency * 100);
  Value(kFinalDrive).text = fixed(car.finalDrive);
  for (int n = 1; n <= 6; ++n) {
    auto line = Line(kGear1 + n - 1);
    bool isThere = n <= car.topGear, wasThere = GMS::createCar && n <= lastTopGear;
    Value(line).text = isThere ? fixed(car.gearRatio[n + 1]) : wasThere ? Tr("RemovedText") : "--";
    Extra(line).text =
        isThere ? Beside(GMS::ShortText(car.maxSpeedInGear[n] * GMS::speedConversion) + " " + GMS::speedText)
                : "";
    if (isThere) newMaxSpeed[n] = car.maxSpeedInGear[n];
  }

  Value(kWeight).text = GMS::GroupedText(car.carMass * GMS::weightConversion);
  Extra(kWeight).text =
      Beside(GMS::ShortText((car.wheelMass * 4 + car.spoilerMass) * GMS::weightConversion), true);
  Value(kFrontalArea).text = fixed(car.frontalArea * GMS::volumeConversion);
  Value(kDrag).text = fixed(car.dragCoefficient);
  Value(kLift).text = fixed(car.carLiftCoefficient);
  Extra(kLift).text = InstantiateSpoiler::playerSpoiler
                          ? Beside(fixed(car.spoilerLiftCoefficient), car.spoilerLiftCoefficient > 0)
                          : "";
  ShowWeightDistribution(car);

  Value(kTireSize).text = GMS::ShortText(car.tireWidth, 2) + " / " + GMS::ShortText(car.tireHeight, 2) +
                          " ZR " + GMS::ShortText(car.magSize, 2);
  Value(kGrip).text = fixed(car.extraTireGrip);
  Extra(kGrip).text = car.tireGrip > 0 ? Beside(fixed(car.tireGrip), true) : "";
  Value(kDriveType).text = GMS::DriveWheelString(car.driveWheelType);

  // A higher pressure burns stronger and shorter.
  float torque = nitroPower * car.Torque() / 100.f, ratio = CarNitro::nitroRatio;
  float capacity = CarNitro::CapacityChange(nitroCapacity, ratio);
  newTorqueGainFromNitroBonus = torque * ratio - torque;
  auto bonus = [&](float value) { return ratio == 1 ? "" : Beside(GMS::ShortText(value, 1), value > 0); };
  Value(kNitroPower).text = GMS::ShortText(torque * GMS::torqueConversion, 1);
  Extra(kNitroPower).text = bonus(newTorqueGainFromNitroBonus * GMS::torqueConversion);
  Value(kNitroPressure).text = fixed(ratio);
  Value(kNitroCapacity).text = GMS::ShortText(nitroCapacity * GMS::weightConversion, 1);
  Extra(kNitroCapacity).text = bonus(capacity * GMS::weightConversion);
}

void CarPanel::ShowWeightDistribution(const Drivetrain& car) {
  Extra(kWeightDistribution).text = GMS::ShortText(car.weightOnRearRatio) + " /";
  Value(kWeightDistribution).text = GMS::ShortText(car.weightOnFrontRatio);
}

void CarPanel::ShowRecords() {
  auto run = [](float time, float none, float speed) {
    return time == none ? "--" : GMS::Format(time) + " @ " + GMS::ShortText(speed * GMS::speedConversion);
  };
  auto best = [](float time, float none) { return time == none ? "--" : GMS::Format(time); };
  Value(kRecord).text = run(GMS::record, CarUpgrades::kNoRecord, GMS::recordTrapSpeed);
  Value(kRecordMile).text = run(GMS::recordMile, CarUpgrades::kNoRecordMile, GMS::recordMileTrapSpeed);
  Value(kReaction).text = best(GMS::recordReaction, CarUpgrades::kNoRecordReaction);
  Value(kAcceleration).text = best(GMS::recordTo100, CarUpgrades::kNoRecordTo100);
  Value(kTopSpeed).text =
      GMS::recordSpeed == 0 ? "--" : GMS::ShortText(GMS::recordSpeed * GMS::speedConversion);
}

// Bars are scaled to the best value that any car reaches.
void CarPanel::FillAmount() {
  using Limits = CreateCar;
  auto& car = *CarControleScript::carScript;
  auto between = [](float value, float low, float high) {
    return GMS::Proportionalize(value, low, high, 0, 1);
  };
  auto races = [](int left) { return GMS::bonusSessionDuration > 0 ? left / GMS::bonusSessionDuration : 0; };
  const struct {
    Line line;
    float amount;
  } bars[] = {
      {kPower, car.maxHp / Limits::gameMaxHp},
      {kTorque, car.indicatedTorque / Limits::gameMaxTorque},
      {kMaxRpm, car.engineMaxRpm / Limits::gameMaxRpm},
      {kRevLimiter, car.launchLimiter ? car.launchRpmLimiter / car.engineMaxRpm : 0},
      {kShiftTime, car.shiftTime / Limits::maxShift},
      {kEfficiency, car.mechanicalEffiency / Limits::gameMaxME},
      {kFinalDrive, car.finalDrive / Limits::maxDrive},
      {kWeight, between(car.carMass, Limits::gameMinWeight, Limits::maxWeight)},
      {kFrontalArea,
       between(car.frontalArea, Limits::minWidth * Limits::minHeight, Limits::maxWidth * Limits::maxHeight)},
      {kDrag, between(car.dragCoefficient, Limits::minDrag, Limits::maxDrag)},
      {kLift, between(car.carLiftCoefficient, -2, 2)},
      {kWeightDistribution, car.weightOnRearRatio / 100},
      {kTireSize, between(car.magSize, Limits::minMag, Limits::maxMag)},
      {kGrip, car.tireGrip / Limits::gameMaxGrip},
      {kNitroPower, between(CarNitro::nitroPower, Limits::minNitroPower, Limits::gameMaxNitroPower)},
      {kNitroPressure, between(CarNitro::nitroRatio, Limits::minNitroPressure, Limits::maxNitroPressure)},
      {kNitroCapacity, between(CarNitro::nitroCapacity, Limits::minNitroCapacity, Limits::maxNitroCapacity)},
      {kDoubleXp, float(races(GMS::sessionForXp))},
      {kDoubleMedal, float(races(GMS::sessionForMedal))},
      {kDoubleMoney, float(races(GMS::sessionForBonus))},
      {kDoublePoints, MyTimeManager::mvWatchAd.timeRemaining / float(GMS::mvWatchAdTimeInterval)}};
  for (auto& [line, amount] : bars) lines[line].bar->fillAmount = amount;
  for (int n = 1; n <= 6; ++n)
    lines[kGear1 + n - 1].bar->fillAmount = n <= car.topGear ? car.gearRatio[n + 1] / Limits::maxGear : 0;
}

void CarPanel::CurrentStages(int car) {
  for (int part = 0; part < CarPart::kCount; ++part) {
    bool canTune = car == 0 || (CarUpgrades::Has(car) && CarUpgrades::Of(car).unlock[part]);
    stageImages[part]->color = ColorsAndSprites::canTuneStageColors[canTune];
  }
  if (auto bar = GMSPanel::inst) bar->RefreshMaintenance();
}

void CarPanel::StageKit(int car) {
  CurrentStages(car);
  for (int part = 0; part < CarPart::kCount; ++part)
    stageImages[part]->fillAmount = car >= 1 && CarUpgrades::Has(car)
                                        ? float(CarUpgrades::Of(car).upgrade[part]) / float(GMS::maxCarStage)
                                        : 0;
}

}  // namespace game
