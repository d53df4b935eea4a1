#include "engine/core/behaviour.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "platform/browser.h"

namespace game {
// What a page on a social network would say about the game. It removes itself from a build that has none.
class SocialSharePanel : public engine::Behaviour {
 public:
  std::string Name, Caption, Description, Link, IconLink;

  void Started() override {
    if (!Splash::IsSocialShareAvailable) return object().Destroy();
    Name = "Mirovane 2";
    Caption = "Come play this great game!";
    Description = "Race like hell";
    Link = GMS::shareURL;
    IconLink = platform::Browser::Get().AddressOf("icon");
  }
  void Buy15000() {}  // The page's reward button. Sharing pays nothing.
};
BEHAVIOUR(SocialSharePanel, Buy15000)

// Marks the object that would start a social network's service. No such service needs starting.
class SocialInit : public engine::Behaviour {};
BEHAVIOUR(SocialInit)
}  // namespace game
