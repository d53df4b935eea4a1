#pragma once
#include "engine/core/behaviour.h"
#include "platform/billboards.h"

// The game's side of the two billboard services: when they start and what they are told.
namespace game {
// Starts service 1 in the hub, once its intro is over.
class Billboard1Init : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  engine::Setting<std::string> androidApiKey{this, "androidApiKey"};
  void InitiateBillboard1();
};

// Starts service 1 with its scene, without a key.
class InitializeBillboard1 : public engine::Behaviour {
 public:
  void Started() override;
};

// A surface of service 1. Its own mesh stays hidden: only the service's unit draws there.
class Billboard1Events : public engine::Behaviour {
 public:
  void Started() override { HideMesh(); }
  void Enabled() override;
  void Disabled() override;

 private:
  int subscription = 0;
  void HideMesh();
};

// Passes the taps on a unit in a menu on to service 1.
class MenuUnitClickHandler : public engine::Behaviour {
 public:
  void Tapped();
  // From a point relative to the rectangle's pivot, y up, to 0..1 from its upper left corner.
  static engine::Vec2 GeneratePositionPoint(engine::Vec2 point, engine::Vec2 size, engine::Vec2 pivot);
};

// Starts service 2 with the player's data, once there is something to see and a connection.
class MyBillboard2Script : public engine::Behaviour {
 public:
  static int GameLanguage();
  void Frame() override;

 private:
  engine::Setting<std::string> DataAsset{this, "DataAsset"};
  void StartBillboard2();
};

// Starts service 2 with its scene, with the values that the scene gives.
class StartSession : public engine::Behaviour {
 public:
  void Started() override;

 private:
  engine::Setting<int> playerAge{this, "playerAge", -1}, playerGender{this, "playerGender", 2},
      playerLanguage{this, "playerLanguage", 42};
  engine::Setting<std::string> playerId{this, "playerId"};
};

// A surface of service 2. One that is meant for half-mile races is switched off in the others.
class Billboard2AdActivation : public engine::Behaviour {
 public:
  void Started() override;

 private:
  engine::Setting<bool> activeForMile{this, "activeForMile"};
};
}  // namespace game
