#pragma once
#include <vector>

namespace game {

// Popups that others have asked for by their flags while the player was elsewhere. A screen of the menus has
// one of these: it shows them one at a time, and one offer a visit, once the player has had a moment to
// arrive.
class RequestedPopups {
 public:
  // Every frame; busy: the screen has other things to show. True when nothing is left to wait for.
  bool ShowNext(bool isBusy);
  bool Once(const bool& flag);  // it is up, for the first time in this visit

 private:
  bool Show();
  std::vector<const bool*> shown;
  bool hasShownOffer = false;
  float waitTime = 0;  // s without anything else to see
};

}  // namespace game
