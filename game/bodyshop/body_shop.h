#pragma once
#include <array>

#include "game/hub/shared/car_screen.h"
#include "game/records/car_look.h"

namespace game {
struct ShopItem;

// The body shop. Its controls change a look that the car wears at once; what is installed stands in the car's
// CarLogos and changes when it is paid.
class BodyShop : public CarScreen {
 public:
  inline static engine::Ref<BodyShop> inst;
  enum Section { kColors, kLogos, kChassis, kWheels, kSpoilers, kSections };
  inline static std::array<bool, kSections> open{};        // the section whose page is shown
  inline static PaintJob::Layer decals = PaintJob::kHood;  // the part of the car that its decals are for
  inline static bool showTabMenu = false;                  // any is
  inline static int section = kColors;                     // whose page was opened last

  inline static CarLook shown;
  static const ShopItem& Item();  // that this page is about

  inline static float weightOnFrontInstalledRatio = 50, weightOnRearInstalledRatio = 50;  // percent
  bool hitBackButton = false;  // the player is on the way out

  // --- pages
  void OpenSection(int number);
  void CloseSections();
  void NextMode() { Step(1); }
  void BackMode() { Step(-1); }
  void Focus();  // looks at what the page is about
  void SelectDecals(int layer);

  // --- the item of the open page
  void Next() { Browse(1); }
  void Back() { Browse(-1); }
  void Default();
  void Reset();
  void BuyMedal();
  void PickFromGallery();
  void PickFromGalleryAllowed();
  static void Bought();  // after every purchase

  void GoSaveCustom();  // out, once the changes are settled
  void BodyShopBack();

  void Created() override;
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Object> medalPanel{this, "BuyMedalSubPanel"};

  void Step(int by);
  void Browse(int by);

  int chassis = 0;     // that the car on show has
  int pictureFor = 0;  // the item that gets the next picture
};

}  // namespace game
