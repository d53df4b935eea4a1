#pragma once
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "platform/consent.h"

namespace game {
// Draws a consent dialog where the system has none of its own.
class ConsentDialogPanel : public engine::Behaviour {
 public:
  engine::Wired<engine::Text> title{this, "ConsentTitle"};
  engine::Wired<engine::Object> rows{this, "ConsentRows"}, close{this, "ConsentClose"};
  engine::Wired<engine::Text> acceptText{this, "ConsentAccept"};

  static void Draw(std::shared_ptr<platform::ConsentDialog> dialog);
  void Accept();
  void Close();

 private:
  void Fill();
  std::shared_ptr<platform::ConsentDialog> dialog;
};
}  // namespace game
