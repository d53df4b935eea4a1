#include <gmock/gmock.h>

#include "engine/core/curve.h"
#include "engine/scene/templates.h"
#include "tests/support/world.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
std::vector<std::string> diary;
void Write(const std::string& line) { diary.push_back(line); }
std::vector<std::string> Diary() { return std::exchange(diary, {}); }

// Writes down what happens to it.
class Witness : public Behaviour {
 public:
  Setting<int> order{this, "order"};
  Wired<Object> friendOfMine{this, "friend", false};
  int Order() const override { return order; }
  void Created() override { Say("created"); }
  void Enabled() override { Say("enabled"); }
  void Started() override { Say("started"); }
  void Frame() override { Say("frame"); }
  void LateFrame() override { Say("late"); }
  void Disabled() override { Say("disabled"); }
  void Destroyed() override { Say("destroyed"); }
  void Say(const std::string& what) { Write(object().name + " " + what); }
};

class Actor : public Behaviour {
 public:
  inline static std::function<void(Actor&)> onCreated, onFrame;
  void Created() override {
    if (onCreated) onCreated(*this);
  }
  void Frame() override {
    if (onFrame) onFrame(*this);
  }
  void Play(int number) { Write("play " + std::to_string(number)); }

  Sequence Steps() {
    Write("begins");
    co_await engine::Seconds(0.5f);
    Write("half a second");
    co_await Inner("inner");
    Write("after inner");
    co_await EndOfFrame();
    Write("end of frame");
    co_await Until([] { return Clock::timeScale == 2; });
    Write("until");
  }
  Sequence Inner(std::string name) {
    Write(name + " begins");
    co_await NextFrame();
    Write(name + " ends");
  }
  Sequence EndsOfFrames(std::string name) {
    for (int i = 1; i < 4; ++i) {
      co_await EndOfFrame();
      Write(name + std::to_string(i));
    }
  }
  Sequence SwitchesItselfOff() {
    co_await NextFrame();
    object().SetActive(false);
    Write("still runs");
    co_await NextFrame();
    Write("never");
  }
  Sequence Fails() {
    co_await NextFrame();
    Ref<Object> nobody;
    nobody->SetActive(true);
  }
  Sequence Catches() {
    try {
      co_await Fails();
    } catch (const EmptyReference&) {
      Write("caught");
    }
  }
};
BEHAVIOUR(Witness)
BEHAVIOUR(Actor, Play)

struct CoreTest : WorldTest {
  Actor& MakeActor() { return Object::Create("Actor").Add<Actor>(); }
};

TEST_F(CoreTest, ASceneChangeKeepsTheOrder) {
  Scenes::OnLoaded([](const std::string& name) { Write("second hook"); }, 5);
  Scenes::OnLoaded([](const std::string& name) { Write("hook of " + name); }, 1);
  Scene(R"(<object name="A" behaviour="Witness" order="2"/>
           <object name="Kept" persist="true" behaviour="Witness"><object name="Child" behaviour="Witness" order="1"/></object>
           <object name="Off" active="false" behaviour="Witness"/>)");
  EXPECT_THAT(Diary(), ElementsAre("A created", "A enabled", "Kept created", "Kept enabled", "Child created",
                                   "Child enabled", "hook of Test", "second hook"));
  World::Step(0.01f, [] { Write("picture"); });
  EXPECT_THAT(Diary(), ElementsAre("Kept started", "Child started", "A started", "Kept frame", "Child frame",
                                   "A frame", "Kept late", "Child late", "A late", "picture"));

  Scene(R"(<object name="B" behaviour="Witness"/> <object name="Kept" persist="true" behaviour="Witness"/>)",
        "Next");
  EXPECT_EQ(Scenes::Current(), "Next");
  EXPECT_THAT(Diary(), ElementsAre("A disabled", "A destroyed", "B created", "B enabled", "hook of Next",
                                   "second hook"));
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("B started", "Kept frame", "B frame", "Child frame", "Kept late", "B late",
                                   "Child late"));
}

TEST_F(CoreTest, ALoadInTheBackgroundWaitsForItsPermission) {
  Scene(R"(<object name="Old"/>)");
  Document::Define("scenes/Next", R"(<scene><object name="New" behaviour="Witness"/></scene>)");
  auto load = Scenes::LoadAsync("Next");
  load->allowActivation = false;
  Frames(3);
  EXPECT_FLOAT_EQ(load->progress, 0.9f);
  EXPECT_EQ(Scenes::Current(), "Test");
  load->allowActivation = true;
  Frame();
  EXPECT_TRUE(load->isDone);
  EXPECT_EQ(Scenes::Current(), "Next");
  EXPECT_FALSE(Object::FindByName("Old"));
  EXPECT_THAT(Diary(), ElementsAre("New created", "New enabled", "New started", "New frame", "New late"));
}

