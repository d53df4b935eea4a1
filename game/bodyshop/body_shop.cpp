#include "game/bodyshop/body_shop.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/save_custom.h"
#include "game/bodyshop/shop_item.h"
#include "game/car/car_controle_script.h"
#include "game/career/requirement_script.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_target_body_shop.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/instantiate_cars.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"
#include "game/store/dont_have_enough_panel.h"
#include "game/store/in_app.h"
#include "game/tutorial/tutorial_body_shop_panel.h"
#include "platform/permissions.h"

namespace game {
BEHAVIOUR(BodyShop, NextMode, BackMode, Focus, SelectDecals, Next, Back, Default, Reset, BuyMedal,
          PickFromGallery, GoSaveCustom)

using Tutorial = TutorialBodyShopPanel;

namespace {
// Once the player has reached the item that the tutorial asks for, the arrows stay on it.
bool IsHeld(const ShopItem& item) {
  const struct {
    int step, item, number;
  } steps[] = {{Tutorial::kPlainPaint, ShopItem::kPaint, 0},
               {Tutorial::kDecal, ShopItem::kComplete, Tutorial::decal},
               {Tutorial::kWheels, ShopItem::kWheels, Tutorial::wheels},
               {Tutorial::kWheelList, ShopItem::kWheels, Tutorial::wheels}};
  return std::ranges::any_of(steps, [&](auto& one) {
    return Tutorial::IsAt(one.step) && &item == &ShopItem::all[one.item] && item.Shown() == one.number;
  });
}
}  // namespace

const ShopItem& BodyShop::Item() {
  constexpr int kItems[kSections] = {ShopItem::kPaint, ShopItem::kComplete, ShopItem::kChassis,
                                     ShopItem::kWheels, ShopItem::kSpoiler};
  return ShopItem::all[kItems[section] + (section == kLogos ? int(decals) : 0)];
}

// This runs before the car is spawned. If no car is selected, the project car comes.
void BodyShop::Created() {
  inst = this;
  GMS::carSelected = std::max(GMS::carSelected, 0);
  lastShown = shown = CarLogos::Of(GMS::carSelected);
  isDecalColorPicked = {};
  isSecondColorPicked = false;
  for (int item = ShopItem::kPaint; item <= ShopItem::kSide; ++item) PaintJob::ForgetOwnPicture(item);
}

void BodyShop::Started() {
  RequirementScript::ConstructAllRequirements();
  engine::Interface::dragThreshold = float(GMS::eventDragRatio);
}

void BodyShop::Disabled() {
  inst = nullptr;
  open = {};
  showTabMenu = false;
}

void BodyShop::Frame() {
  if (lastShown.chassisNumber != shown.chassisNumber) {
    InstantiateCars::inst->InstantiateCreateCar();
    Aim();
  }
  if (lastShown != shown) {
    ShopItem::TintDecals();
    SliderTouched();
  }
  lastShown = shown;
  bool isBusy = Tutorial::IsLeading() || GMS::openSaveCustom || (gallery && gallery->IsOpen());
  ShowPanels(showTabMenu, Tutorial::tutorialIsOn, isBusy);
  // The size of each item's part of the car on screen, in canvas units.
  constexpr engine::Vec2 kSubjects[ShopItem::kKinds] = {{720, 440}, {300, 500}, {560, 580}, {1180, 340},
                                                        {720, 440}, {460, 460}, {720, 560}};
  MakeRoom(showTabMenu, kSubjects[showTabMenu ? Item().Index() : int(ShopItem::kPaint)]);
}

void BodyShop::SliderTouched() {
  for (auto* change : ShopItem::BasicCheckForWheels(shown, CarLogos::Of(GMS::carSelected)))
    engine::Log::Info(change);
  if (page) page->ButtonDisplay();
}

// ---------------------------------------------------------------- tabs

void BodyShop::OpenSection(int number) {
  GameSounds::MenuButton();
  section = number;
  open = {};
  open[section] = showTabMenu = true;
  SliderTouched();
  Aim();
}

void BodyShop::Step(int by) {
  if (showTabMenu && !Tutorial::IsLeading())
    OpenSection((section + by + kSections) % kSections);
  else
    GameSounds::MenuButton();
}

void BodyShop::Focus() {
  GameSounds::MenuButton();
  if (auto camera = CameraTargetBodyShop::inst) camera->CamTargetAnew();
}

void BodyShop::Aim() {
  if (auto camera = CameraTargetBodyShop::inst) camera->CamTarget();
}

void BodyShop::SelectDecals(int layer) {
  if (layer == PaintJob::kComplete) Tutorial::Done(Tutorial::kWholeCar);
  GameSounds::MenuButton();
  decals = PaintJob::Layer(layer);
  SliderTouched();
  Aim();
}

// ---------------------------------------------------------------- the item of the open tab

void BodyShop::Paint(engine::Color color) {
  engine::Color& second = shown.secondaryColor;
  isSecondColorPicked |=
      second != shown.carColor && second != CarLook::Factory(GMS::carSelected).secondaryColor;
  shown.carColor = color;
  if (!isSecondColorPicked) second = color;
  // The spoiler then keeps the car's colour when it stops following the paint.
  if (shown.carToSpoilerPaint) shown.spoilerColor = color;
}

void BodyShop::Browse(int by) {
  GameSounds::MenuButton();
  if (showTabMenu) Item().Browse(IsHeld(Item()) ? 0 : by);
}

void BodyShop::Default() {
  GameSounds::EntrySound();
  Item().Default();
  if (page) page->DeselectPresets();
}

void BodyShop::Reset() {
  GameSounds::EntrySound();
  Item().Reset();
  if (page) page->DeselectPresets();
}

// An unlocked item is installed at once, for no tokens. The tutorial gives its wheels away.
void BodyShop::BuyMedal() {
  auto& item = Item();
  if (Tutorial::IsLeading()) {
    if (!Tutorial::IsAt(Tutorial::kBuyWheels)) return;
    GMS::wheelsBought[Tutorial::wheels] = true;
  } else if (item.MedalCost() == 0) {
    return;
  }
  if (!item.Unlock()) return;
  item.Install();
  Bought();
  InstantiateParticles::inst->InstantiateBoughtWithMedalParticles(medalPanel, false);
  Tutorial::Done(Tutorial::kBuyWheels);
}

void BodyShop::Bought() {
  if (auto sounds = GameSounds::inst; sounds && !sounds->buySound->isPlaying()) GameSounds::BuySound();
  GMS::SaveStore();
  SliderTouched();
  // The project car is rated by its weight, too. What is only tried on has one, but doesn't count.
  for (int item : {ShopItem::kChassis, ShopItem::kWheels, ShopItem::kSpoiler})
    if (!ShopItem::all[item].IsInstalled()) return;
  if (auto& car = CarControleScript::carScript) car->potentialRun = {};
  GMS::potentialChecked = false;
}

void BodyShop::DontHaveEnoughMedal() { DontHaveEnoughPanel::Show(InApp::kMedalPage); }
void BodyShop::DontHaveEnoughMoney() { DontHaveEnoughPanel::Show(InApp::kTokenPage); }

// ---------------------------------------------------------------- the player's own pictures

void BodyShop::PickFromGallery() {
  GameSounds::EntrySound();
  pictureFor = Item().Index();
  if (platform::Permissions::Get().IsGranted(platform::Permissions::kStorage))
    PickFromGalleryAllowed();
  else if (GMS::permissionToWriteToStorageSetToDontAskAgain)
    InstantiatePanel::InstantiateInformationPanel(Tr("PermissionDenied"), 1);
  else
    GMS::CheckForPermission();
}

void BodyShop::PickFromGalleryAllowed() { platform::PhotoGallery::Get().Pick(PickFromGalleryCallback); }

void BodyShop::PickFromGalleryCallback(const std::string& error,
                                       const std::vector<platform::PhotoGallery::Media>& results) {
  using engine::Log;
  Log::Info("pick from gallery callback");
  Log::Info(error.empty() ? "pick from gallery success" : "pick from gallery error");
  if (!error.empty() || results.empty() || !inst) return;
  const std::string position = " at position " + std::to_string(results.size() - 1);
  if (results.back().type != platform::PhotoGallery::Media::kImage)
    return Log::Info("item pick is either null or a video" + position + " in the results array");
  inst->ImagePath(results.back().path);
  Log::Info("Image found" + position + " in the results array");
  Log::Info("Image found" + position + " is at path " + results.back().path);
}

void BodyShop::ImagePath(const std::string& path) {
  OwnPicturePath(pictureFor) = path;
  auto picture = GMS::PathToTexture2D(path, pictureFor);
  RefreshCarBodyTexture(picture);
  if (!picture) InstantiatePanel::InstantiateInformationPanel(Tr("UnusablePicture"), 1);
}

void BodyShop::LoadImageCallback(const std::string& name, const engine::Picture& picture) {
  RefreshCarBodyTexture(GMS::PictureToTexture(picture, pictureFor));
  engine::Log::Info("Image " + name + " has been Loaded");
}

void BodyShop::RefreshCarBodyTexture(std::shared_ptr<engine::Texture> picture) {
  PaintJob::SetOwnPicture(pictureFor, OwnPicturePath(pictureFor), std::move(picture));
  SliderTouched();
}

std::string& BodyShop::OwnPicturePath(int item) {
  return item == ShopItem::kPaint ? shown.carPaintCustomImagePath
                                  : shown.decals[item - ShopItem::kComplete].customImagePath;
}

// ---------------------------------------------------------------- leaving

void BodyShop::GoSaveCustom() {
  if (SaveCustom::TotalCost().IsNothing()) return BodyShopBack();
  SaveCustom::inst->OpenSaveCustom();
  hitBackButton = true;
}

void BodyShop::BodyShopBack() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  LoadingPanel::inst->StartLoadingPlayerHome();
}

}  // namespace game
