/*
 * Tests the game's online services against a web server that the test itself owns, and the
 * platform's services through small replacements for the clock, the shop, the gallery, sharing and
 * consent. A typical test tells the server what to answer for each path, calls Check, which plays
 * frames in real time until the three checks have ended, and then reads the results from GMS and
 * counts the requests. The consent tests answer the dialog in code and look at the stored
 * preferences and at what was granted. Replacements are installed with Use and must be taken out
 * before they go out of scope.
 */
#include <chrono>
#include <thread>

#include "engine/scene/templates.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/presentation/game_sounds.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/camera_check.h"
#include "game/services/check_for_internet_script.h"
#include "game/services/image_helpers.h"
#include "game/services/mv2_mobile_services.h"
#include "game/services/mv2_privacy_policy.h"
#include "game/services/privacy_policy_panel.h"
#include "game/services/share_screenshot_panel.h"
#include "game/services/user_reporting_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "platform/analytics.h"
#include "platform/clock.h"
#include "platform/consent.h"
#include "platform/mobile_services.h"
#include "platform/payments.h"
#include "platform/photo_gallery.h"
#include "platform/problem_reports.h"
#include "platform/remote_settings.h"
#include "platform/sharing.h"
#include "tests/support/web_server.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;
using platform::Web, platform::Consent;

struct Services : WorldTest {
  WebServer server;
  const std::string probe = "/request/checkconnectivity/deadend.txt", day = "/request/gettime/day.php";
  const std::string backUp = "/backup", settings = "/settings.json";
  int raised = 0;

  Services() { setenv("MV2_HOST", server.address.c_str(), 1); }

