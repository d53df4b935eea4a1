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
// Something to get, on a card that is its button; see UI/Store/Card. What a card doesn't mention isn't there.
class StoreCard : public engine::Behaviour {
 public:
  struct Picture {
    std::string icon;
    engine::StyleColor color;
  };
  struct Offer {
    std::string title, contents;
    std::string usually;         // struck through below them: what else the price would buy
    std::string price, caption;  // on its button and above it
    bool isReduced = false;      // the caption is a price, struck through
    std::string header, discount;
    engine::Color headerColor;
    std::vector<Picture> pictures;      // side by side
    std::string timeText;               // before the time
    const float* timeLeft = nullptr;    // s
    float hurry = 0;                    // with less than that it calls for attention
    std::function<void()> action = {};  // Without one the card is covered and only answers with a sound.
    bool isTaken = false;               // and the player has it
  };

  void Show(Offer what);
  const Offer& Shown() const { return offer; }
  void Press();
  void RearmAlarm() { hasCalled = false; }  // It calls for attention once, unless this is called.
  static std::string Sign(int reward);      // coloured; the colour stays open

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
