#pragma once
#include <functional>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/career/rewards.h"
#include "game/wired.h"

namespace game {
// What the player has won comes out of its case, one piece after the other; then COLLECT takes it all.
//   RewardPanel::Owe({Reward::Of(Reward::kTokens, 3)});
//   RewardPanel::Show([] { what follows });
class RewardPanel : public engine::Behaviour {
 public:
  static void Owe(std::vector<Reward> won);
  static void Show(std::function<void()> collected = {});
  static void Pay();  // whoever leaves before he has seen it gets it, too

  void Hurry();  // a touch: on to the next piece
  void CollectButton();

  void Enabled() override;
  void Frame() override;
  void Paused(bool paused) override;
  void Quitting() override { Pay(); }
  void Destroyed() override { Pay(); }

 private:
  engine::Setting<float> seconds{this, "seconds", 1.6f};  // for each piece
  Wired<engine::Object> stage{this, "Stage"}, crate{this, "Crate"}, safe{this, "Safe"},
      rays{this, "RewardRays"}, collectButton{this, "CollectButton"};
  Wired<engine::Text> amountText{this, "RewardAmount"}, listText{this, "RewardList"};
  Wired<engine::Image> glow{this, "RewardGlow"};
  engine::WiredList<engine::Image> pile{this, "RewardPile"};

  inline static std::vector<Reward> rewards;
  inline static bool isPaid = true;
  inline static std::function<void()> collected;
  size_t next = 0;
  float time = 0;

  void Reveal();
};
}  // namespace game
