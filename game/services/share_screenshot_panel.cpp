#include "game/services/share_screenshot_panel.h"

#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "engine/storage/files.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/camera_check.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/photo_gallery.h"
#include "platform/sharing.h"

namespace game {
BEHAVIOUR(ShareScreenshotPanel, ShareScreenShotButton, SaveScreenShotButton, Cancel)

namespace {
void Say(const char* text, int buttons) { InstantiatePanel::InstantiateInformationPanel(Tr(text), buttons); }
}  // namespace

void ShareScreenshotPanel::Enabled() { imageToShare->texture = SaveScreenshot::combined; }

// It makes way for messages.
void ShareScreenshotPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, !GMS::openInformation,
                      false, GMS::normalPanelSpeed);
}

void ShareScreenshotPanel::Ask(bool toShare) {
  GameSounds::AcceptSound();
  isSharing = toShare;
  if (GMS::permissionToWriteToStorageSetToDontAskAgain)
    Say("PermissionDenied", 1);
  else
    GMS::CheckForPermission();
}

void ShareScreenshotPanel::SaveOrShareImage() { Run(Save()); }

// A shared picture is also kept. Where it can't be shared, that is what the player is told.
engine::Sequence ShareScreenshotPanel::Save() {
  Say("SavingImageToDeviceText", 0);
  co_await engine::NextFrame();
  co_await engine::NextFrame();  // the message is seen: making the file takes a moment
  auto picture = engine::Renderer::ReadBack(*SaveScreenshot::combined);
  std::string png = picture.pixels.empty() ? "" : picture.EncodePng();
  std::string text = Tr("ShareMainText") + " " + GMS::shareURL;
  bool isShared = isSharing && platform::Sharing::Get().Share(text, png);
  if (isShared) InstantiatePanel::informationPanel.Hide();
  platform::PhotoGallery::Get().Save(SaveScreenshot::myImageName, png, [isShared](const std::string& error) {
    engine::Log::Info(error.empty() ? "Saved Image successful" : "Saved Image error " + error);
    if (!isShared) Say(error.empty() ? "ImageSavedSuccessfully" : "ImageSavedError", 1);
  });
}

void ShareScreenshotPanel::Cancel() {
  GameSounds::CancelSound();
  InstantiatePanel::DisableShareScreenshotPanel();
  if (GMS::pause && InstantiatePanel::pausePanel) InstantiatePanel::pausePanel->SetActive(true);
}
}  // namespace game
