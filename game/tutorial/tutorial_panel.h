#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The base of all tutorials: a hint box points at one control after the other. The parts are those of the
// template UI/parts/Hint.
//
// A hint can't become a dead end. The lists around its control are scrolled to it and locked, and a backdrop
// that blocks the screen goes away if the control is out of reach all the same.
class TutorialPanel : public engine::Behaviour {
 public:
  // The point of the hint box that carries the arrow and lies at the control: with kRight the box is left of
  // it, with kDownLeft above it. kCenter has no arrow. kOuter is kLeft or kRight, so that the box lies
  // towards the middle of the screen.
  enum Pivot { kCenter = -1, kLeft, kUpRight, kRight, kUpLeft, kDownRight, kDownLeft, kOuter };
  enum Manner : unsigned {
    kAmongOthers = 0,
    kDims = 1,      // A backdrop darkens everything else,
    kBlocks = 2,    // and takes its touches.
    kClosable = 4,  // A tap on the hint takes it away.
    kFinger = 8,    // The control is a list to be dragged; its rows take no touches.
    kAlone = kDims | kBlocks,
    kSuggested = kDims | kClosable,
    kScrolled = kAlone | kFinger
  };
  struct Hint {
    const char *text, *control;
    Pivot pivot;
    Manner manner = kAlone;
    const char* frame = nullptr;  // The row or panel around the control that stays lit with it.
    const char* alsoLit[2] = {};  // Things elsewhere that the player should see.
    const char* key = nullptr;    // The text that names the key which does the same, for the {0} of `text`.
  };

  bool inPosition = false;  // The hint box has arrived at its control.

  bool readyToLerp = false;  // The hint is placed, and its box glides to the control.

  bool IsPointing() const { return readyToLerp && hintPanel->activeInHierarchy(); }
  engine::Ref<engine::Object> HintedControl() const { return control; }
  virtual void AcceptButton() = 0;  // The player has done it: on to the next step.
  void PlaySound();
  void RefreshTraduction();  // Writes the hint in the current language.

  void Enabled() override;
  void Refreshed() override { RefreshTraduction(); }
  void LateFrame() override;
  void Disabled() override;

 protected:
  void ShowCurrentHint(const Hint& next, float delay = 0);
  void CloseHint();
  float Darkness() const;                              // Of the screen around the last hint.
  engine::Ref<engine::ScrollView> HintedList() const;  // The control of a hint with a finger.
  const Hint* hint = nullptr;                          // The one on show.
  engine::Wired<engine::Object> hintPanel{this, "hintPanel"};
  engine::Wired<engine::Object> looksOn{this, "looksOn"};  // Takes all touches, and covers nothing.

 private:
  using Bounds = engine::Rectangle::Bounds;
  engine::Wired<engine::Object> scrollImagePanel{this, "scrollImagePanel"};
  engine::Wired<engine::Text> hintText{this, "hintText"};
  engine::Wired<engine::Object> closeButton{this, "closeButton"}, arrow{this, "arrow"};
  engine::Wired<engine::Image> blackScreen{this, "blackScreen"};     // A frame around the control.
  engine::Wired<engine::CanvasGroup> backdrop{this, "blackScreen"};  // Fades it in.
  engine::Wired<engine::Image> circleAnimationImage{this, "circleAnimationImage"};
  engine::Setting<float> glide{this, "glide", 5.f};  // Share of the way per second.

  engine::Ref<engine::Object> control, frame;
  std::vector<engine::Ref<engine::Canvas>> lit;
  std::vector<engine::Ref<engine::ScrollView>> lockedLists;
  engine::Ref<engine::CanvasGroup> lockedRows;
  float waitTime = 0, timeOutOfReach = 0;  // Seconds.

  void FindControl();
  void Unlock();
  void Unlight();
  bool IsInReach(const Bounds& at);
  void Point(const Bounds& at, const Bounds& around);
  void Glide(const Bounds& at, const Bounds& around);
};

// One tutorial, as the screens see it.
template <class Self, int kFirstStep = 0>
class TutorialOf : public TutorialPanel {
 public:
  inline static engine::Ref<Self> inst;
  inline static bool tutorialIsOn = true;
  inline static int number = kFirstStep;  // The current step.

  static bool IsLeading() { return tutorialIsOn && inst && !inst->hasEnded; }
  static bool IsAt(int step) { return IsLeading() && number == step; }
  // The player has done what that step asks for.
  static void Done(int step) {
    if (IsAt(step)) inst->AcceptButton();
  }
  // The same for a control that the tutorial locks at all other steps. Returns false if it must not act.
  static bool Accept(int step) {
    bool mayAct = !IsLeading() || number == step;
    Done(step);
    return mayAct;
  }
  void Created() override { inst = static_cast<Self*>(this); }

 protected:
  bool hasEnded = false;  // If the tutorials are reset after that, this one starts with the next visit.
};

}  // namespace game
