#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/draw2d.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "engine/scene/document.h"
#include "engine/scene/templates.h"
#include "engine/ui/costs.h"
#include "engine/ui/text_layout.h"
#include "engine/ui/widgets.h"

namespace engine {
namespace {
using testing::ElementsAre;

// A canvas whose things stand where the scene files put them: from the upper left corner, y down.
class Ui : public testing::Test {
 protected:
  Object& canvas = Object::Create("Canvas");
  Ui() {
    canvas.Add<Rectangle>();
    canvas.Add<Canvas>();
  }

  Object& Make(const std::string& name, Vec2 at, Vec2 size, Object* parent = nullptr) {
    auto& o = Object::Create(name, parent ? parent : &canvas);
    auto& r = o.Add<Rectangle>();
    r.anchorMin = r.anchorMax = r.pivot = {0, 1};
    r.home = {at.x, -at.y};
    r.sizeDelta = size;
    return o;
  }
  template <class T>
  T& MakeControl(const std::string& name, Vec2 at, Vec2 size, Object* parent = nullptr) {
    auto& o = Make(name, at, size, parent);
    o.Add<Image>();
    auto& control = o.Add<T>();
    control.shownFor = 1;  // It has lain there.
    return control;
  }

  static void Frame(float seconds = 1 / 60.f) {
    Input::BeginFrame();
    World::Step(seconds);
  }
  static void Touch(int finger, Vec2 at, Touch::Phase phase) {
    Input::FeedTouch(finger, at, phase);
    Frame();
  }
  static void Tap(Vec2 at, int finger = 0) {
    Touch(finger, at, Touch::kBegan);
    Touch(finger, at, Touch::kEnded);
  }
  static void Drag(Vec2 from, Vec2 to) {
    Touch(0, from, Touch::kBegan);
    for (int i = 1; i <= 5; ++i) Touch(0, from + (to - from) * (float(i) / 5), Touch::kMoved);
    Touch(0, to, Touch::kEnded);
  }
};

TEST_F(Ui, ATouchReachesOnlyWhatIsOnTop) {
  auto& button = MakeControl<Button>("Go", {100, 100}, {200, 80});
  int taps = 0;
  button.clicked.Add([&] { ++taps; });
  Tap({150, 120});
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(Interface::WhyUntouchable(button.object()), "");
  Tap({301, 120});
  EXPECT_EQ(taps, 1) << "beside it";

  Tap({-80, 120});
  EXPECT_EQ(taps, 1) << "where a wider screen goes on";

  auto& cover = Make("Cover", {0, 0}, {640, 360});
  auto& image = cover.Add<Image>();
  EXPECT_EQ(&*Interface::At({-80, 120}), &cover) << "there, too, it keeps touches from the view";
  Tap({150, 120});
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(Interface::WhyUntouchable(button.object()), "Cover covers it");

  auto& group = cover.Add<CanvasGroup>();
  group.blocksRaycasts = false;
  Tap({150, 120});
  EXPECT_EQ(taps, 2) << "a group may let touches through";
  group.blocksRaycasts = true;
  image.raycastTarget = false;
  Tap({150, 120});
  EXPECT_EQ(taps, 3);
  image.raycastTarget = true;

  auto& front = Object::Create("Front");
  front.Add<Rectangle>();
  front.Add<Canvas>().sortingOrder = -1;
  auto& behind = MakeControl<Button>("Behind", {150, 110}, {50, 50}, &front);
  behind.clicked.Add([&] { taps += 100; });
  cover.SetActive(false);
  Tap({160, 120});
  EXPECT_EQ(taps, 4) << "canvases follow their order, not that of their making";
  front.Get<Canvas>()->sortingOrder = 1;
  Frame(0.7f);  // Anything quicker would go on with the taps before.
  Tap({160, 120});
  EXPECT_EQ(taps, 104);

  canvas.Add<CanvasGroup>().interactable = false;
  Tap({110, 110});
  EXPECT_EQ(taps, 104);
  EXPECT_EQ(Interface::WhyUntouchable(button.object()), "Go takes no touches now");
}

TEST_F(Ui, AThumbThatSlipsOffAButtonStillTapsIt) {
  auto& button = MakeControl<Button>("Go", {100, 100}, {500, 80});
  auto& beside = MakeControl<Button>("Beside", {100, 188}, {500, 80});
  int taps = 0;
  button.clicked.Add([&] { ++taps; });
  beside.clicked.Add([&] { taps += 100; });
  auto press = [&](Vec2 from, Vec2 to) {
    Touch(0, from, Touch::kBegan);
    for (int i = 0; i < 30; ++i) Frame();
    Touch(0, to, Touch::kEnded);
    Frame(0.7f);
    return std::exchange(taps, 0);
  };
  EXPECT_EQ(press({101, 101}, {101, 101}), 1) << "it shrinks while it is pressed";
  EXPECT_EQ(press({580, 110}, {585, 80}), 1);
  EXPECT_EQ(press({580, 170}, {580, 195}), 1) << "what lights up is what acts";
  EXPECT_EQ(press({580, 110}, {580, 60}), 0) << "who slides away has changed his mind";
  EXPECT_EQ(press({580, 170}, {580, 230}), 0);
  EXPECT_EQ(press({120, 110}, {480, 110}), 0) << "a swipe that ends on the button it began on is no tap";
  float usual = std::exchange(Interface::dragThreshold, 4);
  EXPECT_EQ(press({300, 110}, {330, 110}), 1) << "that a monitor drags early makes a button no smaller";
  Interface::dragThreshold = usual;
  Touch(0, {580, 110}, Touch::kBegan);
  Make("Popup", {0, 0}, {640, 360}).Add<Image>();
  Touch(0, {580, 110}, Touch::kEnded);
  EXPECT_EQ(taps, 0) << "something has come over it";
}

TEST_F(Ui, OfTwoThumbsLiftedTogetherOneAnswers) {
  std::string answers;
  auto& yes = MakeControl<Button>("Yes", {100, 100}, {200, 80});
  auto& no = MakeControl<Button>("No", {400, 100}, {200, 80});
  yes.clicked.Add([&] {
    answers += "yes";
    auto& video = Make("Video", {0, 0}, {1280, 720});
    video.Add<Image>();
    video.Add<Animator>().Play();
  });
  no.clicked.Add([&] { answers += "no"; });
  for (auto phase : {Touch::kBegan, Touch::kEnded}) {
    Input::FeedTouch(1, {150, 120}, phase);
    Input::FeedTouch(2, {450, 120}, phase);
    Frame();
  }
  EXPECT_EQ(answers, "yes");
}

TEST_F(Ui, TapsDoNotAnswerTheQuestionThatComesUpBelowThem) {
  std::string taps;
  auto& ask = MakeControl<Button>("Ask", {100, 100}, {200, 80});
  auto& answer = MakeControl<Button>("Answer", {100, 100}, {200, 80});
  answer.object().Add<Costs>();
  answer.object().SetActive(false);
  ask.clicked.Add([&] { taps += "?", answer.object().SetActive(taps.size() > 2); });
  answer.clicked.Add([&] { taps += "!"; });
  Frame(1);
  for (int i = 0; i < 9; ++i) {
    Drag({150 + float(i % 2) * 10, 120}, {170, 125});  // Fingers roll.
    Frame(0.05f * float(i));
  }
  EXPECT_EQ(taps, "???") << "who taps on and on, also without haste, hasn't read it";
  Frame(0.7f);
  Tap({150, 120});
  EXPECT_EQ(taps, "?\?\?!") << "after a pause it has been read";
}

TEST_F(Ui, TwoThumbsInTurnDoNotAnswerItEither) {
  auto& answer = MakeControl<Button>("Answer", {100, 100}, {200, 80});
  answer.object().Add<Costs>();
  answer.object().SetActive(false);
  int answers = 0;
  answer.clicked.Add([&] { ++answers; });
  for (int i = 0; i < 12; ++i) {
    answer.object().SetActive(i > 3);
    Tap({i % 2 ? 450.f : 140 + float(i % 3) * 25, 120}, i % 2);  // Thumbs wander.
    Frame(0.35f);
  }
  EXPECT_EQ(answers, 0);
}

TEST_F(Ui, ADoubleTapThatClosesSomethingDoesNotPressWhatWasBelow) {
  auto& below = MakeControl<Button>("Below", {100, 100}, {200, 80});
  auto& close = MakeControl<Button>("Close", {0, 0}, {640, 360});
  int taps = 0;
  below.clicked.Add([&] { ++taps; });
  close.key = "Escape";
  close.clicked.Add([&] { close.object().SetActive(false); });
  Frame(1);
  Tap({150, 120});
  Frame(0.3f);
  Tap({150, 120});
  EXPECT_EQ(taps, 0) << "not even a slow one";
  Frame(0.1f);
  Tap({150, 120});
  EXPECT_EQ(taps, 1) << "buttons answer who taps on";
}

TEST_F(Ui, WhoTapsOnBuysOneThing) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  buy.object().Add<Costs>();
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  Frame(1);
  for (int i = 0; i < 5; ++i, Frame(0.1f)) Tap({150, 120});
  EXPECT_EQ(bought, 1);
  Frame(1);
  for (int i = 0; i < 5; ++i, Frame(0.5f)) Tap({150, 120});
  EXPECT_EQ(bought, 2);
}

TEST_F(Ui, WhoBuysTooEarlyIsHeardTheNextTime) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  MakeControl<Button>("Next", {400, 100}, {200, 80});
  buy.object().Add<Costs>();
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  Frame(1);
  Tap({450, 120});
  for (int expected : {0, 1, 1}) {
    Frame(0.1f);
    Tap({150, 120});
    EXPECT_EQ(bought, expected);
  }
}

