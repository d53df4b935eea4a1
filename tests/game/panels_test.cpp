/*
 * Checks the popups, the dark screen behind them, and the effects and particles of the menus. Most
 * tests enter a small scene written as markup, open panels through the static functions of
 * InstantiatePanel, let time pass and look the objects up by name. Popups, dark screen and the
 * flags in GMS have to agree at every step: what is on top, how dark it is and whether the camera
 * is covered. Many numbers depend on the clock, so the waits are chosen to land inside a certain
 * phase.
 */
#include "engine/graphics/particles.h"
#include "engine/ui/widgets.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/animated_text.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/effect_manager.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/my_ui_check_visibility.h"
#include "game/hub/shared/notices.h"
#include "game/presentation/instantiate_particles.h"
#include "game/save/mv2_saved_game.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;
using Panels = InstantiatePanel;

namespace {
struct PanelsTest : WorldTest {
  // Each test starts in a scene that has already cleared. Those that need other objects call Enter
  // or Scene again.
  PanelsTest() { Enter(); }
  // A scene as the player finds it once it has cleared.
  static void Enter(const std::string& name = "PanelsTest", const std::string& more = "") {
    Scene(
        R"(<object name="GMS" persist="true" behaviour="GMS"/><use template="scenes/parts/Popups"/>)" + more,
        name);
    // The opening takes about a second, so 1.1 s leaves it finished with a little to spare.
    Seconds(1.1f);
  }
  static Object& Black() { return Find("BlackScreen"); }
  // An inactive screen counts as clear, whatever alpha its image still has.
  static float Dim() { return Black().activeInHierarchy() ? Find<Image>("BlackScreen").color.a : 0; }
  // The later sibling is drawn on top. Under different parents the order says nothing, so the
  // answer is false then.
  static bool IsInFront(const Object& one, const Object& other) {
    return one.Parent() == other.Parent() && one.SiblingIndex() > other.SiblingIndex();
  }
};

// What holds for each popup, whatever it is: one object, in front, made again after a scene change.
TEST_F(PanelsTest, EveryPopupComesGoesAndComesAgain) {
  GMS::isWeekEnd = GMS::megaSaleOn = true;  // Otherwise their offers close at once.
  MainMenu::menuLadder = true;              // Some of them speak of the event.
  for (auto* popup : Panels::All()) {
    // Popups without a template are passed over here. What they do is tested by
    // APopupWithoutATemplateChangesNothing.
    if (!Document::Exists(popup->path)) continue;
    if (popup == &Panels::resultsDetailPanel) continue;  // tells about a race that was driven
    if (popup == &Panels::multiplayerWaitPanel || popup->traits & Popup::kAlone) continue;  // only online
    SCOPED_TRACE(popup->path);
    // Starts from a hidden popup, whatever the ones before it have left open.
    popup->Hide();
    EXPECT_FALSE(*popup);
    popup->Show();
    ASSERT_TRUE(popup->IsActive());
    Object* first = popup->Get();
    popup->Show();
    Seconds(0.1f);
    // Showing an open popup again keeps its object, unless the popup is marked to be made fresh
    // each time.
    EXPECT_TRUE(popup->traits & Popup::kFresh || popup->Get() == first);
    EXPECT_EQ((*popup)->SiblingIndex(), int((*popup)->Parent()->Children().size()) - 1);
    // Each trait stands for one visible consequence, and the checks work both ways: a popup
    // without the trait must not cause it either.
    EXPECT_EQ(Dim() > 0, bool(popup->traits & Popup::kDims));
    EXPECT_EQ(GMS::cameraCheck, bool(popup->traits & Popup::kHides));
    EXPECT_EQ(Panels::IsAPanelActive(), bool(popup->traits & Popup::kCounts));
    popup->Hide();
    EXPECT_FALSE(popup->IsActive());
    EXPECT_FALSE(GMS::cameraCheck);
    // Puts the time scale back, so that the next second really passes even if the popup has
    // changed it.
    Clock::timeScale = 1;
    Seconds(1);
    EXPECT_EQ(Dim(), 0);
    popup->Show();
    // A popup of the kind that shows once must stay away the second time.
    EXPECT_EQ(popup->IsActive(), !(popup->traits & Popup::kOnce));
    popup->Hide();
    Clock::timeScale = 1;
    Seconds(1);
  }
  Panels::InstantiateConnectionPanel();
  Enter("Another");
  // The scene change destroyed the panel, and the static popup must notice that instead of
  // pointing to the old object.
  EXPECT_FALSE(Panels::connectionPanel);
  Panels::InstantiateConnectionPanel();
  EXPECT_EQ(Panels::connectionPanel->Parent(), &Find("MaskLastSibling"));
  EXPECT_EQ(Log::Errors(), 0);
}

TEST_F(PanelsTest, WhatLiesBelowAPopupComesBackWithTheDim) {
  Panels::InstantiateUpdatePanel();
  Seconds(1);
  UpdatePanel::inst->Accept();  // offline
  EXPECT_TRUE(GMS::openConnection);
  // From back to front: update panel, dark screen, connection panel. There is one dark screen, and
  // it moves to just behind the topmost popup.
  EXPECT_TRUE(IsInFront(*Panels::connectionPanel, Black()));
  EXPECT_TRUE(IsInFront(Black(), *Panels::updatePanel));

  ConnectionPanel::inst->Accept();
  EXPECT_TRUE(IsInFront(*Panels::updatePanel, Black()));
  EXPECT_FLOAT_EQ(Dim(), 0.8f);
  EXPECT_TRUE(GMS::cameraCheck);
  // A fade that was started by mistake would show by now.
  Seconds(2);
  EXPECT_FLOAT_EQ(Dim(), 0.8f);
  UpdatePanel::inst->CloseUpdate();
  Seconds(1);
  EXPECT_EQ(Dim(), 0);
  EXPECT_FALSE(GMS::cameraCheck);
  EXPECT_FALSE(GMS::openUpdate);
}

TEST_F(PanelsTest, TheArrowsOfAListFollowItsRowsInTheSameFrame) {
  // Two rows of 80 don't fit into a list 100 high, so the arrow shows. With one row hidden the
  // other fits, and the arrow must go within a single frame.
  Enter("List", R"(<canvas><scroll name="list" size="200 100"><group name="first" size="200 80"/>
                   <group name="second" size="200 80"/></scroll></canvas>)");
  Object& down = Find("downPanel");
  EXPECT_TRUE(down.activeSelf());
  Object& second = Find("second");
  second.SetActive(false);
  Frame();
  EXPECT_FALSE(down.activeSelf());
  second.SetActive(true);
  Frame();
  EXPECT_TRUE(down.activeSelf());
}

TEST_F(PanelsTest, APopupThatClosesWhileTheScreenDimsDarkensItNoFurther) {
  Panels::InstantiateQuitGamePanel();
  Seconds(0.3f);
  float dim = Dim();
  // The dim grows by about 1 per second, so closing after 0.3 s catches it well before its full
  // 0.8.
  EXPECT_NEAR(dim, 0.3f, 0.03f);
  QuitGamePanel::inst->CancelQuitGame();
  Frame();
  EXPECT_LT(Dim(), dim);
}

TEST_F(PanelsTest, APopupDuringTheOpeningHoldsTheScreenBack) {
  // Calls Scene and not Enter, which would wait until the opening is over.
  Scene(R"(<use template="scenes/parts/Popups"/>)", "Opening");
  Seconds(0.5f);
  EXPECT_FALSE(BlackScreen::isFinish);
  EXPECT_NEAR(Dim(), 0.5f, 0.02f);
  Panels::InstantiateQuitGamePanel();
  // The opening would have ended long ago. It goes on only once the popup is closed.
  Seconds(3);
  EXPECT_FALSE(BlackScreen::isFinish);
  QuitGamePanel::inst->CancelQuitGame();
  Seconds(1);
  EXPECT_TRUE(BlackScreen::isFinish);
}

TEST_F(PanelsTest, InAPauseTheDimIsThereAtOnceAndGoesAtOnce) {
  GMS::pause = true;
  Panels::InstantiatePausePanel();
  // With the time scale at 0 no fade can advance, so the dim has to jump to its final value and
  // back.
  Clock::timeScale = 0;
  Panels::InstantiateConnectionPanel();
  EXPECT_FLOAT_EQ(Dim(), 0.8f);
  Panels::InstantiateInformationPanel("Over the pause menu", 1);
  EXPECT_EQ(Panels::informationPanel->Parent(), &Find("CanvasPause"));
  InformationPanel::inst->AcceptButton();
  Panels::DisableConnectionPanel();
  Frame();
  EXPECT_EQ(Dim(), 0);

  GMS::pause = false;
  Clock::timeScale = 1;
  Panels::updatePanel.Show();
  Panels::quitRacePanel.Show();  // on the pause menu's canvas
  // The quit panel sits on another canvas, and IsInFront demands the same parent. So the dark
  // screen has to move over there, and back to the update panel afterwards.
  EXPECT_TRUE(IsInFront(*Panels::quitRacePanel, Black()));
  Panels::quitRacePanel.Hide();
  EXPECT_TRUE(IsInFront(*Panels::updatePanel, Black()));
  Panels::updatePanel.Hide();
  Panels::InstantiateInformationPanel("After it", 1);
  EXPECT_EQ(Panels::informationPanel->Parent(), &Find("MaskLastSibling"));
}

TEST_F(PanelsTest, TheMessageBoxHasTheButtonsItIsAskedFor) {
  auto& box = InformationPanel::inst;
  Panels::InstantiateInformationPanel("Working", 0);
  // Without buttons the box can't be dismissed by the player, so the back key must do nothing.
  box->AcceptButton();  // the back key
  EXPECT_TRUE(GMS::openInformation && Panels::informationPanel.IsActive());

  Panels::InstantiateInformationPanel("Not saved", "Don't tell me again", 1);
  EXPECT_TRUE(Find("cancelButton").activeInHierarchy());
  // Accepting only closes the box. The choice not to be asked again belongs to the cancel button,
  // which the next part presses.
  box->AcceptButton();
  EXPECT_FALSE(GMS::openInformation || Panels::informationPanel.IsActive());
  EXPECT_FALSE(MV2SavedGame::dontAskAgainForErrors);

  Panels::InstantiateInformationPanel("Not saved", "Don't tell me again", 1);
  box->CancelButton();
  EXPECT_TRUE(MV2SavedGame::dontAskAgainForErrors);

  Panels::InstantiateInformationPanel("Done", 1);
  EXPECT_FALSE(Find("cancelButton").activeInHierarchy());
  EXPECT_TRUE(Find("acceptButton").activeInHierarchy());
}

TEST_F(PanelsTest, APopupWithoutATemplateChangesNothing) {
  Popup missing("UI/NoSuchPanel", Popup::kPopup);
  missing.Show();
  EXPECT_FALSE(missing);
  EXPECT_FALSE(GMS::cameraCheck);
  EXPECT_EQ(Dim(), 0);
}

// ---------------------------------------------------------------- effects

TEST_F(PanelsTest, EffectsPlayOneAfterAnotherAndLeaveThingsAsTheyWere) {
  Enter("Effects", R"(<canvas><panel name="Box" at="100 100" size="100 50" scale="2"
      behaviour="SimpleEffectManager" effectsList="Wait CaseIn Pulse"/></canvas>)");
  auto& box = Find("Box");
  auto effects = box.Get<SimpleEffectManager>();
  // Together with the wait in Enter 1.4 s have passed, so the whole list has played and the scale
  // is back at 2.
  Seconds(0.3f);
  EXPECT_FALSE(effects->IsPlaying());
  EXPECT_EQ(box.localScale, Vec3(2));
  // Switching the manager off and on starts the list again from the wait.
  effects->SetEnabled(false);
  effects->SetEnabled(true);
  // The first look falls into CaseIn, which makes the box smaller, the next one into Pulse, which
  // makes it larger.
  Seconds(0.55f);
  EXPECT_LT(box.localScale.x, 2);
  Seconds(0.3f);
  EXPECT_GT(box.localScale.x, 2.05f);
  // Hiding the box in the middle of the pulse must restore its scale, or it would keep the size of
  // that moment.
  box.SetActive(false);
  EXPECT_EQ(box.localScale, Vec3(2));

  // Nothing plays before it is to be seen.
  box.rectangle->anchoredPosition = {-1280, 0};
  box.SetActive(true);
  Seconds(1);
  EXPECT_EQ(box.localScale, Vec3(2));
  box.rectangle->anchoredPosition = {-150, 0};
  // The box is smaller after the same 0.55 s as before, so the list began when it came into view
  // and not when it was activated.
  Seconds(0.55f);
  EXPECT_LT(box.localScale.x, 2);
}

// `to` is a distance and not a target: a start of 10 with a `to` of 100 is at 60 half way. A step
// counts per frame, so 30 frames of 1 make 30, and a curve multiplies it: 60 times 0.25 is 15.
TEST_F(PanelsTest, EffectsMoveEachAxisInItsOwnWay) {
  const struct {
    const char* position;
    Vec3 halfWay;
  } cases[] = {{R"(from="50 0 0" to="100 40 0")", {50, 20, 0}},  // Without a curve `from` doesn't count.
               {R"(from="50 0 0" to="100 40 0" curve="0 0 1 1")", {75, 20, 0}},
               {R"(to="100 40 8" axes="yz")", {0, 20, 4}},
               {R"(to="100 40 8" curveX="0 1 1 1" curveZ="0 2 1 2")", {100, 20, 8}},  // No overshoot.
               {R"(start="10 10 10" to="100 0 0")", {60, 10, 10}},
               {R"(step="1" axes="x")", {30, 0, 0}},
               {R"(step="2" axes="xy" curveY="0 0.25 1 0.25")", {60, 15, 0}}};
  for (auto& [position, halfWay] : cases) {
    // The effect must be defined before the scene, which refers to it by name.
    Effect::Define(std::string(R"(<effect name="Tried"><position )") + position + "/></effect>");
    Scene(R"(<object name="Box" behaviour="SimpleEffectManager" effectsList="Tried"/>)", "Axes");
    Frames(30);
    EXPECT_LT(glm::length(Find("Box").localPosition - halfWay), 0.01f) << position;
  }
}

TEST_F(PanelsTest, ADisabledManagerKeepsItsPlaceAndALoopGoesRound) {
  Effect::Define(R"(<effect name="Right"><position to="60 0 0"/></effect>
                    <effect name="Up" delay="0.5" action="3"><position to="0 60 0"/></effect>)");
  Scene(R"(<object name="Box" behaviour="SimpleEffectManager" effectsList="Right Up" playOnStart="false"
                   resetOnDisable="false" loop="true" playOnStartEffect="7"/>)",
        "Looping");
  auto& place = Find("Box").localPosition;
  auto& effects = Find<SimpleEffectManager>("Box");
  effects.Play(2);
  EXPECT_FALSE(effects.IsPlaying());
  effects.Play(0);
  Seconds(0.5f);
  effects.SetEnabled(false);
  Seconds(1);
  effects.SetEnabled(true);
  // Half a second before the pause and a quarter after it make 0.75 of 60, which is 45. The second
  // spent disabled doesn't count.
  Seconds(0.25f);
  EXPECT_NEAR(place.x, 45, 0.1f);
  // The first effect needs 0.25 s more. The other 3.25 s hold two rounds of the second one, each
  // 0.5 s of delay and 1 s of movement, so y reaches 120. The third round is still in its delay.
  Seconds(3.5f);
  EXPECT_EQ(place, Vec3(60, 120, 0)) << "the loop repeats only the last effect";
  EXPECT_TRUE(Logged("Action number is higher than the actual action listed on gameObject Box"));
  effects.Play(0);
  EXPECT_EQ(place, Vec3(0));

