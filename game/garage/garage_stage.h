#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "game/car/part.h"

namespace game {

// The garage's screen. Arrays go by part (CarPart::kEngine ..).
class GarageStage : public engine::Behaviour {
 public:
  inline static engine::Ref<GarageStage> inst;
  inline static std::array<bool, CarPart::kCount> open{};  // the part whose page is shown
  inline static bool showTabMenu = false;                  // the pages are open
  inline static std::array<bool, CarPart::kCount> canTune{};
  inline static bool alreadyBought = false;  // every kit of the part on show

  // Stages: installed, the highest ones bought, browsed, and how far the last is from the first.
  inline static std::array<int, CarPart::kCount> upgradeInstalled{}, topUpgrade{}, upgradeDif{};
  std::array<int, CarPart::kCount> currentUpgrade{};
  inline static bool showAll = true;  // all parts of the x-ray view
  inline static int xray = 0;         // its look: 0 plain, 1 bright, 2 by stage
  float glowSpeed = 0.25f;            // of parts that are about to change
  engine::Ref<engine::Object> particlesTarget;

  // Tune values: as edited, and as stored when the garage opened.
  float currentLaunchRpmLimiter = 4000, currentFinalDrive = 4.375f, currentDrag = 0.36f,
        currentNitroRatio = 1;
  int currentWheelType = 0;
  float launchRpmLimiterInstalled = 4000, finalDriveInstalled = 4.375f, dragInstalled = 0.36f,
        nitroRatioInstalled = 1;
  int wheelTypeInstalled = 0;

  void SetupSliders() {}
};

}  // namespace game