TEST_F(Ui, WhoKnowsTheQuestionAnswersItAtOnce) {
  auto& install = MakeControl<Button>("Install", {400, 100}, {200, 80});
  auto& checkOut = MakeControl<Button>("CheckOut", {100, 100}, {200, 80});
  install.object().Add<Costs>();
  install.object().SetActive(false);
  checkOut.clicked.Add([&] { install.object().SetActive(true); });
  int installed = 0;
  install.clicked.Add([&] { ++installed; });
  Frame(1);
  Tap({150, 120});
  Frame(0.3f);
  Tap({450, 120});
  EXPECT_EQ(installed, 1);
}

TEST_F(Ui, WhoChoosesInBetweenBuysAgainWithoutAPause) {
  auto& next = MakeControl<Button>("Next", {400, 100}, {200, 80});
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  buy.object().Add<Costs>();
  std::string taps;
  next.clicked.Add([&] { taps += '>'; });
  buy.clicked.Add([&] { taps += '$'; });
  Frame(1);
  for (int i = 0; i < 3; ++i)
    for (float x : {450, 150}) {
      Tap({x, 120});
      Frame(0.4f);
    }
  EXPECT_EQ(taps, ">$>$>$");
}

TEST_F(Ui, TapsGoOnWithAButtonThatSlidesAndWithItsNeighbour) {
  auto& plus = MakeControl<Button>("Plus", {100, 100}, {60, 60});
  auto& minus = MakeControl<Button>("Minus", {168, 100}, {60, 60});
  std::string taps;
  plus.clicked.Add([&] { taps += "+"; });
  minus.clicked.Add([&] { taps += "-"; });
  Tap({110, 130});
  for (auto* one : {&plus, &minus}) one->object().rectangle->home.x += 15;
  Tap({130, 130});
  Tap({160, 130});
  Tap({185, 130});
  EXPECT_EQ(taps, "+++-");
}