TEST_F(CoreTest, ObjectsAreCreatedWhenFirstSwitchedOnAndOnce) {
  Scene(R"(<object name="Off" active="false"> <object name="Inside" behaviour="Witness"/> </object>)");
  Frame();
  EXPECT_THAT(Diary(), ElementsAre());
  Find("Off").SetActive(true);
  EXPECT_THAT(Diary(), ElementsAre("Inside created", "Inside enabled"));
  Find("Off").SetActive(false);
  Find("Off").SetActive(true);
  EXPECT_THAT(Diary(), ElementsAre("Inside disabled", "Inside enabled"));
  Frame();
  Diary();
  Find<Witness>("Inside").SetEnabled(false);
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("Inside disabled"));
}

// Texts are written when everything has started, and again when they may be out of date.
TEST_F(CoreTest, WhatIsShownIsRefreshed) {
  struct Panel : Behaviour {
    void Started() override {
      Write(object().name + " started");
      if (object().name == "A") Object::Create("Made").Add<Panel>();
    }
    void Refreshed() override { Write(object().name + " refreshed"); }
    void Frame() override { Write(object().name + " frame"); }
  };
  Object::Create("A").Add<Panel>();
  Object::Create("B").Add<Panel>();
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("A started", "B started", "Made started", "A refreshed", "B refreshed",
                                   "Made refreshed", "A frame", "B frame", "Made frame"));
  Find("Made").DestroyNow();
  Find("B").SetActive(false);
  World::Refresh();
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("A refreshed", "A frame"));
  Find("B").SetActive(true);
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("B refreshed", "A frame", "B frame"));
}

TEST_F(CoreTest, WhatIsAddedByCodeIsCreatedAtOnceAndHasItsFirstFrameBeforeThePicture) {
  struct Late : Behaviour {
    void LateFrame() override {
      SetEnabled(false);
      Object::Create("Last").Add<Witness>();
    }
  };
  Actor::onFrame = [](Actor& actor) {
    Actor::onFrame = {};
    Object::Create("New", &actor.object()).Add<Witness>();
    Write("added");
  };
  MakeActor().object().Add<Late>();
  World::Step(0.01f, [] { Write("picture"); });
  EXPECT_THAT(Diary(),
              ElementsAre("New created", "New enabled", "added", "New started", "New frame", "Last created",
                          "Last enabled", "New late", "Last started", "Last frame", "picture"));
}

TEST_F(CoreTest, DestroyedObjectsLastUntilTheFrameIsOver) {
  auto& actor = MakeActor();
  Ref<Object> child = Object::Create("Child", &actor.object());
  child->Add<Witness>();
  Actor::onFrame = [](Actor& a) { a.object().Destroy(); };
  World::Step(0.01f, [&] { EXPECT_TRUE(child); });
  EXPECT_FALSE(child);
  EXPECT_THAT(Diary(), ElementsAre("Child created", "Child enabled", "Child started", "Child frame",
                                   "Child late", "Child disabled", "Child destroyed"));
  Ref<Actor> other = MakeActor();
  Actor::onFrame = [](Actor& a) {
    a.object().DestroyNow();
    a.SetEnabled(false);  // its memory outlives the callback
  };
  Frame();
  EXPECT_FALSE(other);
}

TEST_F(CoreTest, WhatIsSwitchedOnWhileItGoesIsGoneAllTheSame) {
  struct Stubborn : Behaviour {
    void Disabled() override { object().SetActive(false), object().SetActive(true); }
    void Destroyed() override { object().Add<Witness>(); }
    void Frame() override { Write("still there"); }
  };
  Object::Create("Ghost").Add<Stubborn>().object().DestroyNow();
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("Ghost created", "Ghost enabled", "Ghost destroyed"));
}