  // The web takes real time.
  template <class Condition>
  static void Wait(const Condition& condition) {
    // Gives up without a word after 5000 rounds, so a caller has to check the condition or its
    // effect afterwards. The pause leaves the web time to answer between two frames.
    for (int i = 0; i < 5000 && !condition(); ++i)
      Frame(), std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

  // The checks of one scene change, however they end; how long they took.
  float Check(const std::string& scene = "MainMenu") {
    // The scene is built on the first call of a test and its persistent object serves the later
    // ones, for which the scene argument merely sets the logo flag. The listener is added here
    // too, because adding it on each call would count one event several times.
    if (!CheckForInternetScript::inst) {
      Scene(
          R"(<object name="Services" behaviour="CheckForInternetScript HandleRemoteSettings" persist="true"/>)",
          scene);
      CheckForInternetScript::internetIsAvailable.Add([this] { ++raised; });
    }
    GMS::logoScene = scene == "LogoScene";
    GMS::checkForInternetBackUp = server.address + backUp;
    auto start = std::chrono::steady_clock::now();
    auto passed = [&] {
      return std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count();
    };
    CheckForInternetScript::inst->CheckForInternet();
    auto isDone = [] {
      return CheckForInternetScript::checkingDone && CheckForInternetScript::checkingWeekEndDone &&
             CheckForInternetScript::checkingRemoteSettingsDone;
    };
    // Starting the checks has to clear the three flags at once. Otherwise those of the previous
    // check would end the loop below before any answer had come.
    EXPECT_FALSE(isDone());
    while (!isDone() && passed() < 10) {
      Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return passed();
  }
};
using Reply = WebServer::Reply;

TEST_F(Services, OnlineWhenEitherAddressAnswers) {
  struct {
    const char* what;
    Reply probe, backUp;
    bool isOnline;
  } cases[] = {{"both", {200, "ok"}, {200, "ok"}, true},
               {"only the second", {500, "broken"}, {200, "<html>"}, true},
               {"neither", {404, ""}, {503, ""}, false},
               {"nonsense", {200, "", Reply::kNonsense}, {200, "", Reply::kNonsense}, false},
               {"a flood", {200, std::string(200000, 'x')}, {404, ""}, false}};
  // A status of 200 from either address is enough, even with a web page as its body, but an answer
  // that is not proper HTTP or is far too long counts as a failure. The event has to be raised
  // once when online and not at all when offline.
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    server.Say(probe, c.probe);
    server.Say(backUp, c.backUp);
    raised = 0;
    EXPECT_LT(Check(), 2);
    EXPECT_EQ(GMS::internetConnection, c.isOnline);
    EXPECT_EQ(raised, c.isOnline);
  }
  EXPECT_EQ(server.Asked(backUp), 4) << "asked only when the game's own host fails";
}

TEST_F(Services, SilenceEndsInTime) {
  for (auto& path : {probe, backUp, day, settings}) server.Say(path, {200, "", Reply::kSilence});
  // This compares the wait that the game really uses, so it must stand before the line that
  // shortens it.
  EXPECT_LT(2 * Web::longestWait, CheckForInternetScript::graceTime) << "one address after the other";
  Web::longestWait = 0.5f;
  // Two silent addresses in turn take 2 * 0.5 = 1 second. The day and the settings are silent as
  // well, but the whole check must still end within 1.4 seconds.
  EXPECT_NEAR(Check(), 1, 0.4f);
  EXPECT_FALSE(GMS::internetConnection);
}

TEST_F(Services, WithoutAHostTheDesktopAnswersAndANewDayRenewsTheDailyOffers) {
  struct Tuesday : platform::UtcClock {
    double Now() const override { return 1756814400; }  // 2 September 2025
  } tuesday;
  platform::UtcClock::Use(&tuesday);
  setenv("MV2_HOST", "", 1);
  MyTimeManager::hasTimeAvailable = GMS::dailyOfferMedalAlreadyCheckedInApp = true;
  // Both are values that the check has to replace: the day of the month becomes 2, and the days
  // remaining become 4, counted down from 7 on a Saturday to 1 on a Friday.
  GMS::lastDailyOfferDay = 20, GMS::lastTimeDaysRemaining = 1;
  Check();
  EXPECT_TRUE(GMS::internetConnection && GMS::remoteSettingsHasBeenCompleted && GMS::hasTriedToCheckToday);
  EXPECT_EQ(GMS::today, "Tuesday");
  EXPECT_EQ(server.Asked(backUp), 0);
  EXPECT_EQ(Preferences::GetInt("LastDailyOfferDay"), 2);
  EXPECT_EQ(Preferences::GetInt("LastTimeDaysRemaining"), 4);
  // Reads the flag, which the new day must have cleared, and sets it again in the same step. The
  // second check on the same day then has to leave it set.
  EXPECT_FALSE(std::exchange(GMS::dailyOfferMedalAlreadyCheckedInApp, true));
  Check();
  EXPECT_TRUE(GMS::dailyOfferMedalAlreadyCheckedInApp) << "it is still the same day";
  platform::UtcClock::Use(nullptr);
}

TEST_F(Services, WhileOnlineNothingIsAskedAgain) {
  server.Say(probe, {200, ""});
  server.Say(day, {200, "Monday"});
  Check();
  // Has to send nothing, because the connection is there. The two requests counted at the end are
  // the one from Check and the one from the panel's button.
  CheckForInternetScript::inst->CheckForInternetAndWeekEndOnly();
  GMS::internetConnection = false;
  // Cleared by hand to show that the button takes another path than Check: it restores the
  // connection but leaves this flag alone.
  CheckForInternetScript::checkingDone = false;
  Templates::Create("UI/ConnectionPanel")->Get<ConnectionPanel>()->Accept();  // "Try again", it says.
  Wait([] { return GMS::internetConnection; });
  EXPECT_TRUE(GMS::internetConnection);
  EXPECT_FALSE(CheckForInternetScript::checkingDone);
  EXPECT_EQ(server.Asked(probe), 2);
}

struct OpenShop : platform::Payments {
  OpenShop() { state = kReady; }
};

TEST_F(Services, TheDayOpensTheWeekEnd) {
  OpenShop shop;
  platform::Payments::Use(&shop);
  MyTimeManager::hasTimeAvailable = true;
  // One more than the 600 with which RemoteSettingsReachTheGame expects no sale.
  GMS::totalTimePlayed = 601;
  GMS::daysRemaining = 3;
  // The order of the cases matters. The lower-case name and the one with a line break come after
  // Friday, so their 1 is the value that Friday left: a day that isn't recognised keeps the count
  // but still resets the challenge. A failed request resets nothing.
  struct {
    Reply reply;
    bool isWeekEnd, offers, resets;
    int daysRemaining;
  } cases[] = {{{200, "Saturday"}, true, true, false, 7},  {{200, "Sunday"}, true, true, false, 6},
               {{200, "Monday"}, false, false, true, 5},   {{200, "Friday"}, false, false, true, 1},
               {{200, "saturday"}, false, false, true, 1}, {{200, "Saturday\n"}, false, false, true, 1},
               {{500, "Saturday"}, false, false, false, 1}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.reply.body);
    server.Say(day, c.reply);
    GMS::openWeekEndOffer = false;
    GMS::weekEndChallengeDone = true;
    Check();
    EXPECT_EQ(GMS::isWeekEnd, c.isWeekEnd);
    EXPECT_EQ(GMS::openWeekEndOffer, c.offers);
    EXPECT_EQ(GMS::weekEndChallengeDone, !c.resets);
    EXPECT_EQ(GMS::daysRemaining, c.daysRemaining);
  }
  server.Say(day, {200, "Monday"});
  // The week-end ends while a race is on. The check itself must leave the challenge alone, and the
  // first frame after the race has to clear it.
  GMS::weekEndChallengeDone = MainMenu::menuWeekEnd = GMS::race = true;
  Check();
  EXPECT_TRUE(GMS::weekEndChallengeDone) << "a race over midnight still counts";
  GMS::race = false;
  Frame();
  EXPECT_FALSE(GMS::weekEndChallengeDone || MainMenu::menuWeekEnd) << "back on the map it is over";
  server.Say(day, {200, "Saturday"});
  GMS::weekEndSaleAlreadyShownForNow = true;
  Check();
  EXPECT_TRUE(GMS::isWeekEnd && !GMS::openWeekEndOffer);
  platform::Payments::Use(nullptr);
}

