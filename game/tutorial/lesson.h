#pragma once
#include <vector>

#include "game/hub/shared/black_screen.h"
#include "game/state/screens.h"
#include "game/tutorial/scenario_mecano.h"
#include "game/tutorial/tutorial_panel.h"

namespace game {

// A tutorial of the chief mechanic: a series of hints, with his dialogs between some of them.
template <class Self>
class Lesson : public TutorialOf<Self> {
 public:
  static constexpr int kNothing = -1;
  struct Step {
    TutorialPanel::Hint hint;
    int says = kNothing;        // The dialog after this step. It shows the panel again when it ends.
    bool (*shows)() = nullptr;  // What it talks about is there to be seen.
  };

  void Created() override {
    TutorialOf<Self>::Created();
    Self::number = 0;
  }
  void Enabled() override {
    TutorialPanel::Enabled();
    if (Self::number < int(steps.size())) Begin();
  }
  void AcceptButton() override {
    if (Self::number >= int(steps.size()) || this->looksOn->activeSelf()) return;
    this->CloseHint();
    auto& step = steps[size_t(Self::number++)];
    if (step.says == kNothing) return Begin();
    if (step.shows)
      this->Run(LookOn(step));
    else
      Speak(step.says);
  }
  void Destroyed() override { Screens::aTutorialIsOn = false; }

 protected:
  explicit Lesson(std::vector<Step> steps) : steps(std::move(steps)) {}
  virtual void Save() = 0;  // Stores that the lesson is over.
  // Starts the current step.
  virtual void Begin() { this->ShowCurrentHint(steps[size_t(Self::number)].hint); }
  const std::vector<Step> steps;

 private:
  // Gives the player time to see what he has done, before the dialog covers it.
  engine::Sequence LookOn(const Step& step) {
    this->looksOn->SetActive(true);
    co_await engine::NextFrame();
    co_await engine::Until(step.shows);
    co_await engine::Seconds(1);
    this->looksOn->SetActive(false);
    Speak(step.says);
  }
  void Speak(int says) {
    if (Self::number == int(steps.size())) {
      Self::tutorialIsOn = false;
      this->hasEnded = true;
      Save();
    }
    BlackScreen::inst->FadeFrom(this->Darkness());  // The dialog's dim goes on from there.
    this->object().SetActive(false);
    Screens::aTutorialIsOn = !this->hasEnded;  // It goes on while he speaks.
    ScenarioMecano::Say(says);
  }
};

}  // namespace game
