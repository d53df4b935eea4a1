/*
 * Turns pictures into files in the data folder and hands their paths, with a translated message,
 * to the platform's sharing service. Captures and shared pictures use separate fixed names, so
 * neither replaces the other. The panel at the end only slides its buttons in and out.
 */
#include "game/services/mv2_sharing.h"

#include "engine/graphics/renderer.h"
#include "engine/storage/files.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/sharing.h"

namespace game {
BEHAVIOUR(SharePanel)

namespace {
std::string CapturedFile() { return engine::Files::Data("MyScreenShotCaptured.png"); }
}  // namespace

bool MV2Sharing::ShareGame(const std::string& png) {
  std::string file = engine::Files::Data("MyImageToShare.png");
  // Stops before sharing when there is no picture or the write fails, so the platform never gets a
  // path without a fresh file.
  if (png.empty() || !engine::Files::Write(file, png)) return false;
  platform::Sharing::Get().Share(Tr("ShareMainText") + (GMS::shareURL.empty() ? "" : " " + GMS::shareURL),
                                 file);
  return true;
}

void MV2Sharing::ShareASavedImage() { platform::Sharing::Get().Share(Tr("ShareMainText"), CapturedFile()); }

void MV2Sharing::ShareURL() {
  if (!GMS::websiteURL.empty()) platform::Sharing::Get().Share(GMS::websiteURL, "");
}

engine::Sequence MV2Sharing::CaptureScreenshot() {
  co_await GMS::frameDelay;
  engine::Renderer::ReadBack();
}

engine::Sequence MV2Sharing::SaveScreenshot() {
  co_await GMS::frameDelay;
  auto screenshot = engine::Renderer::ReadBack();
  // An empty read-back writes nothing, and the web address is still shared below.
  if (!screenshot.pixels.empty()) engine::Files::Write(CapturedFile(), screenshot.EncodePng());
  co_await engine::Seconds(0.5f);
  ShareURL();
}

void SharePanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition,
                      !GMS::cameraCheck && !GMS::openRefill && !GMS::openDontHaveEnough, false,
                      GMS::normalPanelSpeed);
}
}  // namespace game