TEST_F(Ui, NothingIsBoughtThatOnlySlidesPastBelowTheFinger) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  buy.object().Add<Costs>();
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  Frame(1);
  Touch(0, {150, 120}, Touch::kBegan);
  buy.object().rectangle->home.x += 20;
  Touch(0, {150, 120}, Touch::kEnded);
  EXPECT_EQ(bought, 0);
  Frame(0.3f);
  Tap({150, 120});
  EXPECT_EQ(bought, 1) << "it lies still";
}

TEST_F(Ui, WhatSlidesPastBelowTheFingerDoesNotMakeTheNextTapDeaf) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  auto& past = MakeControl<Button>("Past", {100, 100}, {200, 80});
  buy.object().Add<Costs>();
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  past.clicked.Add([&] { bought += 100; });
  Frame(1);
  Touch(0, {150, 120}, Touch::kBegan);
  past.object().rectangle->home.x += 400;
  Touch(0, {150, 120}, Touch::kEnded);
  Frame(0.3f);
  Tap({150, 120});
  EXPECT_EQ(bought, 1);
}

TEST_F(Ui, NothingIsBoughtThatAnotherThumbHasOnlyJustPutOnOffer) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  auto& browse = MakeControl<Button>("Next", {400, 100}, {200, 80});
  buy.object().Add<Costs>();
  int shown = 0;
  std::vector<int> bought;
  browse.clicked.Add([&] { ++shown; });
  buy.clicked.Add([&] { bought.push_back(shown); });
  Frame(1);
  Tap({450, 120});
  Frame(0.1f);
  Tap({150, 120});
  EXPECT_THAT(bought, ElementsAre()) << "the one before was meant";
  Frame(0.7f);
  Tap({150, 120});
  EXPECT_THAT(bought, ElementsAre(1));
  Frame(0.7f);
  Touch(0, {150, 120}, Touch::kBegan);
  Frame(0.5f);
  Tap({450, 120}, 1);
  Frame(0.5f);
  Touch(0, {150, 120}, Touch::kEnded);
  EXPECT_THAT(bought, ElementsAre(1)) << "it has changed below the thumb";
}

TEST_F(Ui, ASecondThumbOnTheButtonThatClosesAPrizeDoesNotBuyTheNextOneBelow) {
  auto& buy = MakeControl<Button>("Buy", {0, 0}, {640, 360});
  auto& collect = MakeControl<Button>("Collect", {100, 100}, {400, 80});
  buy.object().Add<Costs>();
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  collect.key = "Escape";
  collect.clicked.Add([&] { collect.object().SetActive(false); });
  Frame(1);
  Tap({450, 120}, 1);
  for (int i = 0; i < 9; ++i) {
    Frame(0.1f);
    Tap({150, 120}, 2);
  }
  EXPECT_EQ(bought, 0);
}

TEST_F(Ui, WhoClosesAPrizeWithAKeyDoesNotBuyTheNextOneWithTheMouse) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  auto& collect = MakeControl<Button>("Collect", {400, 100}, {200, 80});
  buy.object().Add<Costs>();
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  collect.key = "Escape";
  collect.clicked.Add([&] { collect.object().SetActive(false); });
  Frame(1);
  Input::FeedKey("Escape", true);
  Frame();
  for (int expected : {0, 1}) {
    Frame(0.5f);
    Tap({150, 120});
    EXPECT_EQ(bought, expected) << "who means it is heard the next time";
  }
}

TEST_F(Ui, WhoHurriesAPrizeDoesNotBuyTheNextOneBelowIt) {
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  auto& hurry = MakeControl<Button>("Hurry", {0, 0}, {640, 360});
  int bought = 0, hurries = 0;
  buy.object().Add<Costs>();
  buy.clicked.Add([&] { ++bought; });
  hurry.pressed.Add([&] { ++hurries; });
  for (int i = 0; i < 3; ++i, Frame(0.3f)) Tap({150, 120});
  hurry.object().SetActive(false);  // Another thumb has collected it.
  for (int i = 0; i < 3; ++i, Frame(0.3f)) Tap({150, 120});
  EXPECT_EQ(hurries, 3);
  EXPECT_EQ(bought, 0);
  Frame(0.4f);
  Tap({150, 120});
  EXPECT_EQ(bought, 1);
}

TEST_F(Ui, WhoTapsTheViewDoesNotBuyWhatComesBackOverIt) {
  Make("View", {0, 0}, {640, 360}).Add<HitBox>();
  auto& buy = MakeControl<Button>("Buy", {100, 100}, {200, 80});
  buy.object().Add<Costs>();
  buy.object().SetActive(false);
  int bought = 0;
  buy.clicked.Add([&] { ++bought; });
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(Interface::Answers({150, 120})) << "the view takes double taps";
    Tap({150, 120});
  }
  buy.object().SetActive(true);
  for (int i = 0; i < 3; ++i) {
    Frame(0.4f);
    Tap({150, 120});
  }
  EXPECT_EQ(bought, 0);
  Frame(0.7f);
  Tap({150, 120});
  EXPECT_EQ(bought, 1);
  Frame(0.7f);
  Drag({150, 120}, {300, 120});
  Tap({150, 120});
  EXPECT_EQ(bought, 2) << "who turns the view hasn't tapped it";
}

