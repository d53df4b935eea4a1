#include "game/garage/garage_part_panel.h"

#include <cmath>

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/garage/garage_stage.h"
#include "game/garage/kit_preview.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/instantiate_particles.h"
#include "game/presentation/panel_effects.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(GaragePartPanel)

namespace {
using Colors = ColorsAndSprites;
constexpr const char* kKeys[] = {"Engine", "Transmission", "Chassis", "Tires", "Nitro"};

struct Gain {
  std::string title, value, change;
};

// A gain is the kit's alone, whatever else is in the cart; the values are those of the whole cart.
std::vector<Gain> Gains(int part, int step) {
  const KitPreview next = KitPreview::Browsed();
  const Drivetrain& car = next.car;
  int stages = std::abs(step);
  auto title = [](const char* key, const std::string& unit) {
    return Tr(key) + (unit.empty() ? "" : GMS::SpecUnitString(" " + unit));
  };
  auto change = [step](float by, int decimals) {
    return ((by < 0) == (step < 0) ? "+" : "-") + GMS::ShortText(std::abs(by), decimals);
  };
  auto percent = [](float value, float of) { return GMS::PercentageToValue(value, of); };
  switch (part) {
    case CarPart::kEngine: {
      float torque = percent(Upgrades::UpgradeIndicatedTorque(stages), car.indicatedTorque);
      float peak = percent(Upgrades::UpgradeMaxTorqueRpm(stages), car.defaultMaxTorqueRpm);
      float most = percent(Upgrades::UpgradeEngineMaxRpm(stages), car.defaultEngineMaxRpm);
      return {{title("Torque", GMS::torqueText), KitPreview::TorqueText(car),
               change(torque * GMS::torqueConversion, 0) + " @ " + GMS::ShortText(peak, 1)},
              {title("MaxRpm", ""), GMS::GroupedText(car.engineMaxRpm),
               (step < 0 ? "-" : "+") + GMS::GroupedText(most)}};
    }
    case CarPart::kTransmission:
      return {{title("MechanicalEffiency", "%"), GMS::ShortText(car.mechanicalEffiency * 100, 2),
               change(Upgrades::UpgradeMechanicalEffiency(stages) * 100, 2)}};
    case CarPart::kChassis: {
      float mass = percent(Upgrades::UpgradeRigidBodyMass(stages), car.defaultCarMass);
      return {{title("Weight", GMS::weightText), GMS::GroupedText(car.carMass * GMS::weightConversion),
               change(-mass * GMS::weightConversion, 0)}};
    }
    case CarPart::kTires:
      return {{title("TireGrip", Tr("Mu")), GMS::ShortText(car.TireGrip, 2),
               change(Upgrades::UpgradeTireGrip(stages), 2)}};
    default: {
      float torque = percent(Upgrades::UpgradeNitroPower(stages), CarControleScript::carScript->Torque());
      return {
          {title("Torque", GMS::torqueText), GMS::ShortText(next.NitroTorque() * GMS::torqueConversion, 1),
           change(torque * GMS::torqueConversion, 1)},
          {title("Capacity", GMS::weightText), GMS::ShortText(next.nitroCapacity * GMS::weightConversion, 1),
           change(Upgrades::UpgradeNitroCapacity(stages) * GMS::weightConversion, 1)}};
    }
  }
}
}  // namespace

std::string GaragePartPanel::TuneTitle(int part) {
  constexpr const char* kTitles[] = {"LaunchRpmLimiter", "FinalDrive", "DragCoefficient", "DriveType",
                                     "NitroPressure"};
  return Tr(kTitles[part]);
}

void GaragePartPanel::ParticlesOnDisplayedProgressBar(engine::Color color) {
  InstantiateParticles::inst->InstantiateShiftParticles(currentProgressImage->object().Parent(), color);
  for (auto& pulse : scrollRect->object().GetAllInChildren<OverScaleUIEffect>()) pulse->SetEnabled(true);
}

void GaragePartPanel::PriceDisplay() {
  ShowStages();
  ShowGains();
  ShowTune();
}

