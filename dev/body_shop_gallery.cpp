// Panels and controls of the body shop that its own layout has no place for.
#include <cmath>

#include "engine/graphics/renderables.h"
#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/look_controls.h"
#include "game/bodyshop/shop_item.h"
#include "game/career/main_menu.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"

namespace game {
namespace {

// The hues run from left to right, and fade to black at the bottom.
engine::Picture Spectrum() {
  constexpr int kSide = 64;
  engine::Picture picture{kSide, kSide, {}};
  for (int y = 0; y < kSide; ++y)
    for (int x = 0; x < kSide; ++x) {
      for (float phase : {0.f, 120.f, 240.f}) {
        float wave = 0.5f + 0.5f * std::cos((360.f * float(x) / kSide - phase) * engine::kRadians);
        picture.pixels.push_back((unsigned char)(255 * wave * float(kSide - 1 - y) / (kSide - 1)));
      }
      picture.pixels.push_back(255);
    }
  return picture;
}

// Samples bilinearly. (0, 0) is the upper left corner and (1, 1) the lower right.
engine::Color SamplePicture(const engine::Picture& picture, engine::Vec2 uv) {
  engine::Vec2 last(picture.width - 1, picture.height - 1);
  engine::Vec2 at = glm::clamp(uv * (last + 1.f) - 0.5f, engine::Vec2(0), last), low = glm::floor(at),
               high = glm::ceil(at);
  auto pixel = [&](float x, float y) {
    auto* rgba = &picture.pixels[4 * size_t(y * float(picture.width) + x)];
    return engine::Color(rgba[0] / 255.f, rgba[1] / 255.f, rgba[2] / 255.f, rgba[3] / 255.f);
  };
  auto row = [&](float y) { return Lerp(pixel(low.x, y), pixel(high.x, y), at.x - low.x); };
  return Lerp(row(low.y), row(high.y), at.y - low.y);
}

// Asks whether to enter the body shop.
class BodyShopPanel : public engine::Behaviour {
 public:
  void GoBodyShop() { LoadingPanel::inst->StartLoadingBodyShop(); }
  void Started() override { locationBodyShopText->text = "Do you want to enter the BodyShop?"; }
  void Frame() override { object().Get<engine::Animator>()->SetBool("Show", MainMenu::menuBodyShop); }

 private:
  Wired<engine::Text> locationBodyShopText{this, "LocationBodyShopText"};
};
BEHAVIOUR(BodyShopPanel, GoBodyShop)

// A swatch on the paint tab that picks the colour of the body's highlight. The colour is not stored.
class ChangeSpecular : public engine::Behaviour {
 public:
  void Pick() {
    if (GMS::touchZone) return;
    auto& box = *specularRect->object().rectangle;
    engine::Vec2 at = box.Local(specularRect->pointer) / box.Size() + box.pivot;
    if (at != glm::clamp(at, 0.f, 1.f)) return;
    firstTimeTouch = false;
    specularColour = SamplePicture(specularTexture, {at.x, 1 - at.y});
    pointerTextureRect->anchorMin = pointerTextureRect->anchorMax = at;
  }

  void Created() override {
    swatch->texture = engine::Texture::FromPixels(specularTexture.width, specularTexture.height,
                                                  specularTexture.pixels.data());
  }
  void Frame() override {
    GMS::SetActiveSafe(swatch->object(), BodyShop::open[BodyShop::kColors]);
    GMS::SetActiveSafe(pointerTextureRect->object(), !firstTimeTouch);
    if (BodyShop::open[BodyShop::kChassis] && !ShopItem::all[ShopItem::kChassis].IsInstalled()) return;
    if (auto body = engine::Object::FindByName("CarBody"))
      body->Get<engine::MeshRenderer>()->OwnMaterial().colors["_SpecColor"] = specularColour;
  }

 private:
  Wired<engine::Image> swatch{this, "specularSwatch"};
  Wired<engine::Control> specularRect{this, "specularRect"};
  Wired<engine::Rectangle> pointerTextureRect{this, "pointerTextureRect"};
  const engine::Picture specularTexture = Spectrum();
  engine::Color specularColour{0, 0, 0, 0};
  bool firstTimeTouch = true;
};
BEHAVIOUR(ChangeSpecular, Pick)

// Shows a colour picker with all its controls, and then keeps a strip of buttons over the real body shop.
class BodyShopGallery : public engine::Behaviour {
 public:
  void AskToEnter() { MainMenu::menuBodyShop = !MainMenu::menuBodyShop; }
  void Red(float amount) { picker->AssignColor(ColorPickerControl::kRed, amount); }
  void Green(float amount) { picker->AssignColor(ColorPickerControl::kGreen, amount); }
  void Blue(float amount) { picker->AssignColor(ColorPickerControl::kBlue, amount); }
  void Alpha(float amount) { picker->AssignColor(ColorPickerControl::kAlpha, amount); }
  void LoadSpectrum() {
    BodyShop::shown.carPaintLogoNumber = PaintJob::kOwnPicture;
    BodyShop::inst->LoadImageCallback("Spectrum", Spectrum());
  }

  void Created() override {
    object().Persist();
    engine::FindNear(object(), "CaliperColorPreset8")
        ->SetActive(false);  // Leaves one for CreatePresetButton.
  }
  void Frame() override {
    if (GMS::loading && opener) opener->Destroy();
    GMS::SetActiveSafe(strip, bool(BodyShop::inst));
  }

 private:
  Wired<engine::Object> opener{this, "GalleryOpener"}, strip{this, "GalleryStrip"};
  Wired<ColorPickerControl> picker{this, "GalleryPicker"};
};
BEHAVIOUR(BodyShopGallery, AskToEnter, Red, Green, Blue, Alpha, LoadSpectrum)

}  // namespace
}  // namespace game