TEST_F(Ui, AKeyTapsItsControlWhereAFingerCould) {
  std::vector<std::string> seen;
  auto make = [&](const std::string& name, Object* parent) {
    auto& button = MakeControl<Button>(name, {100, 100}, {200, 80}, parent);
    button.key = "Escape";
    button.clicked.Add([&seen, name] { seen.push_back(name); });
    return Ref<Button>(button);
  };
  auto press = [&](float after) {
    Frame(after);
    Input::FeedKey("Escape", true);
    Frame();
    if (Input::KeyDown("Escape")) seen.push_back("nobody");
    Input::FeedKey("Escape", false);
    Frame();
  };
  make("Leave", nullptr);
  auto& popup = Make("Popup", {0, 0}, {640, 360});
  popup.Add<Image>();
  make("Close", &popup);
  press(0.7f);
  popup.SetActive(false);
  press(0.1f);
  EXPECT_THAT(seen, ElementsAre("Close")) << "a double press leaves one page";
  press(0.4f);
  EXPECT_THAT(seen, ElementsAre("Close", "Leave"));
  auto question = make("GiveUp", nullptr);
  question->object().Add<Costs>();
  question->shownFor = 0;
  question->object().rectangle->anchoredPosition.y -= 100;
  for (int i = 0; i < 9; ++i) press(0.5f);
  EXPECT_THAT(seen, ElementsAre("Close", "Leave")) << "what has just come up hasn't been read";
  press(0.7f);
  canvas.Add<CanvasGroup>().interactable = false;
  press(0.7f);
  EXPECT_THAT(seen, ElementsAre("Close", "Leave", "GiveUp", "nobody"));
}

TEST_F(Ui, AKeyWithoutANameTapsNothing) {
  int taps = 0;
  MakeControl<Button>("Quit", {100, 100}, {200, 80}).clicked.Add([&] { ++taps; });
  Frame(1);
  Input::FeedKey("", true);  // such as the one beside the left Shift, if it writes "«"
  Frame();
  Input::FeedKey("", false);
  Frame();
  EXPECT_EQ(taps, 0);
}

TEST_F(Ui, AKeyGivesNothingUpThatHasOnlyJustComeUp) {
  auto& leave = MakeControl<Button>("Leave", {100, 100}, {200, 80});
  leave.object().Add<Costs>();
  leave.key = "Escape";
  leave.shownFor = 0;
  int left = 0;
  leave.clicked.Add([&] { ++left; });
  for (int expected : {0, 1}) {
    Frame(0.4f);
    for (bool down : {true, false}) {
      Input::FeedKey("Escape", down);
      Frame();
    }
    EXPECT_EQ(left, expected) << "who means it is heard the next time";
  }
}

TEST_F(Ui, AKeyThatHasDoneSomethingElseGivesNothingUp) {
  auto& leave = MakeControl<Button>("Leave", {100, 100}, {200, 80});
  auto& field = MakeControl<InputField>("Field", {400, 100}, {200, 80});
  leave.object().Add<Costs>();
  leave.key = "Escape";
  int left = 0;
  leave.clicked.Add([&] { ++left; });
  auto press = [] {
    for (bool down : {true, false}) {
      Input::FeedKey("Escape", down);
      Frame();
    }
  };
  leave.object().SetActive(false);
  press();  // The game has heard it, and asks.
  leave.object().SetActive(true);
  for (int i = 0; i < 4; ++i, press()) Frame(0.4f);
  EXPECT_EQ(left, 0);
  Frame(0.7f);
  field.Activate();
  press();
  EXPECT_FALSE(field.isFocused);
  Frame(0.4f);
  press();
  EXPECT_EQ(left, 0) << "it has ended the typing";
  Frame(0.7f);
  press();
  EXPECT_EQ(left, 1);
}

TEST_F(Ui, APedalIsHeldWhileAnotherFingerShifts) {
  auto& pedal = MakeControl<Button>("Pedal", {24, 492}, {136, 196});
  auto& shift = MakeControl<Button>("Shift", {1112, 552}, {144, 144});
  std::vector<std::string> seen;
  pedal.pressed.Add([&] { seen.push_back("gas"); });
  pedal.released.Add([&] { seen.push_back("lift"); });
  shift.pressed.Add([&] { seen.push_back("shift"); });
  Touch(1, {90, 600}, Touch::kBegan);
  Tap({1180, 600}, 2);
  EXPECT_TRUE(pedal.isPressed);
  Touch(1, {300, 300}, Touch::kMoved);  // a thumb that slides off still holds it
  EXPECT_TRUE(pedal.isPressed);
  Touch(1, {300, 300}, Touch::kEnded);
  EXPECT_THAT(seen, ElementsAre("gas", "shift", "lift"));
}

TEST_F(Ui, AThumbThatRestsWhereThePedalComesUpPressesIt) {
  auto& controls = Make("Controls", {0, 0}, {1280, 720});
  auto& pedal = MakeControl<Button>("Pedal", {24, 492}, {136, 196}, &controls);
  auto& shift = MakeControl<Button>("Shift", {1112, 552}, {144, 144}, &controls);
  std::vector<std::string> seen;
  pedal.pressed.Add([&] { seen.push_back("gas"); });
  pedal.released.Add([&] { seen.push_back("lift"); });
  shift.pressed.Add([&] { seen.push_back("shift"); });
  controls.SetActive(false);
  Touch(1, {90, 600}, Touch::kBegan);
  Touch(2, {1180, 600}, Touch::kBegan);
  Touch(3, {300, 600}, Touch::kBegan);
  controls.SetActive(true);
  Touch(3, {100, 600}, Touch::kMoved);
  EXPECT_THAT(seen, ElementsAre("gas")) << "no gear goes in by itself";
  Touch(1, {100, 610}, Touch::kEnded);
  Frame();
  EXPECT_THAT(seen, ElementsAre("gas", "lift")) << "who turns the view passes over it";
}

