#pragma once
#include "engine/core/behaviour.h"
#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"
#include "platform/problem_reports.h"

namespace game {
enum class UserReportingState { Idle, CreatingUserReport, ShowingForm, SubmittingForm };

// The form that tells the makers of the game about a problem, with a screenshot of where it was opened.
class UserReportingScript : public engine::Behaviour {
 public:
  inline static UserReportingState State = UserReportingState::Idle;
  engine::Setting<bool> IsInSilentMode{this, "IsInSilentMode"};  // The report is sent without the form.

  static void CreateUserReport();  // opens the form
  void SubmitUserReport();
  void CancelUserReport();

  void Started() override { platform::ProblemReports::Get().Ping(); }
  void Enabled() override;
  void Disabled() override { State = UserReportingState::Idle; }

 private:
  inline static engine::Picture screenshot;
  engine::Wired<engine::Object> UserReportForm{this, "UserReportForm"},
      SubmittingPopup{this, "SubmittingPopup"};
  engine::Wired<engine::Dropdown> CategoryDropdown{this, "categoryDropdown"};
  engine::Wired<engine::InputField> SummaryInput{this, "summaryInput"},
      DescriptionInput{this, "descriptionInput"};
  engine::Wired<engine::Image> ThumbnailViewer{this, "thumbnailViewer"};
  engine::Wired<engine::Text> ProgressText{this, "ProgressText"};

  void SetState(UserReportingState state);
  platform::ProblemReports::Report FilledReport() const;
  engine::Sequence Submit();
};

// Configures the report service for the whole run. In the menus, Shift+Alt+B opens the form.
class UserReportingConfigureOnly : public engine::Behaviour {
 public:
  void Started() override;
  void Frame() override;

 private:
  engine::Setting<std::string> projectIdentifier{this, "projectIdentifier"};
  engine::Setting<bool> IsHotkeyEnabled{this, "IsHotkeyEnabled"};
};
}  // namespace game
