#include "engine/core/behaviour.h"
#include "game/models/car_on_show.h"

namespace game {
// Puts one car after the other in front of the camera for tools/chassis-pictures.tour.
class ChassisPictures : public engine::Behaviour {
 public:
  void NextCar() {
    if (shown) shown->DestroyNow();
    shown = engine::Object::Create("Car", stand.Get());
    shown->SetActive(false);
    auto& show = shown->Add<CarOnShow>();
    show.car = number++;
    show.livery = true;
    shown->SetActive(true);
  }

 private:
  engine::Wired<engine::Object> stand{this, "Stand"};
  engine::Ref<engine::Object> shown;
  int number = 0;
};
BEHAVIOUR(ChassisPictures, NextCar)
}  // namespace game