TEST_F(Ui, ASliderRaisesItsEventOnlyWhenItShould) {
  auto& slider = MakeControl<Slider>("Drive", {100, 100}, {400, 64});
  slider.minValue = 2, slider.maxValue = 6;
  slider.SetQuietly(2);
  std::vector<float> seen;
  slider.changed.Add([&](float v) { seen.push_back(v); });
  slider.Set(3);
  slider.Set(3);
  slider.SetQuietly(4);
  EXPECT_THAT(seen, ElementsAre(3));
  EXPECT_EQ(slider.value, 4);
  slider.Set(99);
  EXPECT_EQ(slider.value, 6);
  Drag({300, 130}, {400, 130});
  EXPECT_FLOAT_EQ(slider.value, 5);
  slider.wholeNumbers = true;
  Tap({235, 130});
  EXPECT_EQ(slider.value, 3);
}

TEST_F(Ui, AListTakesTheFingerOverFromItsButtons) {
  auto& view = Make("List", {100, 100}, {300, 200});
  view.Add<Image>();
  view.Add<Mask>();
  auto& scroll = view.Add<ScrollView>();
  auto& content = Make("Rows", {0, 0}, {300, 0}, &view);
  scroll.content = *content.rectangle;
  auto& column = content.Add<LayoutGroup>();
  column.spacing = 0;
  column.fitContent = true;
  int taps = 0;
  for (int i = 0; i < 10; ++i) {
    auto& row = MakeControl<Button>("Row" + std::to_string(i), {0, 0}, {300, 72}, &content);
    row.clicked.Add([&taps, i] { taps = i + 1; });
  }
  Frame();
  EXPECT_EQ(content.rectangle->Size().y, 720);
  Tap({200, 190});
  EXPECT_EQ(taps, 2);

  taps = 0;
  Touch(0, {200, 280}, Touch::kBegan);
  EXPECT_TRUE(content.Children()[2]->Get<Button>()->isPressed);
  for (float y : {260.f, 220.f, 180.f}) Touch(0, {200, y}, Touch::kMoved);
  EXPECT_FALSE(content.Children()[2]->Get<Button>()->isPressed);
  for (int i = 0; i < 20; ++i) Touch(0, {200, 180}, Touch::kStationary);
  Touch(0, {200, 180}, Touch::kEnded);
  EXPECT_EQ(taps, 0);
  EXPECT_NEAR(content.rectangle->anchoredPosition.y, 100, 3);
  EXPECT_NE(Interface::WhyUntouchable(*content.Children()[9]), "") << "what the mask hides takes no touch";

  scroll.SetNormalizedPosition({0, 1});
  Frame(0.7f);
  Touch(0, {200, 280}, Touch::kBegan);
  for (Vec2 p : {Vec2(212, 278), Vec2(215, 220), Vec2(215, 180)}) Touch(0, p, Touch::kMoved);
  Touch(0, {215, 180}, Touch::kEnded);
  float released = content.rectangle->anchoredPosition.y;
  Frame();
  Tap({200, 190});
  float stopped = content.rectangle->anchoredPosition.y;
  EXPECT_GT(stopped, released + 5) << "it glides on";
  EXPECT_EQ(taps, 0) << "until a finger stops it, which taps nothing";
  Frame(0.1f);
  EXPECT_FLOAT_EQ(content.rectangle->anchoredPosition.y, stopped);
  Tap({200, 190});
  EXPECT_NE(taps, 0) << "at rest it can be tapped at once";

  for (int width : {640, 1280}) {
    Renderer::Open(Renderer::kNone, width, width * 9 / 16);
    Frame(0.7f);
    taps = 0;
    Drag({200, 190}, {200, 204});
    EXPECT_EQ(taps != 0, width == 640) << "in a small window these are few pixels";
  }

  scroll.SetNormalizedPosition({0, 0});
  EXPECT_FLOAT_EQ(content.rectangle->anchoredPosition.y, 520);
  Drag({200, 280}, {200, 120});  // beyond its end it comes back
  for (int i = 0; i < 60; ++i) Frame();
  EXPECT_NEAR(content.rectangle->anchoredPosition.y, 520, 0.01f);
  EXPECT_NEAR(scroll.normalizedPosition().y, 0, 0.001f);

  scroll.SetNormalizedPosition({0, 1});
  Touch(0, {200, 280}, Touch::kBegan);
  for (Vec2 p : {Vec2(200, 130), Vec2(200, 300)}) Touch(0, p, Touch::kMoved);
  for (int i = 0; i < 30; ++i) Frame();
  EXPECT_LE(content.rectangle->anchoredPosition.y, 0) << "one quick move brings it back to its top";
  Touch(0, {200, 300}, Touch::kEnded);
  scroll.SetNormalizedPosition({0, 0});
  Frame(0.7f);

  taps = 0;
  Touch(0, {150, 280}, Touch::kBegan);
  for (Vec2 p : {Vec2(155, 260), Vec2(220, 250), Vec2(300, 245)}) Touch(0, p, Touch::kMoved);
  Touch(0, {300, 245}, Touch::kEnded);
  for (int i = 0; i < 30; ++i) Frame();
  Tap({200, 190});
  EXPECT_NE(taps, 0) << "a swipe's way aside doesn't keep it gliding";

  Input::FeedWheel({600, 200}, 1);
  Frame();
  EXPECT_GT(Input::Pinch(), 0) << "beside the list the wheel zooms";
  Input::FeedWheel({200, 200}, 30);
  Frame();
  EXPECT_EQ(Input::Pinch(), 0);
  EXPECT_NEAR(content.rectangle->anchoredPosition.y, 0, 0.01f) << "it stops at the top";
}

