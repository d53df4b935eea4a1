#include "game/services/user_reporting_script.h"

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/path_text.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/device.h"

namespace game {
using platform::ProblemReports;
using ReportState = UserReportingState;
BEHAVIOUR(UserReportingScript, SubmitUserReport, CancelUserReport)
BEHAVIOUR(UserReportButton)
BEHAVIOUR(UserReportingConfigureOnly)

void UserReportingScript::CreateUserReport() {
  if (State != ReportState::Idle) return;
  if (ProblemReports::Get().projectIdentifier.empty())
    engine::Log::Warning("The project identifier of user reports is not set.");
  State = ReportState::CreatingUserReport;
  screenshot = engine::Renderer::ReadBack();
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
  CategoryDropdown->SetQuietly(0);
  SummaryInput->Set("");
  DescriptionInput->Set("");
}

void UserReportingScript::SetThumbnail() {
  if (!screenshot.pixels.empty())
    ThumbnailViewer->texture =
        engine::Texture::FromPixels(screenshot.width, screenshot.height, screenshot.pixels.data());
}

void UserReportingScript::Enabled() {
  ProblemReports::Get().isSelfReporting = IsSelfReporting;
  ProblemReports::Get().sendEventsToAnalytics = SendEventsToAnalytics;
  ClearForm();
  SetThumbnail();
  SetState(ReportState::ShowingForm);
  if (IsInSilentMode) Run(Submit());
}

void UserReportingScript::SetState(ReportState state) {
  State = state;
  UserReportForm->SetActive(state == ReportState::ShowingForm && !IsInSilentMode);
  SubmittingPopup->SetActive(state == ReportState::SubmittingForm && !IsInSilentMode);
}

ProblemReports::Report UserReportingScript::FilledReport() const {
  auto& device = platform::Device::Get();
  auto& category = CategoryDropdown->options[size_t(CategoryDropdown->value)];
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
      .attachments = {
          {"Sample Attachment.txt", "SampleAttachment.txt", "text/plain", "This is a sample attachment."}}};
}

void UserReportingScript::SubmitUserReport() {
  if (State != ReportState::ShowingForm) return;
  GameSounds::AcceptSound();
  Run(Submit());
}

// The form keeps its text until the report has arrived.
engine::Sequence UserReportingScript::Submit() {
  SetState(ReportState::SubmittingForm);
  RaiseUserReportSubmitting();
  auto answer = ProblemReports::Get().Send(FilledReport());
  do {
    ProgressText->text = engine::Decimals(answer->progress * 100, 2) + " %";
    co_await engine::NextFrame();
  } while (!answer->isDone);

  SetState(ReportState::ShowingForm);
  std::string folder = ProblemReports::Folder();
  std::string message = !answer->Succeeded() ? Tr("ReportErrorText")
                        : folder.empty()     ? Tr("ReportSentText")
                                             : Tr("ReportWrittenText", {PathText(folder)});
  if (!IsInSilentMode) InstantiatePanel::InstantiateInformationPanel(message, 1);
  if (answer->Succeeded() || IsInSilentMode) InstantiatePanel::DisableUserReportPanel();
}

void UserReportingScript::CancelUserReport() { SettingsPanel::CloseUserReport(); }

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
