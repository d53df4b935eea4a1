#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/costs.h"
#include "engine/ui/widgets.h"

namespace game {

// The bar below all results screens, with Next, Retry and the offer of race perks.
class ResultsTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<ResultsTabMenu> inst;

  void Skip();
  void ResultsNext();
  void RetryButton();
  void WatchAd();
  void RefreshRetryTab();
  void RefreshWatchAdTab();

  void Created() override;
  void Frame() override;

 private:
  engine::Wired<engine::Rectangle> bar{this, "ResultsBar"};
  engine::Wired<engine::Object> retryButton{this, "RetryButton"}, watchAdButton{this, "WatchAdButton"},
      skipButton{this, "SkipResults"}, nextHintRoom{this, "NextHintRoom"};
  engine::Wired<engine::Costs> retryCosts{this, "RetryButton"};  // the results that it gives up
  engine::Wired<engine::Button> nextButton{this, "NextButton"};

  static bool IsBusy();
  void MultiplayerResultsNext();
  void ResultsSoloNext();
  void RetryChallenge();
};

}  // namespace game