TEST_F(Ui, AFlickScrollsTheListAndChangesNothingBelowTheThumb) {
  auto& view = Make("List", {100, 100}, {300, 200});
  view.Add<Image>();
  auto& content = Make("Rows", {0, 0}, {300, 600}, &view);
  view.Add<ScrollView>().content = *content.rectangle;
  auto& slider = MakeControl<Slider>("Hue", {0, 0}, {300, 64}, &content);
  auto& field = MakeControl<Button>("Shades", {0, 64}, {300, 144}, &content);
  int picks = 0;
  field.dragged.Add([&](Vec2) { ++picks; });
  Frame();
  struct Case {
    const char* what;
    int finger;
    float from, rest;
    bool scrolls;
  };
  for (auto& [what, finger, from, rest, scrolls] : {Case{"a flick over the slider", 1, 150, 0, true},
                                                    {"a flick over the field", 1, 280, 0, true},
                                                    {"a thumb that rests on the field", 1, 280, 0.2f, false},
                                                    {"the mouse", 0, 280, 0, false}}) {
    SCOPED_TRACE(what);
    content.rectangle->anchoredPosition.y = 0, picks = 0;
    Touch(finger, {200, from}, Touch::kBegan);
    Frame(rest);
    for (float way : {20.f, 40.f, 60.f}) Touch(finger, {200, from - way}, Touch::kMoved);
    EXPECT_EQ(content.rectangle->anchoredPosition.y > 20, scrolls);
    EXPECT_EQ(picks > 0, !scrolls);
    EXPECT_EQ(slider.value, 0);
    Touch(finger, {200, from - 60}, Touch::kEnded);
    Frame(1);
  }
}

TEST_F(Ui, TagsChangeTheLookAndNotTheText) {
  struct Case {
    const char* text;
    const char* shown;  // the glyphs, icons as *
    float lastSize;
  };
  for (auto& c :
       std::vector<Case>{{"a<b>b</b>c", "abc", 24},
                         {"3<size=12>x", "3x", 12},
                         {"3<size=50%>x</size>y", "3xy", 24},
                         {"7<sub><size=60></color>/9\n</sub></color><lowercase><size=20>KM", "7/9km", 20},
                         {"<color=#FF0000>a</color><#00ff00>b", "ab", 24},
                         {"<sprite=0>64", "*64", 24},
                         {"a < b <i> 1<2", "a<b<i>1<2", 24},
                         {"<link=\"x\">Go</link>", "Go", 24},
                         {"<uppercase>é", "É", 24}}) {
    auto& text = Make("Text", {0, 0}, {600, 200}).Add<Text>();
    text.text = c.text;
    std::string shown;
    auto& glyphs = TextLayout::Of(text, {600, 200}, text.layout).glyphs;
    for (auto& g : glyphs) {
      if (g.face == Fonts::kIcons)
        shown += "*";
      else if (g.code < 128)
        shown += char(g.code);
      else
        shown += {char(0xC0 | g.code >> 6), char(0x80 | (g.code & 63))};
    }
    EXPECT_EQ(shown, c.shown) << c.text;
    EXPECT_EQ(glyphs.back().size, c.lastSize) << c.text;
  }
  auto& name = Make("Name", {0, 0}, {600, 200}).Add<Text>();
  name.plain = true;
  name.text = "<b>Bob";
  EXPECT_EQ(TextLayout::Of(name, {600, 200}, name.layout).glyphs.size(), 6u);
}

TEST_F(Ui, TextWrapsThenShrinksThenEnds) {
  auto& text = Make("Text", {0, 0}, {200, 40}).Add<Text>();
  text.text = "Win three races";
  Vec2 free = text.PreferredSize();
  EXPECT_GT(free.x, 120);
  EXPECT_FLOAT_EQ(free.y, 34);
  EXPECT_FLOAT_EQ(text.PreferredSize(free.x / 2 + 20).y, 68) << "two lines";

  text.wrap = false;
  auto last = [&](Vec2 box) { return TextLayout::Of(text, box, text.layout).glyphs.back(); };
  EXPECT_EQ(last({free.x, 40}).size, 24);
  auto smaller = last({free.x * 0.85f, 40});
  EXPECT_LT(smaller.size, 21);
  EXPECT_EQ(smaller.code, uint32_t('s'));
  auto cut = last({free.x * 0.5f, 40});
  EXPECT_EQ(cut.size, 18) << "never smaller";
  EXPECT_EQ(cut.code, 0x2026u);
  EXPECT_LE(cut.pen.x, free.x * 0.5f);
}

TEST_F(Ui, FrenchPunctuationWrapsWithItsWord) {
  auto& text = Make("Text", {0, 0}, {200, 80}).Add<Text>();
  text.text = "Vous partez ?";
  auto& glyphs = TextLayout::Of(text, {text.PreferredSize().x - 4, 80}, text.layout).glyphs;
  EXPECT_GT(glyphs.back().pen.y, glyphs.front().pen.y);
  EXPECT_EQ(glyphs.back().pen.y, glyphs[glyphs.size() - 2].pen.y);
}

TEST_F(Ui, TextsFollowTheLanguageUntilTheGameWritesThem) {
  std::string language = "en ";
  Text::translate = [&](const std::string& key) { return language + key; };
  auto& fixed = Make("Fixed", {0, 0}, {100, 30}).Add<Text>();
  auto& written = Make("Written", {0, 0}, {100, 30}).Add<Text>();
  fixed.SetKey("Garage");
  written.SetKey("Garage");
  written.text = "12 %";
  language = "fr ";
  Text::RetranslateAll();
  EXPECT_EQ(fixed.text, "fr Garage");
  EXPECT_EQ(written.text, "12 %");
  Text::translate = nullptr;
}