  // Loading writes only what the definition names, so a start set beforehand survives.
  Effect copy;
  copy.channels[Effect::kPosition].start.x = 5;
  Effect::Named("Up")->Load(copy);
  EXPECT_TRUE(copy.delay == 0.5f && copy.channels[Effect::kPosition].start.x == 5);
}

TEST_F(PanelsTest, AShineSweepsOverItsButtonEveryTwoSeconds) {
  Scene(R"(<canvas><button name="Go" shine="true" behaviour="UI_ButtonControlScript"/></canvas>)", "Shine");
  auto& offset = Find<Image>("Go").material->vectors["_Fire"];
  // The waits add up to 1.9, 2.15, 2.4 and 4.45 s: before the first sweep, within it, after it,
  // and within the second one.
  for (auto [seconds, expected] : {std::pair{1.9f, 0.f}, {0.25f, 0.5f}, {0.25f, 0.f}, {2.05f, 0.45f}}) {
    Seconds(seconds);
    EXPECT_NEAR(offset.x, expected, 0.15f);
  }
}

TEST_F(PanelsTest, APanelThatFormsIsThereAtOnceInAPause) {
  Enter("Forming", R"(<canvas><panel name="Box" at="0 0" size="100 50" dissolve="0" behaviour="EffectManager"
      effectsList="PanelCover PanelForm"><group name="Content" alpha="1"/></panel></canvas>)");
  auto& box = Find("Box");
  auto content = Find("Content").Get<CanvasGroup>();
  EXPECT_EQ(content->alpha, 1);
  // Hiding the panel makes its content transparent at once, so it can form again when it returns.
  box.SetActive(false);
  EXPECT_EQ(content->alpha, 0);
  box.SetActive(true);
  Seconds(0.25f);
  EXPECT_GT(content->alpha, 0);
  EXPECT_LT(content->alpha, 1);
  box.SetActive(false);
  // In a pause the content must be there without any time passing, or the menu would stay empty.
  GMS::pause = true;
  box.SetActive(true);
  EXPECT_EQ(content->alpha, 1);
}

