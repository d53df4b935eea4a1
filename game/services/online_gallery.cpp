#include <cstdlib>

#include "engine/core/behaviour.h"
#include "engine/storage/files.h"
#include "game/state/gms.h"
#include "game/state/loading_panel.h"
#include "platform/game_services.h"
#include "platform/web.h"

namespace game {
namespace {
// A network without anything in it.
class Reachable : public platform::Web {
 public:
  std::shared_ptr<Answer> Request(const std::string& address) override {
    auto answer = std::make_shared<Answer>();
    answer->status = address == GMS::checkForInternet ? 200 : 404;
    answer->isDone = true;
    return answer;
  }
};
}  // namespace

// The game of someone who is online and signed in; a folder of his data is his account.
class OnlineGallery : public engine::Behaviour {
 public:
  void EnterHub() {
    static Reachable network;
    platform::Web::Use(&network);
    setenv("MV2_CLOUD", engine::Files::Data("cloud").c_str(), 1);
    platform::GameServices::Get().Start();
    LoadingPanel::inst->StartLoadingPlayerHome();
  }
};
BEHAVIOUR(OnlineGallery, EnterHub)
}  // namespace game
