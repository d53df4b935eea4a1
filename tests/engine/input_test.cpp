/*
 * Feeds raw touches, keys, text and wheel turns into Input and checks what a game sees frame by
 * frame. Events gather between frames, and BeginFrame, called through Frame, turns them into the
 * state that the queries answer from. A test therefore has to feed first and call Frame before it
 * looks.
 */
#include "engine/input/input.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;

static std::vector<Touch::Phase> Frame() {
  Input::BeginFrame();
  std::vector<Touch::Phase> phases;
  for (auto& t : Input::Touches()) phases.push_back(t.phase);
  return phases;
}

using testing::ElementsAre;

TEST(Input, ATapShorterThanAFrameIsSeen) {
  for (int tap = 0; tap < 2; ++tap) {
    // Two taps arrive before a single frame begins, and they must come out as four frames of began
    // and ended, with no phase swallowed.
    Input::FeedTouch(0, {10, 20}, Touch::kBegan);
    Input::FeedTouch(0, {10, 20}, Touch::kEnded);
  }
  Input::FeedKey("Escape", true);
  Input::FeedKey("Escape", false);
  EXPECT_THAT(Frame(), ElementsAre(Touch::kBegan));
  EXPECT_TRUE(Input::KeyDown("Escape") && Input::Key("Escape") && !Input::KeyUp("Escape"));
  EXPECT_THAT(Frame(), ElementsAre(Touch::kEnded));
  EXPECT_TRUE(!Input::KeyDown("Escape") && !Input::Key("Escape") && Input::KeyUp("Escape"));
  EXPECT_THAT(Frame(), ElementsAre(Touch::kBegan));
  EXPECT_THAT(Frame(), ElementsAre(Touch::kEnded));
  EXPECT_THAT(Frame(), ElementsAre());
  EXPECT_FALSE(Input::KeyUp("Escape"));
}

TEST(Input, MovesOfAFrameAreOneMoveAndTheWayAddsUp) {
  Input::FeedTouch(0, {0, 0}, Touch::kMoved);  // a mouse that hovers
  EXPECT_THAT(Frame(), ElementsAre());
  Input::FeedTouch(0, {100, 100}, Touch::kBegan);
  Input::FeedTouch(0, {110, 100}, Touch::kMoved);
  Input::FeedTouch(0, {130, 90}, Touch::kMoved);
  EXPECT_THAT(Frame(), ElementsAre(Touch::kBegan));
  EXPECT_THAT(Frame(), ElementsAre(Touch::kMoved));
  // The sum of both moves since the touch began: 130 - 100 and 90 - 100.
  EXPECT_EQ(Input::Touches()[0].delta, Vec2(30, -10));
  EXPECT_THAT(Frame(), ElementsAre(Touch::kStationary));
  EXPECT_EQ(Input::Touches()[0].delta, Vec2(0));
  Input::FeedTouch(0, {140, 90}, Touch::kMoved);
  Input::FeedTouch(0, {150, 90}, Touch::kEnded);
  EXPECT_THAT(Frame(), ElementsAre(Touch::kMoved));
  EXPECT_THAT(Frame(), ElementsAre(Touch::kEnded));
  EXPECT_EQ(Input::Touches()[0].position, Vec2(150, 90));
}

TEST(Input, TwoFingersOrTheWheelPinch) {
  Input::FeedPinch(25);
  Input::FeedTouch(0, {100, 0}, Touch::kBegan);
  Input::FeedTouch(1, {200, 0}, Touch::kBegan);
  Frame();
  EXPECT_EQ(Input::Pinch(), 25) << "laying down the second finger is no pinch";
  // The fingers go from 100 to 160 apart, and the pinch is the difference of 60.
  Input::FeedTouch(1, {260, 0}, Touch::kMoved);
  Frame();
  EXPECT_EQ(Input::Pinch(), 60);
  for (int finger : {0, 1}) Input::FeedTouch(finger, {260, 0}, Touch::kEnded);
  Frame();
  Frame();
  EXPECT_EQ(Input::Pinch(), 0);
}

TEST(Input, LosingTheFocusLetsEverythingGo) {
  Input::FeedKey("W", true);
  Input::FeedTouch(3, {5, 5}, Touch::kBegan);
  Input::FeedText("é");
  Frame();
  auto typed = Input::TakeTyped();
  // The key and the text are separate entries in the order they were fed, and taking them empties
  // the list.
  ASSERT_EQ(typed.size(), 2u);
  EXPECT_EQ(typed[0].key + typed[1].text, "Wé");
  EXPECT_TRUE(Input::TakeTyped().empty());
  // Nothing was released by hand, so the cancelled touch and the key going up both come from this
  // call.
  Input::LetGo();
  EXPECT_THAT(Frame(), ElementsAre(Touch::kCanceled));
  EXPECT_TRUE(Input::KeyUp("W"));
  EXPECT_THAT(Frame(), ElementsAre());
  EXPECT_FALSE(Input::Key("W"));
}
