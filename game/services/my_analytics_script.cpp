/*
 * Builds event names from the player's progress and passes them to the platform's analytics. Every
 * event goes through Send, which drops it while GMS::analyticsOn is false. Numbered achievements
 * pass a range check first, and online race totals are reduced to brackets whose last reported
 * value lives in GMS, so that a bracket isn't repeated race after race.
 */
#include "game/services/my_analytics_script.h"

#include "engine/graphics/renderer.h"
#include "game/state/gms.h"
#include "platform/analytics.h"
#include "platform/device.h"

namespace game {
namespace {
constexpr int kTiers = 7, kChallenges = 20;
constexpr int kBracket = 50, kLastBracket = 5;  // of online races

void Send(const std::string& event, const platform::Analytics::Values& values = {}) {
  if (GMS::analyticsOn) platform::Analytics::Get().Send(event, values);
}

// Numbers run from 1 to last, both included; others are dropped silently. Tier 3 of the ladder
// gives "Ladder 3 Finished", while tier 0 or 8 gives nothing.
void Finished(const std::string& event, int number, int last) {
  if (number >= 1 && number <= last) Send(event + " " + std::to_string(number) + " Finished");
}

// Integer division makes the bracket: 120 races give 2 and the event "Multiplayer 100 Races", and
// nothing more is sent until race 150. The last bracket starts at 250, so totals from 300 on are
// ignored.
void CountRaces(int count, int& lastBracket, const std::string& kind) {
  int bracket = count / kBracket;
  if (!GMS::analyticsOn || bracket > kLastBracket || bracket == lastBracket) return;
  // Changed only when the event really goes out. With analytics off the function has already
  // returned, so the bracket can still be reported later.
  lastBracket = bracket;
  Send("Multiplayer " + std::to_string(bracket * kBracket) + kind);
}
}  // namespace

using Report = MyAnalyticsScript;
void Report::LadderDone(int tier) { Finished("Ladder", tier, kTiers); }
void Report::TierCupDone(int tier) { Finished("Tier Cup", tier, kTiers); }
void Report::ChampionshipDone(int tier) { Finished("Championship", tier, kTiers); }
void Report::TimeAttackChallengeDone(int c) { Finished("Time Attack Challenge", c, kChallenges); }
void Report::TimeAttackMileChallengeDone(int c) { Finished("Time Attack Mile Challenge", c, kChallenges); }
void Report::AccelerationAttackChallengeDone(int c) { Finished("Acceleration Challenge", c, kChallenges); }
void Report::SpeedAttackChallengeDone(int c) { Finished("Speed Attack Challenge", c, kChallenges); }

void Report::MultiplayerRaces(int totalRacesOnline) {
  CountRaces(totalRacesOnline, GMS::lastOnlineRacesAnalyticBracket, " Races");
}
void Report::MultiplayerPrivateRaces(int totalPrivateRacesOnline) {
  CountRaces(totalPrivateRacesOnline, GMS::lastOnlinePrivateRacesAnalyticBracket, " Private Races");
}

void Report::PlayerGroup() { Send("Player Group", {{"Player Group", std::string(1, GMS::playerGroup)}}); }

void Report::TierPurchased(int tier) {
  Send("Tier " + std::to_string(tier) + " Purchased", {{"Player Group", std::string(1, GMS::playerGroup)}});
}

void Report::LevelUp() {
  Send("PlayerLvl_" + std::to_string(GMS::level) + "_Currency", {{"Money", GMS::money},
                                                                 {"Tokens", GMS::token},
                                                                 {"Gold_Medals", GMS::goldMedal},
                                                                 {"Silver_Medals", GMS::silverMedal},
                                                                 {"Bronze_Medals", GMS::bronzeMedal}});
}

void Report::DeviceRating() {
  Send("Device rating", {{"Model:", platform::Device::Get().Model()},
                         {"GPU:", engine::Renderer::Card()},
                         {"Rating:", GMS::totalDeviceRating}});
}
}  // namespace game
