#include "game/services/user_reporting_script.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/path_text.h"
#include "game/state/custom_images.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/device.h"

namespace game {
using platform::ProblemReports;
using ReportState = UserReportingState;
BEHAVIOUR(UserReportingScript, SubmitUserReport, CancelUserReport)
BEHAVIOUR(UserReportButton)
BEHAVIOUR(UserReportingConfigureOnly)

namespace {
engine::Picture ShrunkToFit(engine::Picture picture, int side) {
  int longest = std::max(picture.width, picture.height);
  if (longest <= side) return picture;
  return CustomImages::ScaleTexture(picture, picture.width * side / longest, picture.height * side / longest,
                                    false);
}
}  // namespace

void UserReportingScript::CreateUserReport() {
  if (State != ReportState::Idle) return;
  if (ProblemReports::Get().projectIdentifier.empty())
    engine::Log::Warning("The project identifier of user reports is not set.");
  State = ReportState::CreatingUserReport;
  screenshot = ShrunkToFit(engine::Renderer::ReadBack(), 2048);
  thumbnail = ShrunkToFit(screenshot, 512);
  if (!InstantiatePanel::userReportPanel.Show()) State = ReportState::Idle;
}

ProblemReports::Configuration UserReportingScript::GetConfiguration() {
  return {.framesPerMeasure = 60,
          .maximumEventCount = 100,
          .maximumMeasureCount = 300,
          .maximumScreenshotCount = 10};
}

void UserReportingScript::Started() {
  auto& service = ProblemReports::Get();
  service.configuration = GetConfiguration();
  service.isAsynchronous = UserReportingPlatform == int(UserReportingPlatformType::Async);
  service.Ping();
}

void UserReportingScript::ClearForm() {
  SummaryInput->Set("");
  DescriptionInput->Set("");
}

void UserReportingScript::SetThumbnail() {
  if (!thumbnail.pixels.empty())
    ThumbnailViewer->texture =
        engine::Texture::FromPixels(thumbnail.width, thumbnail.height, thumbnail.pixels.data());
}

void UserReportingScript::Enabled() {
  ProblemReports::Get().isSelfReporting = IsSelfReporting;
  ProblemReports::Get().sendEventsToAnalytics = SendEventsToAnalytics;
  SetThumbnail();
  SetState(ReportState::ShowingForm);
  if (IsInSilentMode) Run(Submit());
}

void UserReportingScript::Frame() {
  bool isWritten = !SummaryInput->text.empty() || !DescriptionInput->text.empty();
  submitButton->interactable = isWritten;
  cancelButton->SetEnabled(isWritten);
}

void UserReportingScript::SetState(ReportState state) {
  State = state;
  UserReportForm->SetActive(state == ReportState::ShowingForm && !IsInSilentMode);
  SubmittingPopup->SetActive(state == ReportState::SubmittingForm && !IsInSilentMode);
  ErrorPopup->SetActive(false);
}

ProblemReports::Report UserReportingScript::FilledReport() const {
  auto& device = platform::Device::Get();
  auto category = engine::Text::Words(CategoryDropdown->options[size_t(CategoryDropdown->value)]);
  return {
      .summary = SummaryInput->text,
      .deviceMetadata = {{"Platform", device.Platform()},
                         {"Version", GMS::version},
                         {"Model", device.Model()},
                         {"Graphics", engine::Renderer::Card()},
                         {"Scene", GMS::sceneName}},
      .dimensions = {{"Platform.Version", device.Platform() + "." + GMS::version}, {"Category", category}},
      .fields = {{"Category", category}, {"Description", DescriptionInput->text}},
      .screenshot = screenshot.pixels.empty() ? "" : screenshot.EncodeJpeg(),
      .thumbnail = thumbnail.pixels.empty() ? "" : thumbnail.EncodePng(),
      .attachments = {
          {"Sample Attachment.txt", "SampleAttachment.txt", "text/plain", "This is a sample attachment."}}};
}

void UserReportingScript::SubmitUserReport() {
  if (State != ReportState::ShowingForm) return;
  GameSounds::AcceptSound();
  Run(Submit());
}

// After a failure the form keeps its text, so that the player can open it and try again.
engine::Sequence UserReportingScript::Submit() {
  SetState(ReportState::SubmittingForm);
  RaiseUserReportSubmitting();
  auto answer = ProblemReports::Get().Send(FilledReport());
  while (!answer->isDone) {
    ProgressText->text = engine::Decimals(answer->progress * 100, 2) + " %";
    co_await engine::NextFrame();
  }

  if (!answer->Succeeded()) {
    SubmittingPopup->SetActive(false);
    ErrorPopup->SetActive(true);
    co_await engine::Seconds(3);
    co_return SettingsPanel::CloseUserReport();
  }
  ClearForm();
  std::string folder = ProblemReports::Folder();
  std::string thanks = folder.empty() ? Tr("ReportSentText") : Tr("ReportWrittenText", {PathText(folder)});
  if (!IsInSilentMode) InstantiatePanel::InstantiateInformationPanel(thanks, 1);
  InstantiatePanel::userReportPanel.Hide();
}

void UserReportingScript::CancelUserReport() {
  ClearForm();
  SettingsPanel::CloseUserReport();
}

void UserReportButton::Frame() {
  object().Get<engine::Button>()->interactable = UserReportingScript::State == ReportState::Idle;
}

void UserReportingConfigureOnly::Started() { ProblemReports::Get().projectIdentifier = projectIdentifier; }

void UserReportingConfigureOnly::Frame() {
  using engine::Input;
  if (!IsHotkeyEnabled || !Input::KeyDown("B") || !Input::Key("Left Shift") || !Input::Key("Left Alt"))
    return;
  bool isInAMenu = GMS::playerHome || GMS::mainMenu || GMS::garage || GMS::bodyShop || GMS::createCar;
  if (isInAMenu && !GMS::loading && GMS::internetConnection) UserReportingScript::CreateUserReport();
}
}  // namespace game
