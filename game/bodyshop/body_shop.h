#pragma once
#include <array>

#include "game/bodyshop/body_shop_page.h"
#include "game/bodyshop/gallery_panel.h"
#include "game/hub/shared/car_screen.h"
#include "game/records/car_look.h"
#include "platform/photo_gallery.h"

namespace game {
struct ShopItem;

// The body shop. Its controls edit `shown`, which the car wears at once. The installed look is the car's
// CarLogos, and changes only when the player pays.
class BodyShop : public CarScreen {
 public:
  inline static engine::Ref<BodyShop> inst;
  enum Section { kColors, kLogos, kChassis, kWheels, kSpoilers, kSections };
  inline static std::array<bool, kSections> open{};        // At most one tab is open.
  inline static bool showTabMenu = false;                  // Whether any tab is open.
  inline static int section = kColors;                     // The tab that was opened last.
  inline static PaintJob::Layer decals = PaintJob::kHood;  // The layer that the decal tab edits.
  static const ShopItem& Item();                           // Returns the item of that tab and layer.

  inline static CarLook shown;
  inline static std::array<bool, PaintJob::kLayers> isDecalColorPicked{};  // Cleared for each visit.
  // Until then the second colour goes with the first, which it would tint otherwise.
  inline static bool isSecondColorPicked = false;
  // How far the displayed body lets a spoiler move back and forward, in metres.
  inline static engine::Vec2 spoilerReach{-0.5f, 0.5f};
  inline static float weightOnFrontInstalledRatio = 50, weightOnRearInstalledRatio = 50;  // In percent.
  bool hitBackButton = false;  // The checkout was opened because the player wants to leave.

  // Redraws the page. A change of `shown` is noticed without this call.
  void SliderTouched();

  // --- Tabs
  void OpenSection(int number);
  void NextMode() { Step(1); }
  void BackMode() { Step(-1); }
  void Focus();
  static void Aim();  // Points the camera at the part that the open tab edits.
  void SelectDecals(int layer);

  // --- The item of the open tab
  void Next() { Browse(1); }
  void Back() { Browse(-1); }
  void Default();
  void Reset();
  static void Paint(engine::Color color);
  static void TutorialWhitePaint() { Paint({1, 1, 1}); }
  void BuyMedal();
  void Bought();  // Call after every purchase.
  static void DontHaveEnoughMedal();
  static void DontHaveEnoughMoney();  // The body shop's money is tokens.

  // --- The player's own pictures
  void PickFromGallery();
  void PickFromGalleryAllowed();
  static void PickFromGalleryCallback(const std::string& error,
                                      const std::vector<platform::PhotoGallery::Media>& results);
  // These two give a picture to the item that asked for one last. A decoded picture has no path to store.
  void ImagePath(const std::string& path);
  void LoadImageCallback(const std::string& name, const engine::Picture& picture);
  static std::string& OwnPicturePath(int item);

  // --- Leaving
  void GoSaveCustom();  // Leaves, or asks first if something is unpaid.
  void BodyShopBack();

  void Created() override;
  void Started() override;
  void Refreshed() override { SliderTouched(); }
  void Frame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Object> medalPanel{this, "BuyMedalSubPanel"};
  engine::Wired<BodyShopPage> page{this, "BodyShopPage", false};
  engine::Wired<GalleryPanel> gallery{this, "GalleryPanel", false};

  void Step(int by);
  void Browse(int by);
  void RefreshCarBodyTexture(std::shared_ptr<engine::Texture> picture);

  CarLook lastShown;   // The look of the previous frame.
  int pictureFor = 0;  // The item that gets the next picture.
};

}  // namespace game
