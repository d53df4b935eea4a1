#pragma once
#include <vector>

namespace game {

// The queue of popups that were requested through their flags. After a short wait it shows them one at a
// time, with at most one offer per visit of the screen.
class RequestedPopups {
 public:
  // Before everything else the player chooses between two saved games. He first reads any message that is
  // open.
  bool AsksForGame();
  // Call every frame; `isBusy` holds the popups back. Returns true when the screen may show one of its own.
  bool ShowNext(bool isBusy);
  bool Once(const bool& flag);  // Returns true the first time in a visit that the flag is found set.

 private:
  bool Show();
  std::vector<const bool*> shown;
  bool hasShownOffer = false;
  float waitTime = 0;  // Seconds that nothing else has been shown.
};

}  // namespace game
