#pragma once
#include "game/presentation/cameras/car_focus.h"

namespace game {

// Aims the orbit camera of the body shop at what is being styled.
class CameraTargetBodyShop : public CarFocus {
 public:
  inline static engine::Ref<CameraTargetBodyShop> inst;
  void CamTarget();            // another page is open
  void BackUpForBetterView();  // to the whole car, or from there back to the open page

  void Created() override { inst = this; }
  void Frame() override;

 private:
  struct View;
  static const View kViews[];
  engine::Ref<engine::Object> destination;
  engine::Wired<engine::Object> backdrop{this, "ShowRoomBackdrop", false};
  int lastMenuNumber = -1;  // of the view applied last

  void Show(int number);
};

}  // namespace game
