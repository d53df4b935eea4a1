#include "game/services/share_screenshot_panel.h"

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/hub/shared/instantiate_panel.h"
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
}

// The panel slides out while a message box is open.
void ShareScreenshotPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, !GMS::openInformation,
                      false, GMS::normalPanelSpeed);
}

void ShareScreenshotPanel::Ask(bool toShare) {
  if (inUse) return;
  GameSounds::AcceptSound();
  isSharing = toShare;
  if (!GMS::permissionToWriteToStorageSetToDontAskAgain) return GMS::CheckForPermission();
  InstantiatePanel::InstantiateInformationPanel(Tr("PermissionDenied"), 1);
  engine::Log::Info("Permission to wrtie to external storage is denied and set to dont ask again");
}

void ShareScreenshotPanel::SaveOrShareImage() { Run(SaveImageCoroutine()); }

// Encoding the file takes a moment, so the message gets two frames to be seen.
engine::Sequence ShareScreenshotPanel::SaveImageCoroutine() {
  inUse = true;
  InstantiatePanel::InstantiateInformationPanel(Tr("SavingImageToDeviceText"), 0);
  co_await engine::NextFrame();
  co_await engine::NextFrame();
  SaveImage();
}

void ShareScreenshotPanel::SaveImage() {
  inUse = false;
  auto& picture = SaveScreenshot::combined;
  std::string png = picture.pixels.empty() ? "" : picture.EncodePng();
  platform::PhotoGallery::Get().Save(SaveScreenshot::myImageName, png, [toShare = isSharing](auto& error) {
    SaveImageCallback(error, toShare);
  });
}

// What is shared is the saved file. A player who has already closed the panel hears only of a failure.
void ShareScreenshotPanel::SaveImageCallback(const std::string& error, bool toShare) {
  engine::Log::Info(error.empty() ? "Saved Image successful" : "Saved Image error " + error);
  if (!error.empty()) return InstantiatePanel::InstantiateInformationPanel(Tr("ImageSavedError"), 1);
  std::string folder = platform::PhotoGallery::Folder();
  if (toShare) MV2Sharing::ShareGame(folder + "/" + SaveScreenshot::myImageName + ".png");
  if (!GMS::openShare) return InstantiatePanel::informationPanel.Hide();
  InstantiatePanel::InstantiateInformationPanel(
      Tr(toShare ? "ImageSharedText" : "ImageSavedSuccessfully", {PathText(folder)}), 1);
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
