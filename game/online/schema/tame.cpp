#include <algorithm>

#include "engine/core/utf8.h"
#include "game/online/schema/car_customization.h"
#include "game/online/schema/events.h"
#include "game/online/schema/my_room_protocol_token.h"
#include "game/online/schema/states.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

// A peer can send any number and any text. These functions clamp them to what the game can show.
namespace game {
using engine::Clamp01;

namespace {
constexpr int kMost = 1000000;
constexpr float kLongestTime = 59.999f;

template <class T>
void Hold(T& value, T least, T most) {
  value = std::clamp(value, least, most);
}

// A name must fit on one line. An empty name stays empty, because it means that none has arrived yet.
void HoldName(std::string& name) {
  if (name.empty()) return;
  constexpr size_t kLongest = 24;  // letters
  std::string clean;
  size_t letters = 0;
  for (uint32_t c : engine::utf8::Decode(name)) {
    bool isDrawn = c != '\n' && c != 0x7F && c <= 0xFFFF;
    if (isDrawn && letters++ < kLongest) clean += engine::utf8::Encode(c);
  }
  name = clean.empty() ? "?" : clean;
}

void HoldShades(std::initializer_list<float*> shades) {
  for (float* shade : shades) *shade = Clamp01(*shade);
}
void HoldColor(engine::Color& color) { HoldShades({&color.r, &color.g, &color.b}); }
}  // namespace

void LobbyPlayerInfoState::Tame() {
  HoldName(Name);
  HoldName(ProfileName);
  for (int* number : {&Level, &Points, &Potential, &Power, &PowerRpm, &Weight, &TrapSpeed, &TrapSpeedMile})
    Hold(*number, 0, kMost);
  Hold(CarNumber, 0, kCatalogueCars);
  Hold(ElapseTime, 0.f, kNoTime);
  Hold(ElapseTimeMile, 0.f, kNoTimeMile);
}

void PlayerCarSetUp::Tame() {
  constexpr float kLargest = 3;  // a scale of the wheel models
  for (auto* size : {&WheelFrontSize, &WheelRearSize})
    if (*size != engine::Vec3(0)) *size = glm::clamp(*size, 0.3f, kLargest);
  if (WheelRadius != 0) Hold(WheelRadius, 0.1f, 1.f);
  Hold(WheelRotationPerSeconds, 0.f, 200.f);
  Hold(DriveWheelRotationPerSeconds, 0.f, 200.f);
  Hold(DriveWheelType, 0, 2);
  Hold(CurrentSpeed, 0.f, kFastest);
  HoldName(LicensePlateName);
  Hold(Potential, 0, kMost);
  Hold(MaxRpm, 0.f, 20000.f);
  Hold(Rpm, 0.f, 20000.f);
  Hold(Tps, 0.f, 1.f);
  for (float* time : {&CarTimer, &CarReactionTimer, &CarFalseStartTimer, &CarAccelerationTimer})
    Hold(*time, 0.f, kLongestTime);
  Hold(CarTrapSpeed, 0.f, kFastest * 3.6f);
  Hold(CarProgression, 0.f, GMS::distance);
}

// A player's own images stay on his device, so their number -1 becomes 0.
void CarCustomization::Tame() {
  CarLook l = Look();
  Hold(l.carPaintLogoNumber, 0, kCatalogueItems);
  HoldColor(l.carColor);
  HoldColor(l.secondaryColor);
  HoldColor(l.caliperColor);
  HoldColor(l.wheelColor);
  HoldColor(l.spoilerColor);
  HoldShades({&l.metallicValue, &l.smoothnessValue, &l.coatSmoothnessValue, &l.secondaryColorPower,
              &l.secondaryColorOpacity, &l.wheelMetallicValue, &l.wheelSmoothnessValue,
              &l.spoilerMetallicValue, &l.spoilerSmoothnessValue});
  for (auto& decal : l.decals) {
    Hold(decal.logoNumber, 0, kCatalogueItems);
    HoldColor(decal.logoColor);
    HoldShades({&decal.metallicValue, &decal.smoothnessValue});
    Hold(decal.xValue, -10.f, 10.f);
    Hold(decal.yValue, -10.f, 10.f);
    Hold(decal.sValue, 0.05f, 20.f);
  }
  Hold(l.wheelNumber, 1, kCatalogueItems);
  Hold(l.spoilerNumber, 0, kCatalogueItems);
  Hold(l.spoilerOffSetYValue, -1.f, 1.f);
  Hold(l.spoilerOffSetZValue, -1.f, 1.f);
  Hold(l.spoilerScaleValue, -0.9f, 2.f);
  *this = {l, std::clamp(chassisWidth, 1.f, 3.f)};
}

void RoomHostToken::Tame() {
  HoldName(name);
  Hold(rank, 0, kMost);
  Hold(points, 0, kMost);
}

void CarReliableEvent::Tame() {
  Hold(CarTimer, 0.001f, kLongestTime);
  Hold(CarProgression, 0.f, GMS::distance);
}

}  // namespace game
