#include "game/records/car_logos.h"

#include <optional>

#include "game/records/car_upgrades.h"
#include "game/state/splash.h"
#include "game/state/stored.h"

namespace game {
namespace {

void SaveGroup(const CarLogos& look, Stored::Group group) {
  if (Splash::IsPlayerPrefs) Stored::Save(group, look.car);
}
}  // namespace

CarLogos& CarLogos::Unloaded(int car) {
  static std::array<std::optional<CarLogos>, kCatalogueCars + 1> all;
  auto& look = all.at(car);
  if (!look) look = {Factory(car), car};
  return *look;
}

CarLogos& CarLogos::Of(int car) {
  auto& look = Unloaded(car);
  if (!look.loadColor) look.LoadColors();
  if (!look.loadDecals) look.LoadDecals();
  if (!look.loadChassis) look.LoadChassis();
  if (!look.loadWheels) look.LoadWheels();
  if (!look.loadSpoiler) look.LoadSpoiler();
  return look;
}

void CarLogos::Load() {
  LoadColors();
  LoadDecals();
  LoadChassis();
  LoadWheels();
  LoadSpoiler();
}

void CarLogos::LoadColors() { Stored::Load(Stored::kPaint, car), loadColor = true; }
void CarLogos::LoadDecals() { Stored::Load(Stored::kDecals, car), loadDecals = true; }
void CarLogos::LoadChassis() { Stored::Load(Stored::kChassis, car), loadChassis = true; }
void CarLogos::LoadWheels() { Stored::Load(Stored::kWheels, car), loadWheels = true; }
void CarLogos::LoadSpoiler() {
  Stored::Load(Stored::kSpoiler, car), Stored::Load(Stored::kSpoilerPosition, car);
  loadSpoiler = true;
}

void CarLogos::SaveColors() const { SaveGroup(*this, Stored::kPaint); }
void CarLogos::SaveDecals() const { SaveGroup(*this, Stored::kDecals); }
void CarLogos::SaveChassis() const { SaveGroup(*this, Stored::kChassis); }
void CarLogos::SaveWheels() const { SaveGroup(*this, Stored::kWheels); }
void CarLogos::SaveSpoiler() const { SaveGroup(*this, Stored::kSpoiler); }
void CarLogos::SaveSpoilerPosition() const { SaveGroup(*this, Stored::kSpoilerPosition); }

}  // namespace game
