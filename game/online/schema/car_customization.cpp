#include "game/online/schema/car_customization.h"

namespace game {

CarCustomization::CarCustomization(const CarLook& look, float chassisWidth) : chassisWidth(chassisWidth) {
#define MV_LOOK_TAKE(Type, name, member) name = look.member;
  MV_LOOK(MV_LOOK_TAKE)
}

CarLook CarCustomization::Look() const {
  CarLook look;
#define MV_LOOK_GIVE(Type, name, member) look.member = name;
  MV_LOOK(MV_LOOK_GIVE)
  return look;
}

void CarCustomization::Write(Packet& packet) const {
#define MV_LOOK_PUT(Type, name, member) packet.Put(name);
  MV_LOOK(MV_LOOK_PUT)
  packet.Put(chassisWidth);
}

void CarCustomization::Read(Packet& packet) {
#define MV_LOOK_GET(Type, name, member) packet.Get(name);
  MV_LOOK(MV_LOOK_GET)
  packet.Get(chassisWidth);
}

}  // namespace game
