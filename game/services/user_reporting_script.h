#pragma once
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"
#include "platform/web.h"

namespace game {
// The form that tells the makers of the game about a problem, with a picture of the screen that it began on.
class UserReportingScript : public engine::Behaviour {
 public:
  static void CreateUserReport();  // opens the form
  void SubmitUserReport();
  void CancelUserReport();

  void Enabled() override;

 private:
  inline static engine::Picture picture;
  engine::Wired<engine::Dropdown> categoryDropdown{this, "categoryDropdown"};
  engine::Wired<engine::InputField> summaryInput{this, "summaryInput"},
      descriptionInput{this, "descriptionInput"};
  engine::Wired<engine::Image> thumbnailViewer{this, "thumbnailViewer"};
  engine::Wired<engine::Button> submitButton{this, "SubmitUserReport"};

  engine::Sequence Submit();
  void Close();
};
}  // namespace game