TEST_F(Services, TheDayOfTheMonthIsTakenOnceThereIsATime) {
  struct Calendar : platform::UtcClock {
    int day = 1;
    // Day 20089 since 1970 is 1 January 2025, so day = 1 gives that date at one in the morning,
    // and 31 gives the last of the month.
    double Now() const override { return 86400. * (20088 + day) + 3600; }  // January 2025
  } calendar;
  platform::UtcClock::Use(&calendar);
  Check();
  auto& checker = *CheckForInternetScript::inst;
  // Weeks are counted in sevens from the first of the month, and the fourth takes the rest: 7 is
  // in week 1, 8 in week 2, and 31 in week 4, though (31 - 1) / 7 + 1 would be 5.
  for (auto [day, week] : {std::pair{7, 1}, {8, 2}, {21, 3}, {22, 4}, {31, 4}}) {
    calendar.day = day;
    GMS::day = 0;
    MyTimeManager::hasTimeAvailable = false;
    checker.CheckForDay();
    EXPECT_EQ(GMS::day, 0);
    MyTimeManager::hasTimeAvailable = true;
    checker.CheckForDay();
    EXPECT_EQ(GMS::day, day);
    EXPECT_EQ(GMS::weekNumber, week);
  }
  platform::UtcClock::Use(nullptr);
}

TEST_F(Services, TheServersTimeCorrectsTheClockButALogInPagesDoesNot) {
  const double before = platform::UtcClock::Get().Now();
  const std::string date = "Date: Wed, 01 Jan 2031 12:00:00 GMT\r\n";
  for (auto& path : {probe, backUp, day, settings})
    server.Say(path, {200, "<html>Welcome to the hotel</html>", Reply::kPlain, date});
  Check();
  EXPECT_NEAR(platform::UtcClock::Get().Now(), before, 10);
  // The Date header is the same as before and only the body for the day has changed, from a web
  // page to the name of a weekday. So it is the body that decides whether the time is taken over.
  server.Say(day, {200, "Wednesday", Reply::kPlain, date});
  Check();
  EXPECT_NEAR(platform::UtcClock::Get().Now(), 1925035200, 10);
}

