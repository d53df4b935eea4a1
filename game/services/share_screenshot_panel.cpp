#include "game/services/share_screenshot_panel.h"

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/game_sounds.h"
#include "game/services/camera_check.h"
#include "game/services/mv2_sharing.h"
#include "game/services/path_text.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/photo_gallery.h"

namespace game {
BEHAVIOUR(ShareScreenshotPanel, ShareScreenShotButton, SaveScreenShotButton, Cancel)

void ShareScreenshotPanel::Enabled() {
  if (auto& picture = SaveScreenshot::combined; !picture.pixels.empty())
    imageToShare->texture = engine::Texture::FromPixels(picture.width, picture.height, picture.pixels.data());
  // A paused game stays behind the window as a still.
  fakeTouchscreenImage->enabled = GMS::pause;
  fakeTouchscreenImage->texture = GMS::pause ? MyPostProcessScript::inst->myRenderTexture : nullptr;
}

// The window makes way for a message box over it. While the game is paused it neither slides nor pops up.
void ShareScreenshotPanel::Frame() {
  bool isInFront = Popup::Frontmost(Popup::kCovers) == &InstantiatePanel::shareScreenshotPanel;
  if (!GMS::pause)
    return GMS::TranslatePanel(myRectTransform.Get(), GMS::rightPanelPosition, GMS::zeroPosition, isInFront,
                               false, GMS::normalPanelSpeed);
  myRectTransform->anchoredPosition = engine::Vec2(isInFront ? GMS::zeroPosition : GMS::rightPanelPosition);
  myRectTransform->object().Get<engine::Animator>()->progress = 1;
}

void ShareScreenshotPanel::Ask(bool toShare) {
  if (inUse) return;
  GameSounds::AcceptSound();
  isSharing = toShare;
  if (!GMS::permissionToWriteToStorageSetToDontAskAgain) return GMS::CheckForPermission();
  InstantiatePanel::InstantiateInformationPanel(Tr("PermissionDenied"), 1);
  engine::Log::Info("Permission to wrtie to external storage is denied and set to dont ask again");
}

void ShareScreenshotPanel::SaveOrShareImage() {
  if (isSharing)
    SaveImage();
  else
    Run(SaveImageCoroutine());
}

// Encoding the file stalls a frame, so the message box opens fully first.
engine::Sequence ShareScreenshotPanel::SaveImageCoroutine() {
  inUse = true;
  InstantiatePanel::InstantiateInformationPanel(Tr("SavingImageToDeviceText"), 0);
  auto& box = InstantiatePanel::informationPanel;
  while (box.IsActive() && box->GetInChildren<engine::Animator>()->progress < 1) co_await engine::NextFrame();
  SaveImage();
}

// A shared picture is saved too, but sharing doesn't depend on that.
void ShareScreenshotPanel::SaveImage() {
  inUse = false;
  auto& picture = SaveScreenshot::combined;
  std::string png = picture.pixels.empty() ? "" : picture.EncodePng();
  bool isShared = isSharing && MV2Sharing::ShareGame(png);
  platform::PhotoGallery::Get().Save(SaveScreenshot::myImageName, png,
                                     [isShared](auto& error) { SaveImageCallback(error, isShared); });
}

// A player who has already closed the panel hears only of a failure.
void ShareScreenshotPanel::SaveImageCallback(const std::string& error, bool isShared) {
  engine::Log::Info(error.empty() ? "Saved Image successful" : "Saved Image error " + error);
  if (!error.empty() && !isShared)
    return InstantiatePanel::InstantiateInformationPanel(Tr("ImageSavedError"), 1);
  if (!GMS::openShare) return InstantiatePanel::informationPanel.Hide();
  std::string folder = error.empty() ? platform::PhotoGallery::Folder() : engine::Files::Data();
  InstantiatePanel::InstantiateInformationPanel(
      Tr(isShared ? "ImageSharedText" : "ImageSavedSuccessfully", {PathText(folder)}), 1);
}

void ShareScreenshotPanel::Cancel() {
  GameSounds::CancelSound();
  CloseWhenDone();
}

void ShareScreenshotPanel::CloseWhenDone() {
  InstantiatePanel::DisableShareScreenshotPanel();
  if (GMS::pause && InstantiatePanel::pausePanel) InstantiatePanel::pausePanel->SetActive(true);
  if (inUse) SaveImage();  // Hiding the panel has ended the sequence that would have saved it.
}
}  // namespace game
