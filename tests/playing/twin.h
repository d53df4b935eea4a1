#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "game/online/schema/net_message.h"
#include "platform/relay.h"

namespace playing {
// A relay with another player, who visits every room for a while and does there what the player does.
class Twin : public platform::Relay {
 public:
  bool IsAvailable() override { return true; }
  void Connect() override { state = kOpen; }
  void CreateRoom(const std::string&, const std::string&) override { state = kInRoom, peer = 0; }
  void Disconnect() override { state = kOff, peer = 0; }
  void Send(const std::string& message, bool) override {
    said.push_back(message);
    if (game::NetMessage update(message); update.entity == kPlayersCard) {
      auto before = card.Input;
      update.Update<game::LobbyPlayerInfoState>(card.Input);
      if (card.Input != before) said.push_back(game::NetMessage::Of(card, kOwnCard));
    }
  }
  std::vector<std::string> Update() override {
    stay -= engine::Clock::unscaledDeltaTime;
    if (state == kInRoom && (!peer || stay < 0)) {
      peer = peer ? 0 : ++visits;
      stay = engine::Random::Range(10.f, 150.f);
      said.clear(), card = {};
    }
    return std::exchange(said, {});
  }

 private:
  static constexpr int kPlayersCard = 0, kOwnCard = 1;
  std::vector<std::string> said;
  game::LobbyCommand card;
  int visits = 0;
  float stay = 0;  // seconds
};
}  // namespace playing
