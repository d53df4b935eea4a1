#include "game/services/share_screenshot_panel.h"

#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "engine/storage/files.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/camera_check.h"
#include "game/services/path_text.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/photo_gallery.h"
#include "platform/sharing.h"

namespace game {
BEHAVIOUR(ShareScreenshotPanel, ShareScreenShotButton, SaveScreenShotButton, Cancel)

void ShareScreenshotPanel::Enabled() { imageToShare->texture = SaveScreenshot::combined; }

// It makes way for messages.
void ShareScreenshotPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, !GMS::openInformation,
                      false, GMS::normalPanelSpeed);
}

void ShareScreenshotPanel::Ask(bool toShare) {
  if (inUse) return;
  GameSounds::AcceptSound();
  isSharing = toShare;
  if (GMS::permissionToWriteToStorageSetToDontAskAgain)
    InstantiatePanel::InstantiateInformationPanel(Tr("PermissionDenied"), 1);
  else
    GMS::CheckForPermission();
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
  auto picture = engine::Renderer::ReadBack(*SaveScreenshot::combined);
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

void MV2Sharing::ShareGame(const std::string& pictureFile) {
  platform::Sharing::Get().Share(Tr("ShareMainText") + (GMS::shareURL.empty() ? "" : " " + GMS::shareURL),
                                 pictureFile);
}

void ShareScreenshotPanel::Cancel() {
  GameSounds::CancelSound();
  InstantiatePanel::DisableShareScreenshotPanel();
  if (GMS::pause && InstantiatePanel::pausePanel) InstantiatePanel::pausePanel->SetActive(true);
  if (inUse) SaveImage();  // Hiding the panel has ended the sequence that would have saved it.
}
}  // namespace game
