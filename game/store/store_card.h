#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/style.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/effect_manager.h"
#include "game/wired.h"

namespace game {
// A card that shows an offer and is its button; see UI/Store/Card. Empty fields of the offer are hidden.
class StoreCard : public engine::Behaviour {
 public:
  struct Picture {
    std::string icon;
    engine::StyleColor color;
  };
  struct Offer {
    std::string title, contents;
    std::string usually;         // The comparison amount, shown struck through.
    std::string price, caption;  // The caption stands above the price button.
    bool isReduced = false;      // The caption is a price and is struck through.
    std::string header, discount;
    engine::Color headerColor;
    std::vector<Picture> pictures;      // side by side
    std::string timeText;               // Stands before the countdown.
    const float* timeLeft = nullptr;    // In seconds.
    bool isCooldown = false;            // The countdown stands in the header.
    float hurry = 0;                    // The countdown pulses when fewer seconds are left.
    std::function<void()> action = {};  // Without one the card is covered and only answers with a sound.
    bool isTaken = false;               // The player has it already, so the card is not covered.
    bool costs = false;                 // A press pays at once.
  };

  void Show(Offer what);
  const Offer& Shown() const { return offer; }
  void Press();
  void RearmAlarm() { hasCalled = false; }  // Lets the countdown pulse once more.
  static std::string Sign(int reward);      // Returns the reward's icon after an unclosed colour tag.

  void Frame() override;

 private:
  Wired<engine::Image> headerImage{this, "headerImage"};
  Wired<engine::Text> headerText{this, "headerText"}, discountText{this, "discountText"},
      titleText{this, "titleText"}, contentsText{this, "contentsText"}, usuallyText{this, "usuallyText"},
      captionText{this, "captionText"}, priceText{this, "priceText"}, countDownText{this, "countDownText"};
  Wired<engine::Object> redLine{this, "redLine"}, cover{this, "cardCover"};
  engine::WiredList<engine::Image> pictures{this, "cardPictures"};
  Wired<SimpleEffectManager> alarm{this, "countDownText"};
  Offer offer;
  bool hasCalled = false;

  void ShowPictures();
};
}  // namespace game
