#pragma once
#include <functional>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/career/rewards.h"
#include "game/state/owed.h"
#include "game/wired.h"

namespace game {
// Reveals prizes from a crate or a safe, one after the other. The Collect button then pays them all.
//   RewardPanel::Owe({Reward::Of(Reward::kTokens, 3)});
//   RewardPanel::ShowReward([] { /* runs after Collect */ });
class RewardPanel : public engine::Behaviour {
 public:
  // A race can bring a level and an event's prize at once, so each has a slot of its own.
  enum Source { kClaim, kLevel, kEvent, kSources };
  // Call it where the prize is earned: it is stored at once, together with the progress that earned it.
  static void Owe(std::vector<Reward> won, Source source = kClaim);
  static void ShowReward(std::function<void()> collected = {}, Source source = kClaim);
  static void Pay(Source source = kClaim);  // Does nothing if it is paid already.

  void Hurry();  // A touch skips to the next prize.
  void CollectButton();

  void Enabled() override;
  void Frame() override;

 private:
  engine::Setting<float> seconds{this, "seconds", 1.6f};  // The length of each reveal.
  Wired<engine::Object> stage{this, "Stage"}, crate{this, "Crate"}, safe{this, "Safe"},
      rays{this, "RewardRays"}, collectButton{this, "CollectButton"};
  Wired<engine::Text> amountText{this, "RewardAmount"}, nameText{this, "RewardName"},
      listText{this, "RewardList"};
  Wired<engine::Image> glow{this, "RewardGlow"};
  engine::WiredList<engine::Image> pile{this, "RewardPile"};

  inline static std::vector<Reward> prizes[kSources];
  inline static Owed owed[kSources];
  inline static Source shown = kClaim;
  inline static std::vector<Reward> rewards;  // The ones being shown.
  inline static std::function<void()> collected;
  static constexpr float kOpened = 0.7f;  // These seconds are enough to see what it is.
  size_t next = 0;
  float time = 0;

  void Reveal();
  std::string List() const;
};
}  // namespace game
