/*
 * Keeps the prizes a player has won until they are paid, and plays their reveal. Owe records them
 * in their source's slot and saves, ShowReward opens the popup on a copy of that slot, and Frame
 * steps through the copy until the Collect button appears. Payment goes through Pay, which acts
 * only while the debt stands, so the button, a popup that can't open and the next Owe can all call
 * it.
 */
#include "game/career/reward_panel.h"

#include <utility>

#include "engine/core/clock.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(RewardPanel, Hurry, CollectButton)

// ---------------------------------------------------------------- owing and paying

void RewardPanel::Owe(std::vector<Reward> won, Source source) {
  // An older debt in this slot is paid first, because its prizes are replaced below.
  Pay(source);
  for (auto& reward : won) owed[source].Add(reward.Wallet(), reward.amount);
  prizes[source] = std::move(won);
  GMS::SaveProgress();
}

void RewardPanel::Pay(Source source) {
  if (!owed[source].Cancel()) return;
  for (auto& reward : prizes[source]) reward.Collect("Prize");
}

void RewardPanel::ShowReward(std::function<void()> then, Source source) {
  collected = std::move(then);
  shown = source;
  rewards = prizes[source];
  if (InstantiatePanel::rewardPanel.Show()) return;
  Pay(source);  // There is no place for the popup.
  // The callback is taken out before it runs, so it can call ShowReward and store a new one.
  if (auto go = std::exchange(collected, nullptr)) go();
}

// ---------------------------------------------------------------- the reveal

void RewardPanel::Enabled() {
  next = 0;
  collectButton->SetActive(false);
  Reveal();
}

void RewardPanel::Reveal() {
  if (next >= rewards.size()) return;
  stage->SetActive(false);  // This restarts its effects.
  auto& reward = rewards[next++];
  auto color = Rewards::RewardFontColor(reward.category);
  auto& picture = Rewards::bronzeImageList[size_t(Rewards::RewardSprite(reward.category, reward.size))];
  constexpr float kIcon = 136, kWidestStep = 152, kPileWidth = 744;
  // The pieces stand 152 apart while they fit: 5 get (744 - 136) / 4 = 152, but 9 get 608 / 8 = 76
  // and overlap, with a spacing of 76 - 136 = -60.
  float step = std::min(kWidestStep, (kPileWidth - kIcon) / float(std::max(picture.count - 1, 1)));
  pile[0]->object().Parent()->Get<engine::LayoutGroup>()->spacing = step - kIcon;
  for (int i = 0; i < int(pile.size()); ++i) {
    auto& piece = *pile[size_t(i)];
    piece.object().SetActive(i < picture.count);
    piece.sprite = picture.icon;
    piece.color = color;
  }
  glow->color = amountText->color = color;
  for (auto& ray : rays->GetAllInChildren<engine::Image>()) ray->color = color;
  amountText->text = GMS::CurrencyFormat(reward.amount);
  crate->SetActive(!reward.IsMedal());
  safe->SetActive(reward.IsMedal());
  stage->SetActive(true);
  time = 0;
}

// Several prizes are listed below the case, each once it is out.
std::string RewardPanel::List() const {
  // The newest prize is held back for its first 0.7 seconds: with next at 2 and time at 0.3, only
  // the first is listed.
  std::string list;
  if (rewards.size() > 1)
    for (size_t i = 0; i + (time < kOpened) < next; ++i)
      list += (i > 0 ? "</color>    " : "") + rewards[i].Text();
  return list;
}

void RewardPanel::Frame() {
  if (next > 0) nameText->text = rewards[next - 1].Name();
  rays->SetLocalEuler({0, 0, 20 * engine::Clock::unscaledTime});
  time += engine::Clock::deltaTime;
  listText->text = List();
  if (time < seconds) return;
  if (next < rewards.size())
    Reveal();
  else
    GMS::SetActiveSafe(collectButton, true);
}

void RewardPanel::Hurry() {
  // The full length makes the next Frame move on. A touch in the first 0.7 seconds does nothing.
  if (time > kOpened) time = seconds;
}

void RewardPanel::CollectButton() {
  GameSounds::EntrySound();
  // The payment comes before the callback, which therefore finds the prizes already collected.
  Pay(shown);
  InstantiateParticles::inst->InstantiateCurrencyParticles(amountText->object());
  InstantiatePanel::rewardPanel.Hide();
  if (auto go = std::exchange(collected, nullptr)) go();
}
}  // namespace game