TEST_F(CoreTest, AnEmptyReferenceIsLoggedAndTheGameGoesOn) {
  Scene(R"(<object name="Main" behaviour="Actor"/> <object name="Next" behaviour="Witness"/>)");
  Actor::onFrame = [](Actor&) { Ref<Witness>()->Say("nothing"); };
  Diary();
  Frames(2);
  EXPECT_THAT(Diary(), ElementsAre("Next started", "Next frame", "Next late", "Next frame", "Next late"));
  EXPECT_TRUE(Logged("Actor on Main, Frame: empty reference to")) << Log::Lines().back();
  EXPECT_EQ(Log::Errors(), 1);  // not again in every frame
}

TEST_F(CoreTest, SequencesWaitInScaledTime) {
  auto& actor = MakeActor();
  actor.Run(actor.Steps());
  EXPECT_THAT(Diary(), ElementsAre("begins"));
  Clock::timeScale = 0;
  Seconds(1);
  EXPECT_THAT(Diary(), ElementsAre());
  Clock::timeScale = 1;
  Frames(29);
  EXPECT_THAT(Diary(), ElementsAre());
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("half a second", "inner begins"));
  World::Step(0.01f, [] { Write("picture"); });
  EXPECT_THAT(Diary(), ElementsAre("inner ends", "after inner", "picture", "end of frame"));
  Frames(3);
  Clock::timeScale = 2;
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("until"));
}

TEST_F(CoreTest, InAPauseWhatIsMarkedGoesOn) {
  Scene(R"(<object name="Menu" runsInPause="true"> <object name="Popup" behaviour="Actor"/> </object>
           <object name="Car" behaviour="Actor"/>)");
  Frame();
  std::map<std::string, float> passed;
  Actor::onFrame = [&](Actor& actor) { passed[actor.object().name] += Clock::deltaTime; };
  for (auto name : {"Popup", "Car"}) Find<Actor>(name).Run(Find<Actor>(name).Steps());
  Clock::timeScale = 0;
  Seconds(0.5f);
  EXPECT_THAT(Diary(), ElementsAre("begins", "begins", "half a second", "inner begins"));
  EXPECT_NEAR(passed["Popup"], 0.5f, 1e-3f);
  EXPECT_EQ(passed["Car"], 0);
  Find("Car").runsInPause = true;  // A wait that has begun goes on from where it stands.
  Seconds(0.4f);
  EXPECT_THAT(Diary(), ElementsAre("inner ends", "after inner", "end of frame"));
  Seconds(0.1f);
  EXPECT_THAT(Diary(), ElementsAre("half a second", "inner begins"));
}

TEST_F(CoreTest, EndsOfFramesComeInTheOrderOfWaiting) {
  auto &first = MakeActor(), &second = MakeActor();
  Clock::timeScale = 0;  // they go on in a pause
  first.Run(first.EndsOfFrames("a"));
  second.Run(second.EndsOfFrames("b"));
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("a1", "b1"));
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("a2", "b2"));
}

TEST_F(CoreTest, ASequenceEndsWithItsObject) {
  auto& actor = MakeActor();
  actor.Run(actor.EndsOfFrames("off"));
  actor.SetEnabled(false);  // the object counts, not the behaviour
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("off1"));
  actor.object().SetActive(false);
  actor.object().SetActive(true);
  Frame();
  int stopped = actor.Run(actor.EndsOfFrames("stopped"));
  actor.Stop(stopped);
  actor.Run(actor.SwitchesItselfOff());
  Frames(3);
  EXPECT_THAT(Diary(), ElementsAre("still runs"));

  auto& other = MakeActor();
  auto& child = Object::Create("Child", &other.object()).Add<Actor>();
  child.Run(child.Inner("child"));
  other.Run(other.Fails());
  other.Run(other.Catches());
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("child begins", "child ends", "caught"));
  EXPECT_TRUE(Logged("Actor on Actor, sequence: empty reference"));
  child.Run(child.Inner("gone"));
  other.object().DestroyNow();
  Frame();
  EXPECT_THAT(Diary(), ElementsAre("gone begins"));
}

TEST_F(CoreTest, PhysicsStepsFollowScaledTime) {
  struct Counter : Behaviour {
    int steps = 0;
    void PhysicsStep() override { ++steps; }
  };
  auto& counter = Object::Create("Counter").Add<Counter>();
  Seconds(1);
  EXPECT_EQ(counter.steps, 50);
  Clock::timeScale = 0.5f;
  Seconds(1);
  EXPECT_EQ(counter.steps, 75);
}