TEST_F(PanelsTest, CornersDecideWhatIsToBeSeen) {
  Enter("Corners", R"(<canvas>
      <group name="Inside" at="0 10" size="100"/> <group name="OneCorner" at="1200 700" size="100"/>
      <group name="Edge" at="1280 0" size="100"/> <group name="Touching" at="1180 0" size="100"/></canvas>)");
  struct {
    const char* name;
    bool visible, fully;
  } cases[] = {
      {"Inside", true, true}, {"OneCorner", true, false}, {"Edge", false, false}, {"Touching", true, false}};
  // The canvas is 1280 wide. The group from 1180 to 1280 ends exactly on the border and isn't
  // fully visible, and the one that begins at 1280 isn't visible at all.
  for (auto& c : cases) {
    EXPECT_EQ(MyUICheckVisibility::IsVisibleFrom(Find(c.name).rectangle), c.visible) << c.name;
    EXPECT_EQ(MyUICheckVisibility::IsFullyVisibleFrom(Find(c.name).rectangle), c.fully) << c.name;
  }
}

TEST_F(PanelsTest, ATextAppearsLetterByLetter) {
  Enter("Letters",
        R"(<canvas><text name="Line" text="abcdefghij" behaviour="AnimatedText" speed="10"/></canvas>)");
  auto line = Find("Line").Get<Text>();
  auto letters = Find("Line").Get<AnimatedText>();
  letters->ResetAnimation();
  letters->PlayAnimation(0.2f);
  Seconds(0.1f);
  EXPECT_EQ(line->maxVisibleCharacters, 0);
  // By now 0.73 s have passed. Without the delay of 0.2 s that leaves 0.53 s, which at 10 letters
  // per second makes five whole letters.
  Seconds(0.63f);
  EXPECT_EQ(line->maxVisibleCharacters, 5);
  Seconds(1);
  EXPECT_FALSE(letters->IsPlaying());
  // Once finished, the limit lies above the ten letters of the text, so nothing is cut off.
  EXPECT_GT(line->maxVisibleCharacters, 10);
}