TEST_F(Ui, ElementsStandWhereTheFileSays) {
  struct Case {
    const char* given;
    Vec4 box;  // in a parent of 400 x 300 at 100 50: x, y, width, height from the canvas's upper left corner
  };
  for (auto& c : std::vector<Case>{
           {"at='24 16' size='100 40'", {124, 66, 100, 40}},
           {"at='24 16' size='64'", {124, 66, 64, 64}},
           {"at='24 16'", {124, 66, 352, 268}},
           {"at='120 16' height='40'", {220, 66, 256, 40}},
           {"at='24 16' size='100 40' pivot='0 0'", {124, 66, 100, 40}},
           {"anchor='bottom right' at='24 16' size='100 40'", {376, 294, 100, 40}},
           {"anchor='center' at='10 20' size='100 40'", {260, 200, 100, 40}},
           {"anchor='bottom' height='40'", {100, 310, 400, 40}},
           {"anchor='stretch'", {100, 50, 400, 300}},
           {"anchor='stretch' margin='10 20 30 40'", {110, 70, 360, 240}},
       }) {
    std::string file =
        "<group at='100 50' size='400 300'><panel name='It' " + std::string(c.given) + "/></group>";
    static int count = 0;
    std::string path = "UI/Place" + std::to_string(++count);
    Document::Define(path, file);
    auto made = Templates::Create(path, &canvas);
    auto& it = *made->Find("It")->rectangle;
    auto box = it.OnCanvas();
    EXPECT_EQ(Vec4(box.min.x, 720 - box.max.y, box.max.x - box.min.x, box.max.y - box.min.y), c.box)
        << c.given;
    EXPECT_EQ(it.anchoredPosition, Vec2(0)) << "panels slide by offsets from their own place";
    made->DestroyNow();
  }
}

TEST_F(Ui, GroupsArrangeWhatIsActive) {
  auto& row = Make("Row", {100, 100}, {400, 60});
  auto& group = row.Add<LayoutGroup>();
  group.kind = LayoutGroup::kRow;
  group.spacing = 10;
  group.left = 20;
  auto& a = Make("A", {0, 0}, {50, 40}, &row);
  auto& hidden = Make("Hidden", {0, 0}, {50, 40}, &row);
  auto& b = Make("B", {0, 0}, {0, 40}, &row);
  auto& c = Make("C", {0, 0}, {50, 40}, &row);
  b.rectangle->anchorMax.x = 1;  // takes the room that is left
  b.rectangle->sizeDelta.x = 0;
  hidden.SetActive(false);
  group.Rebuild();
  auto place = [](Object& o) {
    auto box = o.rectangle->OnCanvas();
    return Vec4(box.min.x, 720 - box.max.y, box.max.x - box.min.x, box.max.y - box.min.y);
  };
  EXPECT_EQ(place(a), Vec4(120, 110, 50, 40));
  EXPECT_EQ(place(b), Vec4(180, 110, 260, 40));
  EXPECT_EQ(place(c), Vec4(450, 110, 50, 40));
  c.rectangle->anchoredPosition = {-1280, 0};  // panels slide also out of a group
  EXPECT_EQ(place(c).x, 450 - 1280);

  auto& grid = Make("Grid", {100, 200}, {230, 10});
  auto& cells = grid.Add<LayoutGroup>();
  cells.kind = LayoutGroup::kGrid;
  cells.cell = {70, 30};
  cells.spacing = 10;
  cells.fitContent = true;
  std::vector<Object*> all;
  for (int i = 0; i < 4; ++i) all.push_back(&Make("Cell", {0, 0}, {1, 1}, &grid));
  cells.Rebuild();
  EXPECT_EQ(place(*all[2]), Vec4(260, 200, 70, 30));
  EXPECT_EQ(place(*all[3]), Vec4(100, 240, 70, 30));
  EXPECT_EQ(place(grid), Vec4(100, 200, 230, 70));

  auto& list = Make("List", {100, 400}, {300, 10});
  auto& section = Make("Section", {0, 0}, {0, 10}, &list);
  section.rectangle->anchorMax.x = 1;
  section.rectangle->sizeDelta.x = 0;
  Make("Line", {0, 0}, {50, 40}, &section);
  for (auto* each : {&list, &section}) each->Add<LayoutGroup>().fitContent = true;
  list.Get<LayoutGroup>()->left = 20;
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(place(section), Vec4(120, 400, 280, 40)) << "it only grows downwards";
}

TEST_F(Ui, AFieldTakesWhatItIsMeantFor) {
  struct Case {
    InputField::Content content;
    int limit;
    const char *typed, *text;
  };
  for (auto& c : std::vector<Case>{{InputField::kStandard, 5, "Zoë Ñandú", "Zoë Ñ"},
                                   {InputField::kStandard, 0, "Zoë\n漢字🏁", "Zoë"},
                                   {InputField::kIntegerNumber, 0, "-1a2-3.4", "-1234"},
                                   {InputField::kDecimalNumber, 0, "3.5.5x", "3.55"},
                                   {InputField::kAlphanumeric, 0, "a-b 1é", "ab1"}}) {
    auto& field = MakeControl<InputField>("Name", {100, 100}, {300, 64});
    field.content = c.content;
    field.characterLimit = c.limit;
    std::string ended;
    field.ended.Add([&](std::string text) { ended = text; });
    Input::FeedText("lost");
    Frame();
    Tap({150, 130});
    Input::FeedText(c.typed);
    Frame();
    EXPECT_EQ(field.text, c.text);
    Tap({800, 600});
    EXPECT_FALSE(field.isFocused);
    EXPECT_EQ(ended, c.text);
    field.object().DestroyNow();
    Frame(0.7f);  // Anything quicker would go on with the taps before.
  }
  auto& field = MakeControl<InputField>("Name", {100, 100}, {300, 64});
  auto press = [](const char* key) {
    for (bool down : {true, false}) {
      Input::FeedKey(key, down);
      Frame();
    }
  };
  field.Set("aë");
  field.Activate();
  press("End");
  press("Backspace");
  EXPECT_EQ(field.text, "a") << "a whole character, whatever its bytes";

  field.Set(" a b ");
  field.Deactivate();
  EXPECT_EQ(field.text, "a b") << "nobody sees a blank at an end";

  // Whoever begins to type replaces what was there.
  field.Activate();
  Input::FeedText("Zo");
  Frame();
  Input::FeedText("ë");
  Frame();
  EXPECT_EQ(field.text, "Zoë");
  field.Deactivate();
  field.Activate();
  press("Backspace");
  EXPECT_EQ(field.text, "");

  auto& password = MakeControl<InputField>("Password", {100, 200}, {300, 64});
  for (auto* typedInto : {&password, &field}) {
    press("Tab");
    EXPECT_EQ(InputField::focused.Get(), typedInto);
  }
}

