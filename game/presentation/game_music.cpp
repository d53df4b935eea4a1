#include "game/presentation/game_music.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "game/state/gms.h"

namespace game {
using namespace engine;
namespace {
struct Pair {
  int base, loop;
  bool isPlayed;
};
const std::map<std::string, Pair, std::less<>>& Pairs() {
  static const std::map<std::string, Pair, std::less<>> pairs = [] {
    std::map<std::string, Pair, std::less<>> all{
        {"StartGame", {0, 1, true}},  {"PlayerHome", {2, 3, true}},       {"MainMenu", {4, 5, true}},
        {"CreateCar", {6, 7, true}},  {"GarageStage1", {6, 7, true}},     {"TestDrive", {6, 7, false}},
        {"BodyShop", {10, 10, true}}, {"MultiPlayerLobby", {8, 9, true}}, {"RaceSolo", {11, 11, false}}};
    for (int i = 1; i <= 7; ++i) all["Race" + std::to_string(i)] = {11, 11, false};
    return all;
  }();
  return pairs;
}
const Pair* PairOf(const std::string& scene) {
  auto found = Pairs().find(scene);
  return found == Pairs().end() ? nullptr : &found->second;
}

bool IsStartingUp() { return Scenes::Current() == "LogoScene" || Scenes::Current() == "StartGame"; }

// Lowers the volume by one frame's step, and returns whether the source is silent.
bool Lower(SoundSource& source) {
  source.volume = std::max(0.f, source.volume - Clock::deltaTime * GameMusic::fadeSpeed);
  return source.volume == 0;
}
}  // namespace

void GameMusic::Created() {
  static bool isHooked = false;
  if (!isHooked)
    Scenes::OnLoaded(
        [](auto&) {
          if (inst && inst->activeAndEnabled()) inst->OnSceneLoaded();
        },
        10);
  isHooked = true;
  inst = this;
  object().Persist();
}

void GameMusic::Started() {
  canPlayMusic |= IsStartingUp();
  SetMixerVolume();
}

void GameMusic::OnSceneLoaded() {
  int stillFading = lastTrack;
  if (!IsStartingUp()) lastTrack = track;
  ChooseTrack();
  // After two quick scene changes nothing else would ever stop it.
  if (stillFading != lastTrack && stillFading != track) album[stillFading]->Stop();
  canPlayMusic = false;
  if (auto* pair = PairOf(Scenes::Current()); pair && pair->isPlayed) {
    canPlayMusic = true;
    if (!album[track]->isPlaying()) FadeIn();
  }
  if (takenAlong) {
    raceTrack = std::exchange(takenAlong, nullptr);
    raceTrack->object().SetParent(nullptr);
  }
}

void GameMusic::TakeAlong(SoundSource& music) {
  takenAlong = music;
  music.spatial = 0;
  music.object().SetParent(&object(), true);
}

void GameMusic::ChooseTrack() {
  auto* pair = PairOf(Scenes::Current());
  if (!pair) return;
  track = baseTrack = pair->base;
  loopTrack = pair->loop;
  baseMaxCount = loopMaxCount = 1;
}

void GameMusic::FadeIn() {
  album[track]->volume = 0;
  if (GMS::musicOn) album[track]->Play();
}

void GameMusic::SetMixerVolume() {
  GMS::SetVolume(true);
  GMS::musicOn ? UnMuteMusic() : MuteMusic();
}

void GameMusic::UnMuteMusic() {
  if (canPlayMusic && !album[track]->isPlaying()) album[track]->Play();
}

void GameMusic::MuteMusic() {
  if (album[track]->isPlaying()) album[track]->Stop();
}

void GameMusic::Frame() {
  if (!IsStartingUp()) FadeOutLastTrack();
  if (canPlayMusic) {
    FadeInNewTrack();
    CountPlays();
  }
  FadeOutRaceFinishTrack();
}

void GameMusic::FadeOutLastTrack() {
  if (canPlayMusic && lastTrack == track) return;  // Both scenes have the same track, so it plays on.
  if (auto& last = *album[lastTrack]; last.isPlaying() && Lower(last)) last.Stop();
}

void GameMusic::FadeInNewTrack() {
  if (auto& now = *album[track]; now.isPlaying() && now.volume < 1)
    now.volume += Clock::deltaTime * fadeSpeed;
}

void GameMusic::FadeOutRaceFinishTrack() {
  if (raceTrack && raceTrack->isPlaying() && Lower(*raceTrack)) raceTrack->object().Destroy();
}

// A track counts as played a second before its end.
void GameMusic::CountPlays() {
  auto& now = *album[track];
  bool isAtEnd = now.time >= now.clip->Length() - 1;
  if (isAtEnd && !onlyOnce) {
    baseCount += track == baseTrack;
    loopCount += track == loopTrack;
  }
  onlyOnce = isAtEnd;
  auto change = [this](int to, int& count) {
    album[track]->Stop();
    track = to;
    album[track]->Play();
    count = 0;
  };
  if (baseCount >= baseMaxCount) change(loopTrack, baseCount);
  if (loopCount >= loopMaxCount) change(baseTrack, loopCount);
}

BEHAVIOUR(GameMusic, FadeIn, FadeOut)
}  // namespace game
