#include "engine/core/behaviour.h"
#include "game/builder/create_car.h"

namespace game {
namespace {
// A piece of the power graph, one unit long: it reaches from one handle to the next while their page is open.
//   <object behaviour="HpLine" from="HpGraphButton1" to="HpGraphButton2"> ... </object>
class HpLine : public engine::Behaviour {
 public:
  engine::Wired<engine::Object> from{this, "from"}, to{this, "to"};

  void Frame() override {
    if (!CreateCar::open[CreateCar::kDyno]) return;
    constexpr float kLongest = 10;
    engine::Vec3 start = from->Position(), end = to->Position();
    object().SetPosition(start);
    float length = glm::distance(start, end);
    if (length <= 0) return;
    object().LookAt(end);
    if (length <= kLongest) object().localScale.z = length;
  }
};
BEHAVIOUR(HpLine)
}  // namespace
}  // namespace game
