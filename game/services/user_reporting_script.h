#pragma once
#include "engine/core/behaviour.h"
#include "engine/core/event.h"
#include "engine/storage/picture.h"
#include "engine/ui/costs.h"
#include "engine/ui/widgets.h"
#include "platform/problem_reports.h"

namespace game {
enum class UserReportingState { Idle, CreatingUserReport, ShowingForm, SubmittingForm };
enum class UserReportingPlatformType { Default, Async };

// The form that tells the makers of the game about a problem, with a screenshot of where it was opened.
class UserReportingScript : public engine::Behaviour {
 public:
  inline static UserReportingState State = UserReportingState::Idle;
  engine::Setting<bool> IsInSilentMode{this, "IsInSilentMode"};  // The report is sent without the form.
  engine::Setting<bool> IsSelfReporting{this, "IsSelfReporting"},
      SendEventsToAnalytics{this, "SendEventsToAnalytics"};
  engine::Setting<int> UserReportingPlatform{this, "UserReportingPlatform"};  // A UserReportingPlatformType.
  engine::Event<> UserReportSubmitting;

  static void CreateUserReport();  // Opens the form.
  void SubmitUserReport();
  void CancelUserReport();

  void Started() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override { State = UserReportingState::Idle; }

 protected:
  virtual void RaiseUserReportSubmitting() { UserReportSubmitting.Raise(); }

 private:
  inline static engine::Picture screenshot, thumbnail;
  engine::Wired<engine::Object> UserReportForm{this, "UserReportForm"},
      SubmittingPopup{this, "SubmittingPopup"}, ErrorPopup{this, "ErrorPopup"};
  engine::Wired<engine::Dropdown> CategoryDropdown{this, "categoryDropdown"};
  engine::Wired<engine::InputField> SummaryInput{this, "summaryInput"},
      DescriptionInput{this, "descriptionInput"};
  engine::Wired<engine::Button> submitButton{this, "SubmitUserReport"};
  engine::Wired<engine::Costs> cancelButton{this, "CancelUserReport"};
  engine::Wired<engine::Image> ThumbnailViewer{this, "thumbnailViewer"};
  engine::Wired<engine::Text> ProgressText{this, "ProgressText"};

  static platform::ProblemReports::Configuration GetConfiguration();
  void ClearForm();
  void SetThumbnail();
  void SetState(UserReportingState state);
  platform::ProblemReports::Report FilledReport() const;
  engine::Sequence Submit();
};

// A button that opens the form. It can be pressed only while no report is under way.
class UserReportButton : public engine::Behaviour {
 public:
  void Frame() override;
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
