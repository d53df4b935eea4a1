#pragma once
#include <vector>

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
    int says = kNothing;  // The dialog after this step. It shows the panel again when it ends.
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
    if (Self::number >= int(steps.size())) return;
    this->CloseHint();
    int says = steps[size_t(Self::number++)].says;
    if (says == kNothing) return Begin();
    if (Self::number == int(steps.size())) {
      Self::tutorialIsOn = false;
      this->hasEnded = true;
      Save();
    }
    this->object().SetActive(false);
    Screens::aTutorialIsOn = !this->hasEnded;  // It goes on while he speaks.
    ScenarioMecano::Say(says);
  }
  void Destroyed() override { Screens::aTutorialIsOn = false; }

 protected:
  explicit Lesson(std::vector<Step> steps) : steps(std::move(steps)) {}
  virtual void Save() = 0;  // Stores that the lesson is over.
  // Starts the current step.
  virtual void Begin() { this->ShowCurrentHint(steps[size_t(Self::number)].hint); }
  const std::vector<Step> steps;
};

}  // namespace game
