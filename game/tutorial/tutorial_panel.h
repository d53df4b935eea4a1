#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Leads the player's hand: a hint glides to one control after the other. The parts are those of the template
// UI/parts/Hint.
class TutorialPanel : public engine::Behaviour {
 public:
  enum Side { kAbove, kBelow, kLeft, kRight };  // of the control: there the hint stands
  // Alone: all else is dark and out of reach. Closable: a tap on the hint takes it away.
  enum Manner { kAlone, kAmongOthers, kClosable };
  struct Hint {
    const char *text, *control;
    Side side;
    Manner manner = kAlone;
    const char* alsoLit = nullptr;  // what else the player should see
  };

  bool IsPointing() const { return hintPanel->activeInHierarchy(); }
  virtual void AcceptButton() = 0;  // the player has done it: goes on to the next step

  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;

 protected:
  void Show(const Hint& next);
  void CloseHint();
  const Hint* hint = nullptr;  // the one on show

 private:
  engine::Wired<engine::Object> hintPanel{this, "hintPanel"};
  engine::Wired<engine::Text> hintText{this, "hintText"};
  engine::Wired<engine::Object> closeButton{this, "closeButton"}, arrow{this, "arrow"};
  engine::Wired<engine::Image> blackScreen{this, "blackScreen"};  // a frame around the control
  engine::Wired<engine::Image> circleAnimationImage{this, "circleAnimationImage"};
  engine::Setting<float> glide{this, "glide", 5.f};  // share of the way a second

  engine::Ref<engine::Object> control;
  engine::Ref<engine::Canvas> lit;
  void Point(const engine::Rectangle::Bounds& at);
};

// One tutorial, as the screens see it.
template <class Self, int kFirstStep = 0>
class TutorialOf : public TutorialPanel {
 public:
  inline static engine::Ref<Self> inst;
  inline static bool tutorialIsOn = true;
  inline static int number = kFirstStep;  // of the step

  static bool IsLeading() { return tutorialIsOn && inst; }
  static bool IsAt(int step) { return IsLeading() && number == step; }
  // The player has done what that step asks for.
  static void Done(int step) {
    if (IsAt(step)) inst->AcceptButton();
  }
  // The same for a control that does nothing meanwhile but at its own step: false when it must not act.
  static bool Accept(int step) {
    bool mayAct = !IsLeading() || number == step;
    Done(step);
    return mayAct;
  }
  void Created() override { inst = static_cast<Self*>(this); }
};

}  // namespace game