TEST_F(CoreTest, FilesRepeatUseAndFillIn) {
  Document::Define("UI/Card",
                   R"(<object name="Card"><object name="{part|Some}Icon" tag="{look|plain}"/></object>)");
  Scene(R"(<repeat each="Engine Tires" as="part" index="i">
             <use template="UI/Card" name="{part}" part="{part}" position="{10+i*5} 0 0" behaviour="Witness" friend="{part}Icon"/>
           </repeat>
           <repeat count="2"> <object name="Row{i+1}"/> </repeat>)");
  EXPECT_EQ(Log::Errors(), 0);
  EXPECT_EQ(Find("Tires").localPosition.x, 15);
  EXPECT_EQ(Find("TiresIcon").tag, "plain");
  EXPECT_EQ(Find<Witness>("Engine").friendOfMine, &Find("EngineIcon"));
  EXPECT_EQ(Find("Row2").SiblingIndex(), 3);

  auto card = Templates::Create("UI/Card", &Find("Row1"));
  EXPECT_EQ(card->name, "Card(Clone)");
  EXPECT_EQ(card->Parent(), &Find("Row1"));
  EXPECT_EQ(Templates::Create("UI/Nothing")->name, "Nothing(Clone)");
  EXPECT_TRUE(Logged("nothing is called UI/Nothing"));
}

TEST_F(CoreTest, HandlersAreFoundOutward) {
  Scene(
      R"(<object name="Outer" behaviour="Actor"><object name="Button"/></object> <object name="Elsewhere"/>)");
  Elements::Handler(Find("Button"), "Play(2); Actor.Play")(7);
  Elements::Handler(Find("Elsewhere"), "Actor.Play")(8);
  EXPECT_THAT(Diary(), ElementsAre("play 2", "play 7", "play 8"));
  Elements::Handler(Find("Elsewhere"), "Play")(9);
  EXPECT_TRUE(Logged("Elsewhere: nothing has a handler Play"));
}

TEST_F(CoreTest, FaultsInFilesAreToldWithTheirPlace) {
  class Wanting : public Behaviour {
   public:
    Wired<Object> door{this, "door"};
  };
  BehaviourClass::All()["Wanting"] = {
      "Wanting", [] { return std::make_unique<Wanting>(); }, {}, &typeid(Wanting)};
  struct {
    const char *xml, *message;
  } cases[] = {
      {"<object>\n<object>\n</objekt>", "scenes/Test.xml:3: "},
      {"\n<object behaviour='Nobody'/>", "scenes/Test.xml:2: no behaviour is called Nobody"},
      {"\n\n<object behaviour='Wanting' name='House'/>",
       "scenes/Test.xml:3: Wanting on House finds nothing called door"},
      {"\n<thing/>", "scenes/Test.xml:2: unknown element <thing>"},
      {"\n<use template='UI/Nowhere'/>", "scenes/Test.xml:2: nothing is called UI/Nowhere"},
      {"\n<object><object persist='true'/></object>",
       "scenes/Test.xml:2: only an outermost element can persist"},
      {"\n<object name='{i}'/>", "scenes/Test.xml:2: nothing is called {i}"},
  };
  Scene(R"(<object name="Old"/>)");
  for (auto& c : cases) {
    Log::Clear();
    Scene(c.xml);
    ASSERT_EQ(Log::Lines().size(), 1u) << c.xml;
    EXPECT_THAT(Log::Lines()[0], HasSubstr(c.message));
  }
}

TEST_F(CoreTest, CurvesFollowTheirTangents) {
  auto line = Curve::Linear({{0, 0}, {1, 10}, {3, 0}});
  EXPECT_FLOAT_EQ(line.Evaluate(0.5f), 5);
  EXPECT_FLOAT_EQ(line.Evaluate(2), 5);
  EXPECT_FLOAT_EQ(line.Evaluate(9), 0);
  Curve eased({{0, 0}, {1, 1}});
  EXPECT_FLOAT_EQ(eased.Evaluate(0.25f), 0.15625f);
}

TEST_F(CoreTest, ValuesReadAsTheirKind) {
  EXPECT_EQ(Value("#FF000080").As<Color>(), Color(1, 0, 0, 128 / 255.f));
  EXPECT_EQ(Value("1, 2 3").As<Vec3>(), Vec3(1, 2, 3));
  EXPECT_EQ(Value("true").As<bool>(), true);
  EXPECT_EQ(Value(0.1f).As<float>(), 0.1f);
  EXPECT_EQ(Value("-2.7").As<int>(), -2);
}
}  // namespace
