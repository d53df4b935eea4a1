#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/car/cars_in_play.h"
#include "game/career/solo_challenge_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/models/strip.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race_solo.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"

namespace game {
namespace {

// A board over a lane beyond the finish line. It shows the result of that lane's car.
class PostTimerFinish : public engine::Behaviour {
 public:
  void Frame() override {
    StandAhead();
    if (plate->activeSelf()) return;
    if (GMS::race)
      ShowRace();
    else if (GMS::drive && RaceSolo::challengeFinish && CarControleScript::carScript)
      ShowSolo();
  }

 private:
  engine::Wired<engine::Object> plate{this, "plate"};
  engine::Wired<engine::Text> topText{this, "topText"}, bottomText{this, "bottomText"};

  bool isPlaced = false;

  // Far enough beyond the end of the run to be read by the camera that follows the player's car. A challenge
  // can end anywhere.
  void StandAhead() {
    constexpr float kSecondsAhead = 2.6f, kNearest = 45;
    auto* car = PlayerModel();
    if (isPlaced || !car) return;
    isPlaced = car->carFinish;
    float end = GMS::race ? GMS::distance : PlayerCar()->Position().z;
    object().localPosition.z = end + std::max(car->carSpeed * kMetersPerSecond * kSecondsAhead, kNearest);
  }

  static std::string Speed(float kmh) {
    return std::to_string(int(engine::RoundHalfEven(kmh * GMS::speedConversion)));
  }

  void ShowRace() {
    float x = object().Position().x;
    if (GMS::isMultiPlayer) {
      auto &own = MultiplayerCars::playerCarControleScript,
           &other = MultiplayerCars::computerCarControleScript;
      if (!own || !other) return;
      if (MultiplayerCars::isHost ? x > 0 : x < 0) {
        if (own->carFinish) Write(GMS::Format(CarTimer::playTime), Speed(CarTimer::speedFinish), true);
      } else if (other->carFinish) {
        Write(GMS::Format(other->carTimerMultiplayer), Speed(other->state.CarTrapSpeed), false);
      }
      return;
    }
    auto& own = CarControleScript::carScript;
    auto& other = ComputerControleScript::computerScript;
    if (!own || !other) return;
    if (InstantiateCars::inst->lane == 1 ? x > 0 : x < 0) {
      if (own->carFinish) Write(GMS::Format(CarTimer::playTime), Speed(CarTimer::speedFinish), true);
    } else if (other->carFinish && OpponentCar()->Position().z >= GMS::distance) {
      Write(GMS::Format(ComputerTimer::playTime), Speed(ComputerTimer::speedFinish), false);
    }
  }

  // The boards show the result and the target.
  void ShowSolo() {
    bool isRight = CarControleScript::carScript->object().Position().x > 0;
    if (isRight != (object().Position().x > 0)) return SetEnabled(false);  // This is the empty lane.
    if (SoloChallenge::Is(SoloChallenge::kSpeed))
      Write(Speed(RaceSolo::inst->trapSpeed), Speed(SpeedAttackPanel::speedToBeat), true);
    else if (SoloChallenge::Is(SoloChallenge::kTo100))
      Write(GMS::Format(CarTimerTo100::playTime), GMS::Format(RaceSolo::inst->timeToBeat), true);
    else
      Write(GMS::Format(CarTimer::playTime), Speed(CarTimer::speedFinish), true);
  }

  void Write(const std::string& top, const std::string& bottom, bool isOwn) {
    topText->text = top;
    bottomText->text = bottom;
    topText->color = isOwn ? ColorsAndSprites::accent : ColorsAndSprites::white;
    plate->SetActive(true);
    if (Strip::inst) Strip::inst->ShowTime(object().Position().x > 0, top);
  }
};
BEHAVIOUR(PostTimerFinish)

// A sign across the strip. The finish is watched from both of its sides.
class TwoWaySign : public engine::Behaviour {
 public:
  engine::Setting<float> scalePerMetre{this, "scalePerMetre"};  // Keeps its size on the screen.
  int Order() const override { return 100001; }                 // The camera moves before it.
  void LateFrame() override {
    if (!GMS::myMainCamera) return;
    auto eye = GMS::myMainCamera->object().Position(), place = object().Position();
    object().SetRotation(engine::Euler({0, eye.z > place.z ? 180 : 0, 0}));
    if (scalePerMetre > 0) object().localScale = engine::Vec3(glm::distance(eye, place) * scalePerMetre);
  }
};
BEHAVIOUR(TwoWaySign)
}  // namespace
}  // namespace game