TEST_F(Services, RemoteSettingsReachTheGame) {
  OpenShop shop;
  platform::Payments::Use(&shop);
  GMS::totalTimePlayed = 601;
  server.Say(
      settings,
      {200,
       R"({"MultiplayerAvailable": true, "MultiplayerCreateRoomTimeOut": 12.5, "FixedMultiplayerRegionIndex": 3,
                                 "version": "9.5", "megaSale": true})"});
  Check();
  EXPECT_TRUE(GMS::remoteSettingsHasBeenCompleted && GMS::multiplayerAvailable);
  EXPECT_EQ(GMS::multiplayerRoomCreateTimeout, 12.5f);
  EXPECT_EQ(GMS::multiplayerRoomJoinTimeout, 60);
  EXPECT_EQ(GMS::fixedMultiplayerRegionIndex, 3);
  EXPECT_TRUE(GMS::openUpdate && GMS::megaSaleOn && GMS::openMegaSaleOffer);

  // Lowered so that a broken answer that opened an offer again would be noticed.
  GMS::openUpdate = GMS::openMegaSaleOffer = false;
  // Four ways to fail: an error status with valid JSON, JSON that breaks off, valid JSON that is
  // not an object, and an answer that is not HTTP.
  for (Reply broken : {Reply{500, "{}"}, {200, "[1, 2"}, {200, "[1]"}, {200, "", Reply::kNonsense}}) {
    server.Say(settings, broken);
    Check();
    EXPECT_TRUE(!GMS::remoteSettingsHasBeenCompleted && GMS::multiplayerAvailable && GMS::megaSaleOn)
        << "the last ones stay";
    EXPECT_FALSE(GMS::openUpdate || GMS::openMegaSaleOffer);
  }

  // Well-formed JSON with unusable values. A number as version falls back to the game's own, a
  // text as megaSale counts as false, 1e300 fits no int and gives 0, and the negative time-out is
  // raised to at least 10. Of the settings left out, the create time-out keeps its 12.5, while
  // multiplayer is switched off.
  server.Say(settings, {200, R"({"version": 7, "megaSale": "yes", "FixedMultiplayerRegionIndex": 1e300,
                                 "MultiplayerRoomJoinTimeOut": -1})"});
  GMS::openMegaSaleOffer = true;
  Check();
  EXPECT_FALSE(GMS::multiplayerAvailable || GMS::megaSaleOn || GMS::openMegaSaleOffer);
  EXPECT_EQ(GMS::multiplayerRoomCreateTimeout, 12.5f);
  EXPECT_GE(GMS::multiplayerRoomJoinTimeout, 10) << "no session could begin";
  EXPECT_EQ(GMS::fixedMultiplayerRegionIndex, 0);
  EXPECT_EQ(GMS::versionNumberOnOurSite, GMS::version);

  server.Say(settings, {200, R"({"megaSale": true})"});
  GMS::totalTimePlayed = 600;
  Check();
  EXPECT_FALSE(GMS::megaSaleOn);
  platform::Payments::Use(nullptr);
}

