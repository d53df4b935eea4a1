#pragma once
#include <array>

#include "game/bodyshop/gallery_panel.h"
#include "game/hub/shared/car_screen.h"
#include "game/records/car_look.h"
#include "platform/photo_gallery.h"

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
  inline static std::array<bool, PaintJob::kLayers> isDecalColorPicked{};  // during this visit
  inline static engine::Vec2 spoilerReach{-0.5f, 0.5f};  // back and forward, on the body on show
  static const ShopItem& Item();                         // that this page is about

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
  static void TutorialWhitePaint() { shown.carColor = {1, 1, 1}; }  // a primer for the first color
  void BuyMedal();
  void PickFromGallery();
  void PickFromGalleryAllowed();
  static void PickFromGalleryCallback(const std::string& error,
                                      const std::vector<platform::PhotoGallery::Media>& results);
  static void ImagePath(const std::string& path);
  static std::string& OwnPicturePath(int item);
  static void Bought();  // after every purchase
  static void DontHaveEnoughMedal();
  static void DontHaveEnoughMoney();  // tokens are the money here

  void GoSaveCustom();  // out, once the changes are settled
  void BodyShopBack();

  void Created() override;
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Object> medalPanel{this, "BuyMedalSubPanel"};
  engine::Wired<GalleryPanel> gallery{this, "GalleryPanel", false};

  void Step(int by);
  void Browse(int by);

  int chassis = 0;                   // that the car on show has
  inline static int pictureFor = 0;  // the item that gets the next picture
};

}  // namespace game
