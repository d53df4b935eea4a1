#include <cstdlib>

#include "engine/core/behaviour.h"
#include "engine/storage/files.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"
#include "platform/game_services.h"
#include "platform/web.h"

namespace game {
namespace {
// A network that has nothing to say and takes everything.
class Reachable : public platform::Web {
 public:
  std::shared_ptr<Answer> Request(const std::string& address) override {
    auto answer = std::make_shared<Answer>();
    answer->status = address == GMS::checkForInternet ? 200 : 404;
    answer->isDone = true;
    return answer;
  }
  std::shared_ptr<Answer> Post(const std::string&, const std::string&) override {
    auto answer = std::make_shared<Answer>();
    answer->status = 200;
    answer->isDone = true;
    return answer;
  }
};

// Others whose scores lie in the folder of the account.
void InviteRivals() {
  constexpr double kDate = 1750000000, kWeek = 7 * 86400;
  int place = 0;
  for (auto* rival : {"NightJar", "Élodie", "mr_torque", "Lady Nitro", "Paco <b>", "Quarter Queen", "Hank",
                      "Zoé", "Ibis 7"}) {
    int points = 21480 - 2290 * place;
    engine::Files::Write(engine::Files::Data("cloud/") + rival + ".scores",
                         "{\"World ranking\": [" + std::to_string(points) + ", " +
                             std::to_string(kDate + kWeek * place++) + "]}");
  }
}
}  // namespace

// The game of someone who is online and signed in; a folder of his data is his account.
class OnlineGallery : public engine::Behaviour {
 public:
  void EnterHub() {
    static Reachable network;
    platform::Web::Use(&network);
    setenv("MV2_CLOUD", engine::Files::Data("cloud").c_str(), 1);
    setenv("HOME", engine::Files::Data().c_str(), 1);  // for his pictures
    InviteRivals();
    platform::GameServices::Get().Start();
    LoadingPanel::inst->StartLoadingPlayerHome();
  }
};
BEHAVIOUR(OnlineGallery, EnterHub)
}  // namespace game