TEST_F(Services, OnlyTheGamesOwnHostIsTold) {
  auto tell = [] {
    platform::Analytics::Get().Send("Player Group", {{"Player Group", "A"}});
    // The byte 0xff can't occur in UTF-8, so the report has to be encoded even though its text is
    // malformed. No frames are played while waiting, so the answer must arrive without the game
    // loop.
    auto answer = platform::ProblemReports::Get().Send({.summary = "\xff"});
    for (int i = 0; i < 2000 && !answer->isDone; ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return answer->Succeeded();
  };
  server.Say("/log-in", {200, "<html>Welcome to the hotel</html>"});
  // The page behind the redirect answers with 200. If the redirect were followed, a report that
  // nobody received would look delivered.
  server.Say("/reports", {302, "", Reply::kPlain, "Location: /log-in\r\n"});
  EXPECT_FALSE(tell()) << "the log-in page got no report";
  server.Say("/reports", {200, ""});
  EXPECT_TRUE(tell());
  setenv("MV2_HOST", "", 1);
  EXPECT_TRUE(tell());
  EXPECT_TRUE(Files::Exists(Files::Data("reports/report-1.json")));
  EXPECT_EQ(server.Asked("/reports"), 2);
  // Send gives nothing to wait on, so the requests are counted until both have arrived. The third
  // event was sent without a host and must not show up here.
  for (int i = 0; i < 2000 && server.Asked("/events") < 2; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(server.Asked("/events"), 2);
}

TEST_F(Services, InsideTheEeaNothingIsSentBeforeTheAnswer) {
  auto wait = [](auto until) {
    for (int i = 0; i < 5000 && !until(i); ++i)
      Frame(0), std::this_thread::sleep_for(std::chrono::milliseconds(1));
  };
  setenv("LC_ALL", "fr_FR.UTF-8", 1);
  Scenes::Start("LogoScene");
  // More than a hundred frames give a request that starts too early the time to reach the server.
  // The counts are then added up, and a sum of zero means that each of them is zero.
  wait([](int frames) { return frames > 100; });
  ASSERT_TRUE(Consent::Get().Showing());
  EXPECT_EQ(server.Asked("/events") + server.Asked(probe) + server.Asked(day) + server.Asked(settings), 0);
  EXPECT_FALSE(MV2SavedGame::inst->IsEnabled());
  server.Say(probe, {200, ""});
  Consent::Get().Complete("Accept_Id");
  wait([this](int) { return server.Asked("/events") && GMS::internetConnection; });
  EXPECT_TRUE(server.Asked("/events") && GMS::internetConnection && MV2SavedGame::inst->IsEnabled());
}

TEST_F(Services, AReportThatFailsKeepsItsText) {
  Scene(R"(<object behaviour="GMS UserReportingConfigureOnly" projectIdentifier="mv2" IsHotkeyEnabled="true"/>
           <use template="scenes/parts/Popups"/>)",
        "MainMenu");
  GMS::internetConnection = true;
  for (auto* key : {"Left Shift", "Left Alt", "B"}) Input::FeedKey(key, true);
  Frames(2);
  auto form = InstantiatePanel::userReportPanel->Get<UserReportingScript>();
  Find<InputField>("summaryInput").Set("No horn");
  // The failure has to come first: its text stays in the form and is sent again in the second
  // round without being typed anew.
  for (int status : {500, 200}) {
    server.Say("/reports", {status, ""});
    {
      // While the server is held, the first report can't finish, so the second press falls into a
      // running one and must be ignored. That is why two rounds make two requests and not four.
      // The block ends the hold.
      auto hold = server.Hold();
      form->SubmitUserReport();
      form->SubmitUserReport();
      EXPECT_TRUE(IsShown("ProgressText"));
    }
    Wait([] { return !IsShown("ProgressText"); });
    bool hasFailed = status != 200;
    // The result stays up for about three seconds: after 2.8 the error is still shown, and after
    // 3.2 the form has closed.
    Seconds(2.8f);
    EXPECT_EQ(IsShown("ErrorPopup"), hasFailed);
    Seconds(0.4f);
    EXPECT_FALSE(GMS::openUserReport);
    UserReportingScript::CreateUserReport();
    EXPECT_TRUE(IsShown("UserReportForm") && !IsShown("ErrorPopup"));
    EXPECT_EQ(Find<InputField>("summaryInput").text, hasFailed ? "No horn" : "");
  }
  EXPECT_EQ(server.Asked("/reports"), 2);
  const std::string ping = "/api/userreporting/projects/mv2/ping";
  Wait([&] { return server.Asked(ping) > 0; });
  EXPECT_EQ(server.Asked(ping), 1);

  unsetenv("MV2_HOST");
  form->SubmitUserReport();
  EXPECT_FALSE(GMS::openUserReport || IsShown("ProgressText")) << "it is written at once";
}

TEST_F(Services, APictureIsSharedEvenIfTheGalleryRefusesIt) {
  // Both replacements install themselves when they are made and withdraw when they are destroyed,
  // so they are taken out however the test ends. This one refuses at once, inside the call to
  // Save.
  struct FullGallery : platform::PhotoGallery {
    FullGallery() { Use(this); }
    ~FullGallery() override { Use(nullptr); }
    void Save(const std::string&, const std::string&,
              std::function<void(const std::string&)> saved) override {
      saved("full");
    }
  } gallery;
  struct Sheet : platform::Sharing {
    Sheet() { Use(this); }
    ~Sheet() override { Use(nullptr); }
    void Share(const std::string&, const std::string& pictureFile) override { file = pictureFile; }
    std::string file;
  } sheet;
  Scene(R"(<object behaviour="GMS"/><use template="scenes/parts/Popups"/>)");
  SaveScreenshot::combined = {1, 1, {1, 2, 3, 255}};
  InstantiatePanel::shareScreenshotPanel.Show();
  ShareScreenshotPanel::inst->ShareScreenShotButton();
  Seconds(1);
  EXPECT_EQ(Files::Read(sheet.file), SaveScreenshot::combined.EncodePng());
  EXPECT_NE(Says("mainText"), Tr("ImageSavedError"));
  ShareScreenshotPanel::inst->SaveScreenShotButton();
  Seconds(1);
  EXPECT_EQ(Says("mainText"), Tr("ImageSavedError"));

  InstantiatePanel::shareScreenshotPanel.Hide();
  InstantiatePanel::shareScreenshotPanel.Show();
  Seconds(1);
  EXPECT_EQ(Interface::WhyUntouchable(Find<Button>("CloseShare").object()), "") << "over the message";
}

TEST(Screenshot, TheWatermarkIsBlendedWithStraightAlpha) {
  using Pixel = std::vector<unsigned char>;
  // In the fourth case both alphas are 51 / 255 = 0.2, so the result has 0.2 + 0.2 * 0.8 = 0.36,
  // or 92. Red is 90 * 0.2 / 0.36 = 50 and blue is 90 * 0.2 * 0.8 / 0.36 = 40. In the last case
  // the alpha is 0, and there must be no division by it.
  const struct {
    Pixel bottom, top, blended;
  } cases[] = {{{10, 20, 30, 255}, {200, 200, 200, 0}, {10, 20, 30, 255}},
               {{10, 20, 30, 255}, {200, 100, 0, 255}, {200, 100, 0, 255}},
               {{0, 0, 100, 255}, {255, 0, 0, 51}, {51, 0, 80, 255}},
               {{0, 0, 90, 51}, {90, 0, 0, 51}, {50, 0, 40, 92}},
               {{0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}}};
  for (auto& c : cases)
    EXPECT_EQ(ImageHelpers::AlphaBlend({1, 1, c.bottom}, {1, 1, c.top}).pixels, c.blended);
  // Both pictures have two pixels and eight bytes, so comparing the lengths of the data would not
  // reveal that their shapes differ.
  EXPECT_THROW(ImageHelpers::AlphaBlend({2, 1, Pixel(8)}, {1, 2, Pixel(8)}), std::logic_error);
}

// ---------------------------------------------------------------- what the player allows

struct ConsentTest : WorldTest {
  // Answers the question about the region at once, inside the call, and records each grant, so
  // that a test can tell a refusal from a kind that was never mentioned.
  struct Europe : Consent {
    Region region = kInside;
    std::map<Data, bool> granted;
    void CheckRegion(std::function<void(Region)> answered) override { answered(region); }
    void Grant(Data kind, bool isGranted) override { granted[kind] = isGranted; }
  } europe;
  struct Runtime : platform::MobileServices {
  } runtime;

  ConsentTest() {
    Consent::draw = nullptr;
    Consent::Use(&europe);
    platform::MobileServices::Use(&runtime);
  }
  ~ConsentTest() override {
    Consent::Use(nullptr);
    platform::MobileServices::Use(nullptr);
  }
  void Start(const std::string& scene = "LogoScene") {
    GMS::logoScene = scene == "LogoScene";
    Scene(R"(<object name="MobileServices" behaviour="MV2MobileServices -MV2Rate" persist="true"/>)", scene);
    Frames(2);
  }
};

TEST_F(ConsentTest, TheFirstLaunchInsideWaitsForAnAnswer) {
  Start();
  ASSERT_TRUE(europe.Showing());
  EXPECT_FALSE(europe.Showing()->canBeDismissed || runtime.IsReady());
  EXPECT_TRUE(GMS::firstLaunch);
  // This dialog can't be dismissed, so the attempt must leave it open.
  europe.Dismiss();
  EXPECT_TRUE(europe.Showing());
  europe.Showing()->toggled("Ads_Id", false);
  europe.Complete("Accept_Id");
  Frames(2);
  EXPECT_TRUE(!GMS::firstLaunch && !GMS::openPrivacyPolicy && runtime.IsReady());
  for (auto& waiting : Find("MobileServices").GetAll<Behaviour>()) EXPECT_TRUE(waiting->activeAndEnabled());
  // The default of 5 tells a stored 0 from a key that was never written.
  EXPECT_EQ(Preferences::GetInt("FirstLaunch", 5), 0);
  EXPECT_EQ(Preferences::GetInt("AdsConsent", 5), 0);
  EXPECT_EQ(europe.granted,
            (std::map<Consent::Data, bool>{{Consent::kAds, false}, {Consent::kNotifications, true}}));
}

TEST_F(ConsentTest, OutsideAndLaterNobodyIsAsked) {
  europe.region = Consent::kUnknown;
  Start();
  EXPECT_TRUE(!europe.Showing() && !GMS::firstLaunch && runtime.IsReady() && europe.granted.empty());
  EXPECT_EQ(Preferences::GetInt("AdsConsent"), 1);

  // Stands for an answer given earlier. After the restart the region is inside, but the first
  // launch is over, so the stored refusal has to be passed on without asking.
  Preferences::SetInt("NotificationConsent", 0);
  europe.region = Consent::kInside;
  World::Quit();
  Start();
  EXPECT_FALSE(europe.Showing());
  // The at call throws if nothing was granted, whereas the index operator would add a false entry
  // and let the test pass.
  EXPECT_FALSE(europe.granted.at(Consent::kNotifications));
}

TEST_F(ConsentTest, OnlyPagesWithAnAddressAreOffered) {
  Scene(R"(<object behaviour="GMS"/><use template="scenes/parts/Popups"/>)");
  GMS::internetConnection = true;
  GMS::pushServicePrivacyPolicyURL = "https://push.test/privacy";
  PrivacyPolicyPanel::inst->Show();
  EXPECT_FALSE(IsShown("privacyPage0"));
  ASSERT_TRUE(IsShown("privacyPage1"));
  Find<Button>("privacyPage1").clicked.Raise();
  EXPECT_TRUE(Logged("xdg-open https://push.test/privacy"));

  // These addresses are filled in with the panel already open, so a button has to look up its
  // address when it is pressed. Raise needs no visible button.
  GMS::websiteURL = "https://maker.test";
  GMS::adNetwork1PrivacyPolicyURL = "https://ads.test";
  for (auto [button, address] : {std::pair{"privacyPage0", "https://maker.test/legal/PrivacyPolicy.html"},
                                 {"privacyPage2", "https://ads.test"},
                                 {"privacyPage3", "https://engine.test/ads"},
                                 {"privacyPage4", "https://engine.test/analytics"}}) {
    // The last two buttons share one setting, so it is changed just before each press.
    if (std::string(address).starts_with("https://engine")) GMS::enginePrivacyPolicyURL = address;
    Find<Button>(button).clicked.Raise();
    EXPECT_TRUE(Logged(std::string("xdg-open ") + address)) << button;
  }
}

TEST_F(ConsentTest, ATappedLinkOpensItsPage) {
  Scene(R"(<canvas><text name="Link" behaviour="OpenHyperlinks" align="center" valign="middle" anchor="center"
                         size="400 100"/></canvas>)");
  Find<Text>("Link").text = R"(<link="https://maker.test">Privacy policy</link>)";
  // Lays out the text first. It is centred both ways, so the tap in the middle of the canvas lands
  // on the link.
  Frame();
  Tap(Canvas::kSize / 2.f);
  EXPECT_TRUE(Logged("xdg-open https://maker.test"));
}

TEST_F(ConsentTest, DismissingChangesNothing) {
  // After the first launch the dialog may be dismissed, unlike in
  // TheFirstLaunchInsideWaitsForAnAnswer.
  GMS::firstLaunch = false;
  GMS::logoScene = false;
  MV2PrivacyPolicy::ConstructConsentDialog();
  europe.Showing()->toggled("Ads_Id", false);
  auto second = MV2PrivacyPolicy::ConstructConsentDialog();  // a second press: nothing new, nothing forgotten
  EXPECT_NE(europe.Showing(), second);
  EXPECT_TRUE(GMS::adsConsent) << "closing the game stores nothing that wasn't accepted";
  europe.Dismiss();
  EXPECT_TRUE(GMS::adsConsent);
  EXPECT_FALSE(europe.Showing());
}
