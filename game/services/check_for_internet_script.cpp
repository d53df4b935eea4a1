/*
 * Asks the web for a connection and for the name of the day, starts the fetch of the remote
 * settings, and works out the week number, the week-end and the daily offers. A full check lowers
 * three done flags, and each rises when its part ends, with or without success;
 * HandleRemoteSettings raises the one for the settings. The requests run side by side, so their
 * answers may come in any order. Frame repeats the day check when the date changes.
 */
#include "game/services/check_for_internet_script.h"

#include <algorithm>
#include <array>

#include "game/career/main_menu.h"
#include "game/save/mv2_saved_game.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/state/trusted_utc_clock.h"
#include "game/store/mv2_in_app.h"
#include "platform/clock.h"
#include "platform/remote_settings.h"

namespace game {
using namespace engine;
using Answer = std::shared_ptr<platform::Web::Answer>;
namespace {
Wait Arrived(Answer answer) {
  // The condition holds its own share of the answer, which therefore lives until the wait is over.
  return Until([answer] { return answer->isDone.load(); });
}
}  // namespace

void CheckForInternetScript::Created() {
  inst = this;
  object().Persist();
  GMS::checkForInternet = platform::Web::Address(platform::Web::kProbePath);
  GMS::checkForWeekEndWebsiteURL = platform::Web::Address(platform::Web::kDayPath);
}

// The week-end and the daily offers begin at midnight, wherever the player is.
void CheckForInternetScript::Frame() {
  int before = GMS::day;
  CheckForDay();
  // Day 0 means that no date was known yet. Learning the first one isn't a change of day and
  // starts no check.
  if (before != 0 && before != GMS::day) Run(CheckWeekEnd());
}

void CheckForInternetScript::AllowLoadingScene() {
  // This only ends the waiting. Sequences still under way go on and take their answers when they
  // come.
  checkingDone = checkingWeekEndDone = checkingRemoteSettingsDone = true;
}

void CheckForInternetScript::CheckForInternet() {
  checkingDone = checkingWeekEndDone = checkingRemoteSettingsDone = false;
  CheckForDay();
  CheckRemoteSettings();
  Run(CheckInternet());
  Run(CheckWeekEnd());
}

void CheckForInternetScript::CheckForInternetAndWeekEndOnly() {
  // Unlike the full check, this one doesn't lower the done flags and starts no save.
  if (GMS::internetConnection) return;
  CheckRemoteSettings();
  Run(CheckInternetOnly());
  Run(CheckWeekEnd());
}

void CheckForInternetScript::CheckRemoteSettings() { platform::RemoteSettings::Get().Fetch(); }

void CheckForInternetScript::CheckForDay() {
  if (!MyTimeManager::hasTimeAvailable) return;
  GMS::day = int(unsigned(TrustedUtcClock::Today().day()));
  // Days 1 to 7 are week 1 and days 8 to 14 week 2. Day 29 would give 28 / 7 + 1 = 5, so the last
  // days of a month are counted to week 4.
  GMS::weekNumber = std::min((GMS::day - 1) / 7 + 1, 4);
}

Sequence CheckForInternetScript::CheckInternet() {
  // The save and the ranking depend on the connection, so its state must be settled first.
  co_await CheckInternetOnly();
  if (!GMS::logoScene && !GMS::startGameScene && GMS::internetConnection) {
    GMS::CheckUserGlobalRanking();
    SaveGameInBackground();
  }
  checkingDone = true;
}

Sequence CheckForInternetScript::CheckInternetOnly() {
  Answer answer = platform::Web::Get().Request(GMS::checkForInternet);
  co_await Arrived(answer);
  // The game counts as offline only when the second address fails too.
  if (!answer->Succeeded()) {
    answer = platform::Web::Get().Request(GMS::checkForInternetBackUp);
    co_await Arrived(answer);
  }
  GMS::internetConnection = answer->Succeeded();
  if (GMS::internetConnection) internetIsAvailable.Raise();
}

Sequence CheckForInternetScript::CheckWeekEnd() {
  Answer answer = platform::Web::Get().Request(GMS::checkForWeekEndWebsiteURL);
  co_await Arrived(answer);
  if (answer->Succeeded())
    TakeDay(answer->body, answer->date);
  else
    GMS::isWeekEnd = false;
  // Prices are checked after a failed request as well, because the end of a week-end may change
  // them.
  if (MV2InApp::inst) MV2InApp::inst->CheckPrices();
  checkingWeekEndDone = true;
}

void CheckForInternetScript::TakeDay(const std::string& name, double date) {
  constexpr std::array<const char*, 7> kDays{
      "Friday", "Thursday", "Wednesday", "Tuesday",
      "Monday", "Sunday",   "Saturday"};  // by days to the next Saturday
  GMS::today = name;
  auto known = std::ranges::find(kDays, name);
  if (known != kDays.end()) {
    // The position gives the days left: Friday is at 0 and gives 1, Monday at 4 gives 5, Saturday
    // at 6 gives a full 7. An unknown name changes neither this number nor the clock.
    GMS::daysRemaining = int(known - kDays.begin()) + 1;
    // Only the game's server names a day; a hotspot's log-in page, with any date, answers to every address.
    if (date > 0) platform::UtcClock::Get().Learn(date);
  }
  CheckForDay();  // The clock may have had no time yet when the check began.
  GMS::isWeekEnd = name == "Saturday" || name == "Sunday";
  GMS::hasTriedToCheckToday = true;
  GMS::dailyOfferAvailable = GMS::IsDailyOfferAvailable();
  RenewDailyOffers();
  if (!GMS::isWeekEnd) {
    // This runs on every answer that names no week-end day, not just on the first after a
    // week-end.
    Run(EndWeekEnd());
  } else if (!GMS::weekEndSaleAlreadyShownForNow && !GMS::weekEndOnCooldown &&
             MyTimeManager::hasTimeAvailable && MV2InApp::IsInitialized() &&
             GMS::totalTimePlayed > GMS::timePlayedToShowAnyOffers) {
    GMS::openWeekEndOffer = true;
  }
}

// A race over midnight still counts. Back on the map, its event is over.
Sequence CheckForInternetScript::EndWeekEnd() {
  auto isRacing = [] { return MainMenu::menuWeekEnd && (GMS::race || GMS::loading); };
  if (isRacing()) co_await Until([=] { return !isRacing(); });
  MainMenu::menuWeekEnd = false;
  MyTimeManager::WeekEndReset();
  MyTimeManager::WeekEndInterstitalReset();
}

// On a new day the player hasn't seen the daily offers yet.
void CheckForInternetScript::RenewDailyOffers() {
  // A new date or a new count of days to Saturday renews the offers. While the date is unknown
  // only the count decides: 5 before and 4 now renews them, 4 and 4 doesn't.
  bool isSameDate = GMS::day == 0 || GMS::day == GMS::lastDailyOfferDay;
  if (isSameDate && GMS::daysRemaining == GMS::lastTimeDaysRemaining) return;
  GMS::lastTimeDaysRemaining = GMS::daysRemaining;
  GMS::dailyOfferAlreadyCheckedInApp = GMS::dailyOfferTokenAlreadyCheckedInApp =
      GMS::dailyOfferMedalAlreadyCheckedInApp = false;
  GMS::SaveDailySale();
}

void CheckForInternetScript::SaveGameInBackground() {
  if (GMS::logoScene || GMS::startGameScene || !GMS::internetConnection || GMS::hasQuitRace ||
      !MV2SavedGame::inst)
    return;
  bool isBack = GMS::applicationWentOutAndPaused;
  // After a return from outside, a race or a drive prevents the save; otherwise only the main menu
  // does.
  if (isBack ? !GMS::race && !GMS::drive : !GMS::mainMenu) MV2SavedGame::inst->SaveGameInBackground();
}

BEHAVIOUR(CheckForInternetScript)
}  // namespace game
