/*
 * Draws an offer on a card and runs its action when pressed. Show keeps the offer and writes its
 * fixed parts; Frame then rewrites the countdown from it, and Press calls its action. timeLeft is
 * a pointer that Frame reads again and again, so the number it points to must outlive the offer.
 */
#include "game/store/store_card.h"

#include <algorithm>
#include <utility>

#include "engine/ui/costs.h"
#include "game/career/rewards.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(StoreCard, Press)

void StoreCard::Show(Offer what) {
  offer = std::move(what);
  for (auto& [text, words] : {std::pair{&titleText, &offer.title},
                              {&contentsText, &offer.contents},
                              {&usuallyText, &offer.usually},
                              {&captionText, &offer.caption},
                              {&priceText, &offer.price},
                              {&headerText, &offer.header},
                              {&discountText, &offer.discount}})
    (*text)->text = *words;
  redLine->SetActive(offer.isReduced);
  headerImage->object().SetActive(!offer.header.empty() || offer.isCooldown);
  headerImage->color = offer.headerColor;
  object().Get<engine::Costs>()->SetEnabled(offer.costs);
  cover->SetActive(!offer.action && !offer.isTaken);
  // Frame writes this again if the offer has a running countdown; otherwise the text of a former
  // offer would stay.
  countDownText->text.clear();
  ShowPictures();
}

void StoreCard::ShowPictures() {
  constexpr float kWidth = 264;
  float size = pictures[0]->object().rectangle->Size().x;
  int count = int(std::min(offer.pictures.size(), pictures.size()));
  // Pictures stand side by side until they would exceed kWidth, then they overlap. At size 100,
  // two are 100 apart, at -50 and 50; three get (264 - 100) / 2 = 82 and stand at -82, 0 and 82.
  float step = count < 2 ? 0 : std::min(size, (kWidth - size) / float(count - 1));
  for (int i = 0; i < int(pictures.size()); ++i) {
    auto& picture = *pictures[size_t(i)];
    picture.object().SetActive(i < count);
    if (i >= count) continue;
    picture.sprite = offer.pictures[size_t(i)].icon;
    picture.color = offer.pictures[size_t(i)].color;
    picture.object().rectangle->anchoredPosition.x = (float(i) - float(count - 1) / 2) * step;
  }
}

void StoreCard::Frame() {
  if (!offer.timeLeft) return;
  float left = std::max(*offer.timeLeft, 0.f);
  (offer.isCooldown ? headerText : countDownText)->text =
      (offer.timeText.empty() ? "" : offer.timeText + " ") + "<sprite=timer> " +
      (offer.isCooldown ? GMS::FormatHours(left) : GMS::FormatDays(left));
  // Show leaves hasCalled alone, so a redrawn offer does not pulse again before RearmAlarm.
  if (*offer.timeLeft < offer.hurry && !std::exchange(hasCalled, true)) alarm->Play(0);
}

void StoreCard::Press() {
  auto act = offer.action;  // It is copied because it may replace this card's offer.
  act ? act() : GameSounds::CancelSound();
}

std::string StoreCard::Sign(int reward) {
  return GMS::ColorToHexForRichText(ColorsAndSprites::rewardFontColor[reward]) +
         "<sprite=" + Reward{reward}.Icon() + ">";
}
}  // namespace game
