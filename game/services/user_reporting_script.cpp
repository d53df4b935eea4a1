#include "game/services/user_reporting_script.h"

#include "engine/graphics/renderer.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/device.h"
#include "platform/problem_reports.h"

namespace game {
BEHAVIOUR(UserReportingScript, SubmitUserReport, CancelUserReport)

namespace {
// A function of its own: g++ 12 destroys a lambda's captures twice when it stands behind co_await.
engine::Wait ReportAnswered(std::shared_ptr<platform::Web::Answer> answer) {
  return engine::Until([answer] { return answer->isDone.load(); });
}
void Tell(const char* text, int buttons) { InstantiatePanel::InstantiateInformationPanel(Tr(text), buttons); }
}  // namespace

void UserReportingScript::CreateUserReport() {
  picture = engine::Renderer::ReadBack();
  InstantiatePanel::userReportPanel.Show();
}

void UserReportingScript::Enabled() {
  categoryDropdown->SetQuietly(0);
  summaryInput->Set("");
  descriptionInput->Set("");
  if (!picture.pixels.empty())
    thumbnailViewer->texture =
        engine::Texture::FromPixels(picture.width, picture.height, picture.pixels.data());
}

void UserReportingScript::SubmitUserReport() {
  if (!submitButton->interactable) return;
  GameSounds::AcceptSound();
  Run(Submit());
}

// What was written stays until it has arrived.
engine::Sequence UserReportingScript::Submit() {
  submitButton->interactable = false;
  Tell("SubmittingReportText", 0);
  auto answer =
      platform::ProblemReports::Get().Send({categoryDropdown->options[size_t(categoryDropdown->value)],
                                            summaryInput->text,
                                            descriptionInput->text,
                                            picture.pixels.empty() ? "" : picture.EncodeJpeg(),
                                            {{"Model", platform::Device::Get().Model()},
                                             {"Graphics", engine::Renderer::Card()},
                                             {"Version", GMS::version},
                                             {"Scene", GMS::sceneName}}});
  co_await ReportAnswered(answer);
  submitButton->interactable = true;
  Tell(answer->Succeeded() ? "ReportSentText" : "ReportErrorText", 1);
  if (answer->Succeeded()) Close();
}

void UserReportingScript::CancelUserReport() {
  GameSounds::CancelSound();
  Close();
}

void UserReportingScript::Close() { InstantiatePanel::DisableUserReportPanel(); }
}  // namespace game
