#pragma once
#include <array>
#include <string>
#include <tuple>

#include "game/records/car_look.h"

namespace game {

// What the devices of an online race tell each other. Each speaks for its own player and car; only the host
// counts down and chooses the strip. Tame() brings what a peer made up back to what can be.

// A player's card in the lobby.
struct LobbyPlayerInfoState {
  static constexpr char kType = 9;
  bool Ready = false;
  std::string Name, ProfileName;
  int Level = 1, Points = 0;
  int CarNumber = 0, Potential = 0, Power = 0, PowerRpm = 0, Weight = 0;
  float ElapseTime = 20, ElapseTimeMile = 40;  // s; these: no record yet
  int TrapSpeed = 60, TrapSpeedMile = 100;     // km/h
  bool QuarterMile = true;                     // the distance that he would like
  auto Fields() {
    return std::tie(Ready, Name, ProfileName, Level, Points, CarNumber, Potential, Power, PowerRpm, Weight,
                    ElapseTime, ElapseTimeMile, TrapSpeed, TrapSpeedMile, QuarterMile);
  }
  void Tame();
};

// A car as its owner has it now. Sent again and again: what gets lost doesn't matter.
struct PlayerCarSetUp {
  static constexpr char kType = 10;
  engine::Vec3 WheelFrontSize{0}, WheelRearSize{0};  // against the wheel models
  float WheelRadius = 0;                             // m; 0: not known yet
  float WheelRotationPerSeconds = 0, DriveWheelRotationPerSeconds = 0;
  int DriveWheelType = 0;
  float CurrentSpeed = 0, CarProgression = 0;  // m/s, m
  bool FalseStart = false, WheelSpin = false, NitroOn = false;
  float MaxRpm = 0, Rpm = 0, Tps = 0;
  float CarTimer = 0, CarReactionTimer = 0, CarFalseStartTimer = 0, CarAccelerationTimer = 0;  // s
  float CarTrapSpeed = 0;                                                                      // km/h
  bool CameraAnimationIsFinish = false, ReadyToRace = false, ReadyToLeaveRace = false;
  auto Fields() {
    return std::tie(WheelFrontSize, WheelRearSize, WheelRadius, WheelRotationPerSeconds,
                    DriveWheelRotationPerSeconds, DriveWheelType, CurrentSpeed, CarProgression, FalseStart,
                    WheelSpin, NitroOn, MaxRpm, Rpm, Tps, CarTimer, CarReactionTimer, CarFalseStartTimer,
                    CarAccelerationTimer, CarTrapSpeed, CameraAnimationIsFinish, ReadyToRace,
                    ReadyToLeaveRace);
  }
  void Tame();
};

// How a car looks: sent with it, once in every scene.
struct CarCustomization {
  CarLook look;
  float chassisWidth = 1.8f;
  auto Fields() {
    auto decal = [](DecalLook& d) {
      return std::tie(d.logoNumber, d.canColor, d.logoColor, d.canUseMetallicPaint, d.metallicValue,
                      d.smoothnessValue, d.xValue, d.yValue, d.sValue);
    };
    auto& l = look;
    return std::tuple_cat(
        std::tie(l.canUseMetallicPaint, l.metallicValue, l.smoothnessValue, l.coatSmoothnessValue,
                 l.carPaintLogoNumber, l.canUseSecondaryColor, l.secondaryColor, l.secondaryColorPower,
                 l.secondaryColorOpacity, l.carColor),
        decal(l.decals[PaintJob::kComplete]), decal(l.decals[PaintJob::kHood]),
        decal(l.decals[PaintJob::kSide]),
        std::tie(l.wheelNumber, l.caliperColor, l.wheelColor, l.canUseWheelsMetallicPaint,
                 l.wheelMetallicValue, l.wheelSmoothnessValue, l.spoilerNumber, l.spoilerColor,
                 l.spoilerOffSetYValue, l.spoilerOffSetZValue, l.spoilerScaleValue, l.carToSpoilerPaint,
                 l.canUseSpoilerMetallicPaint, l.spoilerMetallicValue, l.spoilerSmoothnessValue,
                 chassisWidth));
  }
  void Tame();
};

struct CarArrival : CarCustomization {
  static constexpr char kType = 20;
  int Scene = 0;    // where it is: see Strips
  int Chassis = 0;  // its model
  auto Fields() { return std::tuple_cat(std::tie(Scene, Chassis), CarCustomization::Fields()); }
  void Tame();
};

// A car that has finished, or won't any more.
struct CarReliableEvent {
  static constexpr char kType = 8;
  bool CarFinish = false, FalseStart = false;
  float CarTimer = 0, CarProgression = 0;  // s, m
  auto Fields() { return std::tie(CarFinish, FalseStart, CarTimer, CarProgression); }
  void Tame();
};

// --- from the host only

// Both are ready: the loading screen comes up, and the scene is named a little later.
struct LoadLevel {
  static constexpr char kType = 4;
  bool Ready = true;
  auto Fields() { return std::tie(Ready); }
  void Tame() {}
};

struct LoadScene {
  static constexpr char kType = 21;
  int Scene = 0;
  auto Fields() { return std::tie(Scene); }
  void Tame() {}
};

struct CountDown {
  static constexpr char kType = 5;
  int Phase = 0, Time = 0;  // see MultiplayerWaitScript; s left
  auto Fields() { return std::tie(Phase, Time); }
  void Tame() {}
};

// The scenes in which two cars meet, by their number: 0 is the lobby.
inline constexpr std::array kMeetingPlaces{"MultiPlayerLobby", "Race1", "Race2", "Race3", "Race4", "Race5",
                                           "RaceMultiplayer",  "Race6", "Race7"};
int MeetingPlace();  // the number of the current scene; -1: no such place

}  // namespace game
