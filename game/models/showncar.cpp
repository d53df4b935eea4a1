#include "engine/graphics/camera.h"
#include "engine/scene/templates.h"
#include "game/models/car_model.h"

namespace game {
using namespace engine;

// A car that only stands there, dressed by its scene file: for pictures of a place, not for driving.
class ShownCar : public Behaviour {
 public:
  Setting<int> car{this, "car", 1};
  Setting<int> wheels{this, "wheels", 1};
  Setting<Color> paint{this, "paint", Color(0.7f, 0.1f, 0.1f)};
  Setting<Color> second{this, "second", Color(0.4f, 0, 0)};
  Setting<float> metal{this, "metal", 0.3f};

  void Created() override {
    auto made = Templates::Create("Cars/Car_" + std::to_string(*car), &object());
    if (!made) return;
    auto body = made->Find("CarBodyWithWheels/CarBody");
    if (auto skin = body->Get<MeshRenderer>()) {
      auto& material = skin->OwnMaterial();
      material.colors["_MainColor"] = paint;
      material.colors["_SecondaryColor"] = second;
      material.floats["_Metallic"] = metal;
    }
    auto model = CarModel::Of(car);
    int corner = 0;
    for (auto* anchor : made->Find("CarBodyWithWheels/WheelColliders")->Children()) {
      auto& axle = model->body.axles[corner / 2];
      auto wheel = Templates::Create("WheelsHighRes/Wheel" + std::to_string(*wheels), anchor);
      if (!wheel) return;
      if (corner % 2) wheel->SetLocalEuler({0, 180, 0});
      wheel->localScale = {axle.tyre / 0.235f, axle.radius / 0.334f, axle.radius / 0.334f};
      ++corner;
    }
  }
};
BEHAVIOUR(ShownCar)
}  // namespace game