TEST_F(PanelsTest, EffectsAppearAtTheirControlAndTheSparkleIsReused) {
  Enter(
      "Effects",
      R"(<canvas><group name="A" at="100 600" size="100"/><group name="B" at="500 100" size="100"/></canvas>)");
  auto& particles = *InstantiateParticles::inst;
  particles.InstantiateShiftParticles(Find("A"), {1, 0, 0});
  particles.InstantiateBoostParticles(Find("A"));
  particles.InstantiateBoostParticles(Find("B"));
  particles.InstantiateBoughtWithMedalParticles(Find("B"), true);
  particles.InstantiateStarParticles(Find("B"));
  particles.InstantiateUpgradeBoughtParticles(Find("B"));
  particles.InstantiateZoneUnlockParticles(Find("B"), {0, 1, 0});
  particles.InstantiateRefreshGMS(Find("B"));
  Frames(2);
  for (std::string name : {"ShiftParticles", "BoostParticles", "BoughtWithGoldMedal", "StarParticles",
                           "GarageUpgradeBoughtParticles", "ZoneUnlockParticles", "GMSRefreshParticles"}) {
    auto& effect = Find(name + "(Clone)");
    // The centre of B is at 550 from the left and 150 from the top. The particles are measured
    // from the bottom of a canvas 720 high, which gives 570.
    EXPECT_LT(glm::distance(Vec2(Particles::OnCanvas(effect)[3]), Vec2(550, 570)), 0.1f) << name;
    EXPECT_TRUE(effect.Get<Particles>()->isPlaying()) << name;
  }
  EXPECT_FLOAT_EQ(Find<Particles>("ShiftParticles(Clone)").color.g, 0.92f);
  Seconds(4);
  EXPECT_TRUE(Find("B").Children().empty()) << "they remove themselves";
}

