#include "platform/billboards.h"

#include <utility>

#include "platform/screens/poster.h"

namespace platform {
void BillboardService1::Initialize(const UserData&, const Options&) {
  if (!std::exchange(isStarted, true)) happened.Raise(kSessionActivated, nullptr);
}

// A tap on the left half of a poster turns back to the previous one, and on the right half to the next.
void BillboardService1::Interact(engine::Object& menuUnit, engine::Vec2 point) {
  if (auto poster = menuUnit.GetInChildren<Poster>()) poster->Turn(point.x < 0.5f ? -1 : 1);
}
}  // namespace platform
