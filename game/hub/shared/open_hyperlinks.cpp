#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "platform/browser.h"

namespace game {

// Opens the address of a tapped link in the browser: <text behaviour="OpenHyperlinks"/>
class OpenHyperlinks : public engine::Behaviour {
 public:
  void Created() override {
    auto text = object().Get<engine::Text>();
    text->raycastTarget = true;
    text->linkTapped.Add([](const std::string& address) { platform::Browser::Get().Open(address); });
  }
};
BEHAVIOUR(OpenHyperlinks)

}  // namespace game