TEST_F(Ui, ReturnEndsALineWhereThereAreSeveral) {
  for (bool hasLines : {true, false}) {
    auto& field = MakeControl<InputField>("Story", {100, 100}, {300, 200});
    field.label = Make("Text", {20, 0}, {260, 200}, &field.object()).Add<Text>();
    field.label->wrap = hasLines;
    field.Activate();
    Input::FeedText("One");
    Input::FeedKey("Return", true), Input::FeedKey("Return", false);
    Input::FeedText("two");
    Frame();
    EXPECT_EQ(field.text, hasLines ? "One\ntwo" : "One");
    EXPECT_EQ(field.isFocused, hasLines);
    field.object().DestroyNow();
    Frame();
  }
}

TEST_F(Ui, PartsOfATextAreSelectedCopiedAndReplaced) {
  auto& field = MakeControl<InputField>("Name", {100, 100}, {300, 64});
  auto& label = Make("Text", {20, 0}, {260, 64}, &field.object());
  field.label = label.Add<Text>();
  field.label->wrap = false;
  auto press = [](std::vector<std::string> keys) {
    for (auto& key : keys) Input::FeedKey(key, true);
    for (auto& key : keys) Input::FeedKey(key, false);
  };
  field.Set("Zoë Ñandú");
  field.Activate();
  press({"Home"});
  for (int i = 0; i < 3; ++i) press({"Left Shift", "Right"});
  press({"Left Ctrl", "C"});
  Input::FeedText("A");
  press({"Right"});
  press({"Backspace"});
  Input::FeedText("-");
  Frame();
  EXPECT_EQ(field.text, "A-Ñandú") << "in one frame, and in the order of the typing";
  EXPECT_EQ(Input::TakeCopied(), "Zoë");

  Tap({122, 130});
  Input::FeedText("B");
  Frame();
  EXPECT_EQ(field.text, "BA-Ñandú") << "a touch moves the caret";
  Frame(0.7f);
  Tap({390, 130});
  Input::FeedText("!");
  Frame();
  EXPECT_EQ(field.text, "BA-Ñandú!");

  Frame(0.7f);
  for (int i = 0; i < 2; ++i) Tap({150, 130});
  Input::FeedText("Max");
  Frame();
  EXPECT_EQ(field.text, "Max") << "a double click selects it";
}

TEST_F(Ui, ALabelInTheWorldIsTouchedWhereItIsSeen) {
  auto& eye = Object::Create("Camera");
  eye.Add<Camera>();
  eye.localPosition = {0, 0, -10};
  auto& label = Object::Create("Label");
  label.Add<Rectangle>().sizeDelta = {400, 200};
  label.Add<Canvas>().mode = Canvas::kWorld;
  label.localScale = Vec3(0.01f);
  label.localPosition = {2, 1, 0};
  auto& button = MakeControl<Button>("Zone", {0, 0}, {100, 100}, &label);
  int taps = 0;
  button.clicked.Add([&] { ++taps; });
  Vec2 middle = Interface::MiddleOf(button.object());
  Input::FeedWheel(middle, 1);
  Frame();
  EXPECT_GT(Input::Pinch(), 0) << "there, too, the wheel zooms";
  Touch(0, middle, Touch::kBegan);
  EXPECT_TRUE(Interface::IsPointerOver());
  Touch(0, middle + Vec2(60, 0), Touch::kMoved);
  EXPECT_FALSE(Interface::IsPointerOver()) << "a swipe turns the view";
  Touch(0, middle, Touch::kEnded);
  EXPECT_EQ(taps, 0) << "also one there and back";
  Frame(0.7f);
  button.object().Add<HitBox>();
  EXPECT_GT(middle.x, 640);
  EXPECT_LT(middle.y, 360);
  EXPECT_EQ(Interface::WhyUntouchable(button.object()), "");
  Tap(middle);
  EXPECT_EQ(taps, 1);
  EXPECT_TRUE(HitBox::At(middle));
  Vec2 beside = middle + Vec2(70, 0);  // 1 m there is 62 units
  Tap(beside);
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(HitBox::At(beside));
}

TEST_F(Ui, PanelsOutOfSightCostNothing) {
  auto& panel = Make("Panel", {24, 100}, {384, 500});
  panel.Add<Image>().sprite = "panel";
  auto& text = Make("Text", {24, 24}, {200, 40}, &panel).Add<Text>();
  text.text = "Hello";
  size_t shown = BuildInterface(Canvas::kSize).vertices.size();
  EXPECT_EQ(shown, 4u + 5 * 4);
  panel.rectangle->anchoredPosition.x = -1280;
  EXPECT_EQ(BuildInterface(Canvas::kSize).vertices.size(), 0u);
  panel.rectangle->anchoredPosition.x = 0;
  panel.Add<CanvasGroup>().alpha = 0;
  EXPECT_EQ(BuildInterface(Canvas::kSize).vertices.size(), 0u);
}
}  // namespace
}  // namespace engine
