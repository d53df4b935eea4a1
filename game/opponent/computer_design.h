#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "game/models/paint_job.h"
#include "game/records/car_look.h"
#include "game/state/numbered.h"

namespace game {

// How an opponent looks, and what he is called.
struct CarDesign {
  std::string computerName = "Comp";
  PaintJob paint;
  int spoilerNumber = 0;
  bool hasCarPaint = false;  // the spoiler is painted like the body
  SpoilerPosition spoilerPosition;
  int computerWheelNumber = 1, computerWheelSet = 1;  // which wheels, in which colours
  bool copyDone = false;                              // A look has been stored here.
};

// The look that an event's opponent keeps until he is beaten.
struct KeptLook {
  int& number;  // 0: none yet
  CarDesign& design;
};

// The looks of opponents. Designs are numbers; some events keep theirs until its driver is beaten.
class ComputerDesign : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerDesign> inst;
  enum Design { kLikePlayer = -1, kCosmeticAttack = 0, kRandom = 1, kBoss = 10 };  // up to 10; 10 + tier

  inline static PerTier<int> tournamentLastComputerDesign{}, tierLastComputerDesign{},
      ladderLastComputerDesign{};  // 0: none yet
  inline static int mvLastComputerDesign = 0, tuneAttackLastComputerDesign = 0,
                    carAttackLastComputerDesign = 0;
  inline static PerTier<CarDesign> tournamentDesign, tierDesign, ladderDesign;
  inline static CarDesign mvDesign, tuneDesign, carAttackDesign;

  // These describe the most recent opponent.
  inline static int lastComputerDesign = 1;
  inline static CarDesign look;

  static int RandomizeDesign();
  static void Renew(KeptLook look);                // Draws one if there is none yet.
  static void ResetDesign(PerTier<int>& designs);  // of the current tier
  static void ResetDesign(int& design) { design = 0; }
  void RefreshComputerDesign();  // dresses the car that was just made

  void Created() override { inst = this; }
  void Disabled() override;

 private:
  bool isAnnounced = false;  // The map has shown this opponent, so the race keeps his look.

  void SetupDesign();
  static CarDesign ComputerDesignNumber(int number);
  static void Wear(engine::Object& car);
  static void InstantiateComputerWheels(engine::Object& car);
  static void InstantiateComputerSpoiler(engine::Object& car);
  static void ComputerSpoilerResize(engine::Object& car, engine::Object& spoiler);
  static void SpoilerSpecs(int spoiler, float scaleOffset);
  engine::Sequence GhostCarDesign(engine::Ref<engine::Object> car);
};

}  // namespace game