void GaragePartPanel::ShowStages() {
  int browsed = GarageStage::inst->currentUpgrade[part], installed = GarageStage::upgradeInstalled[part];
  int bought = GarageStage::topUpgrade[part], most = GMS::maxCarStage;
  bool canTune = GarageStage::canTune[part];

  titleText->text =
      std::to_string(browsed) + (canTune ? "+" : "") + "<size=32><color=muted> / " + std::to_string(most);
  nextStageButton->SetActive(browsed < most);
  backStageButton->SetActive(browsed > 0);

  std::string key = kKeys[part];
  purchaseText->object().SetActive(browsed != installed);
  purchaseText->text = Tr(browsed > bought ? "UpgradeKit" : "Install" + key + "Kit");
  bool mayUnlock = bought == most && !canTune, isOffered = mayUnlock && browsed == most;
  alreadyInstallText->object().SetActive(browsed == installed && !isOffered);
  alreadyInstallText->text = Tr(browsed == 0 ? "StockText" : key + "AlreadyInstalledText");

  noteText->object().SetActive(mayUnlock);
  noteText->text =
      isOffered ? Tr(key + "Unlock", {GMS::carName()}) : Tr("UnlockAtStage", {std::to_string(most)});
  medalPanel->SetActive(isOffered);
  medalCostText->text =
      Tr("Unlock") + "  <color=gold><sprite=gold>" + std::to_string(GarageStage::goldMedalCost);

  struct {
    engine::Image& bar;
    int stage;
    engine::Color color;
  } bars[] = {{*progressImage, browsed, Colors::stageColors[browsed]},
              {*currentProgressImage, installed, Colors::stageColors[installed]},
              {*topProgressImage, bought, Colors::dim},
              {*gridImage, most, gridImage->color}};
  for (auto& [bar, stage, color] : bars) {
    bar.sprite = Colors::carStageGridSprites[std::clamp(most - 5, 0, 2)];
    bar.fillAmount = float(stage) / float(most);
    bar.color = color;
  }
  (browsed < installed ? progressImage : currentProgressImage)->object().SetAsLastSibling();
}

void GaragePartPanel::ShowGains() {
  auto& browsed = GarageStage::inst->currentUpgrade;
  int step = browsed[part] - GarageStage::upgradeInstalled[part];
  auto shown = Gains(part, step);
  for (size_t i = 0; i < gains.size(); ++i) {
    bool isThere = i < shown.size();
    gains[i]->object().Parent()->SetActive(isThere);
    if (!isThere) continue;
    gainTitles[i]->text = shown[i].title;
    gainValues[i]->text = shown[i].value;
    gains[i]->text = step == 0 ? "" : shown[i].change;
    gains[i]->color = Colors::specColors[step < 0 ? 3 : 2];
  }
}

void GaragePartPanel::ShowTune() {
  tunePanel->object().SetActive(GarageStage::canTune[part]);
  auto text = [this](float value) {
    return part == CarPart::kEngine  ? GMS::GroupedText(value)
           : part == CarPart::kTires ? GMS::DriveWheelString(int(value))
                                     : GMS::ShortText(value, 2);
  };
  tuneTitleText->text = TuneTitle(part) + (part == CarPart::kEngine ? GMS::SpecUnitString(GMS::rpmText) : "");
  tuneValueText->text = text(GarageStage::inst->currentTune[part]);
  tuneDefaultValueText->text = Tr("Default:") + text(GarageStage::inst->DefaultTune(part));
}

void GaragePartPanel::Frame() {
  Glow();
  // The Default button is hidden if the edited or installed value is the default.
  auto rounded = [this](float value) {
    return part == CarPart::kEngine ? value : engine::RoundHalfEven(value * 100);
  };
  auto& garage = *GarageStage::inst;
  tunePanel->interactable = !garage.HasJustBought();
  float byDefault = rounded(garage.DefaultTune(part));
  GMS::SetActiveSafe(defaultButton, rounded(garage.currentTune[part]) != byDefault &&
                                        rounded(SaveTuneRegularCar::inst->startTune[part]) != byDefault);
  resetButton->interactable =
      GarageStage::isChanging[part] || SaveTuneRegularCar::inst->IsChange(part, garage.currentTune[part]);
}

// The browsed stage pulses in its colour. On a downgrade the installed stage pulses in red.
void GaragePartPanel::Glow() {
  int browsed = GarageStage::inst->currentUpgrade[part], installed = GarageStage::upgradeInstalled[part];
  if (browsed == installed) return;
  float step = GarageStage::inst->glowSpeed;
  if (glowPower < 0) glowUp = true;
  if (glowPower > 3) glowUp = false;
  glowPower += glowUp ? step : -step;
  auto& bar = browsed > installed ? progressImage : currentProgressImage;
  auto own = browsed > installed ? Colors::stageColors[browsed] : Colors::red;
  bar->color = engine::Lerp(bar->color, glowUp ? Colors::white : own, step);
}

}  // namespace game
