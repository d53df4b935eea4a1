#pragma once
#include "game/online/schema/meta.h"

// The states that their owner replicates to the other device, and the command that feeds a card. A property
// is identified by its position, so those that nobody writes stay in the list. Tame() clamps the values that
// came from the other device.
namespace game {

// clang-format off
#define MV_LOBBY_PLAYER(P) \
  P(bool, Ready) P(std::string, Name) P(std::string, ProfileName) P(engine::Vec4, Color) P(int, Level) \
  P(int, Points) \
  P(int, CarNumber) P(int, Potential) P(int, Power) P(int, PowerRpm) P(int, Weight) \
  P(float, ElapseTime) P(float, ElapseTimeMile) P(int, TrapSpeed) P(int, TrapSpeedMile) \
  P(bool, QuarterMile)

// The look travels in CarCustomization instead. Speeds are in m/s but the trap speed is in km/h, and wheel
// sizes are scales of the wheel models.
#define MV_PLAYER_CAR(P) \
  P(engine::Vec4, CarColor) P(int, CarDecal) P(bool, CanUseMetallicPaint) P(float, CarMetallic) \
  P(float, CarSmoothness) P(float, CarCoatSmoothness) P(bool, CanUseSecondaryColor) \
  P(engine::Vec4, SecondaryColor) P(float, SecondaryColorPower) P(float, SecondaryColorOpacity) \
  P(int, CompleteDecal) P(bool, CanColorComplete) P(engine::Vec4, CompleteLogoColor) \
  P(engine::Vec2, CompleteOffset) P(float, CompleteSmoothnessValue) P(engine::Vec2, CompleteScale) \
  P(int, HoodDecal) P(bool, CanColorHood) P(engine::Vec4, HoodLogoColor) P(engine::Vec2, HoodOffset) \
  P(float, HoodSmoothnessValue) P(engine::Vec2, HoodScale) \
  P(int, SideDecal) P(bool, CanColorSide) P(engine::Vec4, SideLogoColor) P(engine::Vec2, SideOffset) \
  P(float, SideSmoothnessValue) P(engine::Vec2, SideScale) \
  P(int, WheelNumber) P(int, SpoilerNumber) P(engine::Vec4, SpoilerColor) P(bool, CartoSpoilerPaint) \
  P(bool, CanUseSpoilerMetallicPaint) P(float, SpoilerMetallicValue) P(float, SpoilerSmoothnessValue) \
  P(engine::Vec3, SpoilerOffset) P(engine::Vec3, SpoilerScale) P(float, ChassisWidth) \
  P(engine::Vec3, WheelFrontSize) P(engine::Vec3, WheelRearSize) P(float, WheelRotationPerSeconds) \
  P(float, DriveWheelRotationPerSeconds) P(int, DriveWheelType) P(float, CurrentSpeed) \
  P(std::string, LicensePlateName) P(std::string, ProfileName) P(bool, FalseStart) P(bool, WheelSpin) \
  P(bool, NitroOn) P(float, MaxRpm) P(float, Rpm) P(float, Tps) \
  P(float, CarTimer) P(float, CarReactionTimer) P(float, CarFalseStartTimer) P(float, CarAccelerationTimer) \
  P(float, CarTrapSpeed) \
  P(bool, CameraAnimationIsFinish) P(bool, ReadyToRace) P(bool, CarFinish) P(bool, ReadyToLeaveRace) \
  P(int, Potential) P(float, CarProgression) P(float, CarRecord) \
  P(bool, CanUseCompleteMetallicPaint) P(float, CompleteMetallic) P(bool, CanUseHoodMetallicPaint) \
  P(float, HoodMetallic) P(bool, CanUseSideMetallicPaint) P(float, SideMetallic) \
  P(float, WheelRadius)
// clang-format on

// A player's card in the lobby. The host owns both cards.
struct LobbyPlayerInfoState {
  static constexpr int kTypeId = 9;
  static constexpr float kNoTime = 20, kNoTimeMile = 40;  // The best times of a car without a record.
  MV_PROPERTIES(LobbyPlayerInfoState, MV_LOBBY_PLAYER)
  void Tame();
  bool operator==(const LobbyPlayerInfoState&) const = default;
};

struct LobbyCommandInput : LobbyPlayerInfoState {
  static constexpr int kTypeId = 11;
};
struct LobbyCommandResult {
  static constexpr int kTypeId = 12;
  MV_PROPERTIES(LobbyCommandResult, MV_NO_PROPERTIES)
};
struct LobbyCommandLocalResult {
  static constexpr int kTypeId = 13;
  MV_PROPERTIES(LobbyCommandLocalResult, MV_NO_PROPERTIES)
};

// A player asks the host to put this on his card. Only the input has properties.
struct LobbyCommand {
  static constexpr int kTypeId = 1;
  LobbyCommandInput Input;
  LobbyCommandResult Result;
  LobbyCommandLocalResult LocalResult;

  static Pooled<LobbyCommand> Create() { return NetEnvironment::Create<LobbyCommand>(); }
};

// The live values of an online car, written by its owner.
struct PlayerCarSetUp {
  static constexpr int kTypeId = 10;
  static constexpr float kFastest = 250;  // m/s
  MV_PROPERTIES(PlayerCarSetUp, MV_PLAYER_CAR)
  void Tame();
  bool HasWheels() const { return WheelRadius != 0 && WheelFrontSize.x != 0 && WheelRearSize.x != 0; }
};

using LobbyCommand_Meta = Meta<LobbyCommand>;
using LobbyPlayerInfoState_Meta = Meta<LobbyPlayerInfoState>;
using PlayerCarSetUp_Meta = Meta<PlayerCarSetUp>;

}  // namespace game