TEST_F(PanelsTest, TheTopBarCountsInWhatArrives) {
  Enter(
      "Bar",
      R"(<canvas><group name="Reward" at="100 600" size="100"/><use template="UI/GMSMainPanel"/></canvas>)");
  Seconds(2);
  for (bool isOnline : {false, true}) {
    GMS::isMultiPlayer = isOnline;
    auto& particles = *InstantiateParticles::inst;
    // Both kinds fly under the same object name. Only the panel in which they arrive tells them
    // apart.
    isOnline ? particles.InstantiateMVParticles(Find("Reward"))
             : particles.InstantiateCurrencyParticles(Find("Reward"));
    EXPECT_EQ(Find("CurrencyParticles(Clone)").Parent()->name, "GMSMainSubPanel");
    // Long enough for the flight to end and the sparkle to start in the panel, but short enough
    // that it hasn't removed itself yet.
    Seconds(0.9f);
    EXPECT_TRUE(Find(isOnline ? "RankingPanel" : "CurrencyPanel").Find("GMSRefreshParticles(Clone)"));
  }
}

TEST_F(PanelsTest, CoinsReachTheTopBarInTime) {
  Enter("Coins", R"(<canvas><group name="Reward" at="100 600" size="100"/>
      <group name="CurrencyPanel" at="1000 12" size="100"/></canvas>)");
  InstantiateParticles::inst->InstantiateCurrencyParticles(Find("Reward"));
  // The coins are still in flight after 0.3 s and must be gone after a full second.
  Seconds(0.3f);
  EXPECT_TRUE(Object::FindByName("CurrencyParticles(Clone)"));
  Seconds(0.7f);
  EXPECT_FALSE(Object::FindByName("CurrencyParticles(Clone)"));
}
}  // namespace
