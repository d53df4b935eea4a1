#include "engine/program/tour.h"

#include <gmock/gmock.h>

#include "engine/core/behaviour.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "tests/support/world.h"

using namespace engine;
using testing::HasSubstr;

namespace {
// Counts its touches and keeps the number; slides its panel in.
class Counter : public Behaviour {
 public:
  Wired<Text> count{this, "count"};
  Wired<Object> sliding{this, "sliding"};
  void Created() override { count->text = std::to_string(Preferences::GetInt("Count")); }
  void Frame() override {
    auto& x = sliding->rectangle->anchoredPosition.x;
    x = MoveTowards(x, 0, 2000 * Clock::deltaTime);
    if (Input::KeyDown("Escape")) Preferences::SetInt("Escapes", Preferences::GetInt("Escapes") + 1);
  }
  void Count() {
    count->text = std::to_string(Preferences::GetInt("Count") + 1);
    Preferences::SetInt("Count", Preferences::GetInt("Count") + 1);
  }
  void Break() { Ref<Object>()->SetActive(true); }
};
BEHAVIOUR(Counter, Count, Break)

struct TourTest : WorldTest {
  TourTest() {
    Document::Define("scenes/Counting", R"(<scene><canvas name="Canvas" behaviour="Counter">
        <text name="count" at="24 24" size="200 40"/>
        <button name="Add" press="Count" at="24 100" size="200 64"/>
        <button name="Covered" press="Count" at="24 200" size="200 64"/> <panel name="Cover" at="24 200" size="200 64"/>
        <button name="Off" active="false" at="24 300" size="200 64"/>
        <button name="Broken" press="Break" at="24 400" size="200 64"/>
        <panel name="sliding" at="600 200" size="300 300"><button name="Late" press="Count" at="20 20" size="200 64"/></panel>
        <input name="Name" at="24 500" size="300 64"/>
        <slider name="Slider" at="24 600" size="400 64"/>
      </canvas></scene>)");
  }
  std::string Play(const std::string& lines, bool strict = false) {
    Tour tour;
    tour.file = testing::TempDir() + "a" + std::to_string(getpid()) + ".tour";
    tour.picture = false;
    tour.strict = strict;
    Files::Write(tour.file, lines);
    testing::internal::CaptureStdout();
    int result = tour.Run();
    std::string said = testing::internal::GetCapturedStdout();
    Files::Delete(tour.file);
    EXPECT_EQ(result != 0, said.find("a frame") == said.npos) << said;
    return result ? said : "";
  }
};

TEST_F(TourTest, ATourPlaysAsAPersonWould) {
  EXPECT_EQ(Play(R"(# Everything in one go.
      pref Count int 5
      start Counting
      expect text count = 5
      press Add
      expect text count = "6"
      press Late                       # slides in
      expect pref Count = 7
      drag Slider 100 0
      type Name "Ann \"A\""
      expect text Name ~ "^Ann .A"
      key Escape                       # leaves the text field
      key Escape
      until 1 pref Escapes > 0
      expect hidden Off
      expect ready Add
      quit
      start Counting                   # the same player again
      expect text count = 7
      expect scene Counting)"),
            "");
}

TEST_F(TourTest, ALineThatDoesNotHoldIsToldWithItsReason) {
  struct {
    const char *line, *why;
  } cases[] = {
      {"press Covered", "Cover covers it"},
      {"press Off", "it is off"},
      {"press Nobody", "nothing is called Nobody"},
      {"expect text count = 3", "it is \"0\""},
      {"until 0.5 shown Off", "the time is up"},
      {"expect pref Nothing = 1", "no preference is called Nothing"},
      {"pref Count int 3", "the game is running"},
      {"start", "the game is running"},
      {"jump Add", "what is jump?"},
      {"wait long", "long is no number"},
  };
  for (auto& c : cases) {
    auto said = Play(std::string("start Counting\n") + c.line);
    EXPECT_THAT(said, HasSubstr(std::string(".tour:2: ") + c.line + "\n"));
    EXPECT_THAT(said, HasSubstr(c.why));
  }
  EXPECT_THAT(Play("start Nowhere"), HasSubstr("there is no scene Nowhere"));
  EXPECT_EQ(Play("start Counting\npress Broken\nexpect log ~ \"Counter on Canvas, Break: empty reference\""),
            "");
  EXPECT_THAT(Play("start Counting\npress Broken", true), HasSubstr("the game logged "));
}
}  // namespace
