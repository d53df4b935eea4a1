#include "platform/screens/poster.h"

#include "platform/billboards.h"

namespace platform {
BEHAVIOUR(Poster)

void Poster::Turn(int by) {
  number = (number + by + posters) % posters;
  picture->texture = engine::Texture::Load("UI/LoadingBckgImages/Shot" + std::to_string(number + 1));
  slogan->SetKey("PosterSlogan" + std::to_string(number + 1));
}

void Poster::Frame() {
  auto& first = BillboardService1::Get();
  if (face->activeSelf() || !(service == 1 ? first.IsStarted() : BillboardService2::Get().IsSessionStarted()))
    return;
  Turn(++lastNumber);
  face->SetActive(true);
  if (service != 1) return;
  first.happened.Raise(BillboardService1::kUnitActivated, &object());
  first.happened.Raise(BillboardService1::kAdDelivered, &object());
}
}  // namespace platform
