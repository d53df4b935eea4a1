// What the career allows the project car, and how its build is kept.
#include "engine/core/log.h"
#include "game/builder/build_value.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/garage/car_panel.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "game/state/stored.h"

namespace game {

void CreateCar::Multipliers() {
  static constexpr struct {
    float torque, rpm, weight, grip, efficiency, nitroPower, nitroCapacity;
  } kStages[] = {{300, 7000, 980, 0.5f, 0.9f, 35, 8},   {400, 8000, 940, 0.5f, 0.9f, 35, 8},
                 {500, 8500, 920, 0.5f, 0.9f, 35, 8},   {600, 9000, 900, 0.5f, 0.9f, 35, 8},
                 {700, 10000, 880, 0.5f, 0.9f, 35, 8},  {800, 11000, 860, 0.6f, 0.91f, 39, 8.5f},
                 {900, 12000, 840, 0.7f, 0.92f, 43, 9}, {900, 12000, 840, 0.7f, 0.92f, 43, 9}};
  if (GMS::stage < 1 || GMS::stage > int(std::size(kStages))) return;
  auto& allowed = kStages[GMS::stage - 1];
  currentMaximumGraphTorque = allowed.torque;
  currentMaximumGraphRpm = allowed.rpm;
  minWeight = allowed.weight;
  maxGrip = allowed.grip;
  maxME = allowed.efficiency;
  maxNitroPower = allowed.nitroPower;
  maxNitroCapacity = allowed.nitroCapacity;
}

void CreateCar::FitLaunchLimiter() {
  if (BuildValue::Of(Build::kLaunchRpm).IsLocked()) launchRpmLimiter = engineMaxRpm;
}

// ---------------------------------------------------------------- preferences

namespace {
// Visits what the player chooses and then the rest of the build.
void ForEachValue(auto use) {
  using C = CreateCar;
  for (auto& value : BuildValue::All()) value.field.Give(use);
  for (auto* field :
       {&C::gearRatio[0], &C::gearRatio[1], &C::theoricalVE, &C::shiftTime, &C::VEStart, &C::VEFinish})
    use(*field);
  use(C::topGear);
}

// Values that are each in their range can still make an engine or a first gear that the builder forbids.
void MendBuild() {
  using C = CreateCar;
  auto reset = [](std::initializer_list<int> numbers) {
    for (int number : numbers) {
      auto& value = BuildValue::Of(number);
      value.field.Set(value.first);
      engine::Log::Warning(std::string("The stored build's ") + value.title +
                           " doesn't fit the rest and is mended");
    }
    Stored::Save(Stored::kBuild);
  };
  if (C::maxTorqueRpm >= C::engineMaxRpm) reset({Build::kTorqueRpm, Build::kMaxRpm});
  if (C::gearRatio[2] < BuildValue::Of(Build::kGear1).Least()) reset({Build::kGear1});
}
}  // namespace

// ---------------------------------------------------------------- installed and tried

namespace {
std::vector<float> tried;  // while another scene uses the installed one
bool isTrying = false;

template <class... T>
std::tuple<T...> Copy(std::tuple<T&...> values) {
  return values;
}
auto lastValues = Copy(CarPanel::LastValues());  // what the installed build measured, while another waits

std::vector<float> InUse() {
  std::vector<float> build;
  ForEachValue([&](auto& field) { build.push_back(float(field)); });
  return build;
}

// Another car may have been measured since. But a rating is always the main car's, and it counts the wheels
// that were bought in the meantime.
void RestoreLastValues() {
  const bool isRated = CarPanel::lastPotentialChecked;
  const float rating = CarPanel::lastPotential;
  CarPanel::LastValues() = lastValues;
  if (isRated) CarPanel::lastPotential = rating;
}

void Use(const std::vector<float>& build) {
  auto value = build.begin();
  ForEachValue([&](auto& field) { field = std::remove_reference_t<decltype(field)>(*value++); });
}
}  // namespace

void CreateCar::ChooseBuild() {
  if (installed.empty()) LoadCar();
  bool tries = GMS::createCar || (GMS::drive && isTrying);
  if (std::exchange(isTrying, tries) == tries) return;
  if (!tries) tried = InUse(), lastValues = CarPanel::LastValues();
  if (tried == installed) return;
  Use(tries ? tried : installed);
  if (tries) RestoreLastValues();
  GMS::potentialChecked = false;
}

void CreateCar::DropChanges() { Use(installed); }

void CreateCar::SaveChanges() {
  installed = tried = InUse();
  if (auto& car = CarControleScript::carScript) car->ResetPotential();
  GMS::potentialChecked = false;
  if (!Splash::IsPlayerPrefs) return;
  Stored::Save(Stored::kBuild);
  SetMaxAndLowValues();
}

bool CreateCar::LoadCar() {
  if (isTrying) return true;
  bool isStored = Stored::Load(Stored::kBuild);
  if (isStored) MendBuild();
  FitLaunchLimiter();
  LoadMaxAndLowValues();
  installed = InUse();
  if (tried.empty()) tried = installed;
  return isStored;
}

void CreateCar::SetMaxAndLowValues() {
  for (int number = 0; number < Build::kCount; ++number) {
    float value = BuildValue::Of(number).field;
    auto& [lowest, highest] = paidRange[number];
    lowest = std::min(lowest, value);
    highest = std::max(highest, value);
  }
  maxAndLowValuesOnlyOnce = true;
  SaveMaxAndLowValues();
}

void CreateCar::WithInstalledBuild(const std::function<void()>& read) {
  auto live = InUse();
  Use(installed);
  read();
  Use(live);
}

void CreateCar::SaveMaxAndLowValues() { Stored::Save(Stored::kPaidRange); }

void CreateCar::LoadMaxAndLowValues() { Stored::Load(Stored::kPaidRange); }

}  // namespace game
