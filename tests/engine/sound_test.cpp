/*
 * Plays generated tones through SoundSource and checks position, loudness and pitch frame by
 * frame. Hear is the common path: it sets the frame time, calls Sound::Update and measures what
 * Sound::Capture returns. Without OpenCapture only the sources' clocks are checked; with it the
 * mixed samples are too. Clips are made on another thread, so tests that measure loudness first
 * wait on Want()->ready. The last test leaves sources aside and examines the samples of the
 * provided clips themselves.
 */
#include "engine/sound/sound.h"

#include <gtest/gtest.h>

#include <atomic>
#include <cmath>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/core/object.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"

using namespace engine;

// The same sine goes to every channel, interleaved, at 440 Hz and half of full scale. Its known
// pitch and even loudness let the tests compare levels as plain ratios.
static std::shared_ptr<Clip> Tone(float seconds, int channels = 1) {
  auto clip = std::make_shared<Clip>();
  clip->channels = channels;
  clip->frames = int(seconds * clip->rate);
  clip->make = [](Clip::Writer& to) {
    std::vector<float> block;
    for (int i = 0; i < to.frames; ++i)
      for (int c = 0; c < to.channels; ++c) block.push_back(0.5f * std::sin(i * 440 * 2 * kPi / to.rate));
    to.Add(block);
  };
  return clip;
}

struct SoundTest : testing::Test {
  Object& ear = Object::Create("Ear");
  Object& place = Object::Create("Place");
  SoundSource& source = place.Add<SoundSource>();
  void SetUp() override { ear.Add<SoundListener>(); }
  // The sound is closed while the objects still exist, and only then is the world emptied for the
  // next test.
  void TearDown() override {
    Sound::Close();
    World::Quit();
  }

  // Plays the frames of that time; what was heard of it, as the loudness of each side. A sound begins with
  // the first of them.
  std::pair<float, float> Hear(float seconds) {
    // Frames last 0.02 s, and only the later half is measured, so that a change made just before
    // has settled. Hear(0.4f) runs 20 frames and measures 10, or 8820 samples a side, as 882 is
    // 0.02 s at 44100 Hz. The result is the root of the mean square.
    double left = 0, right = 0;
    int frames = int(std::lround(seconds * 50));
    for (int i = 0; i < frames; ++i) {
      Clock::unscaledDeltaTime = 0.02f;
      Sound::Update();
      auto heard = Sound::Capture(0.02f);
      if (i >= frames / 2)
        for (size_t s = 0; s < heard.size(); s += 2)
          left += heard[s] * heard[s], right += heard[s + 1] * heard[s + 1];
    }
    int count = (frames - frames / 2) * 882;
    return {float(std::sqrt(left / count)), float(std::sqrt(right / count))};
  }
};

TEST_F(SoundTest, WithoutACardTimeGoesOn) {
  source.clip = Tone(1);
  source.Play();
  Hear(0.5f);
  EXPECT_TRUE(source.isPlaying());
  // The first of the 25 frames begins the sound at 0, and the other 24 add 0.02 each. At double
  // pitch the next ten add 0.04 each, which gives 0.88.
  EXPECT_NEAR(source.time, 0.48f, 0.01f);
  source.pitch = 2;
  Hear(0.2f);
  EXPECT_NEAR(source.time, 0.88f, 0.01f);
  source.Pause();
  Hear(1);
  EXPECT_NEAR(source.time, 0.88f, 0.01f);
  EXPECT_FALSE(source.isPlaying());
  source.UnPause();
  // From 0.88 at double pitch three frames reach the end of the clip, so it is over within these
  // five, and time goes back to 0.
  Hear(0.1f);
  EXPECT_FALSE(source.isPlaying());
  EXPECT_EQ(source.time, 0);

  source.pitch = 1;
  source.loop = true;
  source.time = 0.75f;
  source.Play();
  Hear(0.5f);
  // The start at 0.75 plus 0.48 is 1.23, which the loop wraps to 0.23.
  EXPECT_NEAR(source.time, 0.23f, 0.01f);
  source.Play();
  EXPECT_EQ(source.time, 0);
  source.Stop();
  source.loop = false;
  source.PlayDelayed(0.29f);
  Hear(0.3f);
  EXPECT_EQ(source.time, 0);
  Hear(0.2f);
  // The delay ends between two frames, so the sound begins at 0 with the next one. Nine more
  // frames make 0.18, where adding the overshoot would give more.
  EXPECT_NEAR(source.time, 0.18f, 0.001f) << "it wasn't late, and lost nothing";
}

TEST_F(SoundTest, GoesOnWhereItWasHeardLast) {
  setenv("ALSOFT_DRIVERS", "null", 1);  // a card without a speaker
  ASSERT_TRUE(Sound::Open());
  Clock::unscaledDeltaTime = 0.02f;
  source.clip = Tone(0.3f);
  source.Play();
  // From here the device's own clock counts, not the frame time, so the test has to sleep for
  // real.
  Sound::Update();  // The time before it began isn't its own.
  // These 400 ms are longer than the 0.3 s clip. If suspended time counted, the sound would be
  // over before it is resumed.
  for (int i = 0; i < 40; ++i) {
    Sound::Suspend(true);
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  Sound::Suspend(false);
  Sound::Update();
  EXPECT_TRUE(source.isPlaying());
  std::this_thread::sleep_for(std::chrono::milliseconds(400));
  Sound::Update();
  EXPECT_FALSE(source.isPlaying());
}

TEST_F(SoundTest, FollowsItsObjectAndTheGamesPause) {
  source.clip = Tone(5);
  source.playOnStart = true;
  Hear(0.1f);
  EXPECT_TRUE(source.isPlaying());
  Clock::timeScale = 0;
  Hear(0.5f);
  EXPECT_NEAR(source.time, 0.08f, 0.01f);
  Clock::timeScale = 1;
  {
    auto next = Scenes::LoadAsync("Next");
    // The scene is kept from starting, so the load stays open through these frames. Leaving the
    // block drops the only handle the test has, and after one step nothing is loading any more.
    next->allowActivation = false;
    Hear(0.5f);
    EXPECT_NEAR(source.time, 0.08f, 0.01f) << "it isn't heard behind the loading screen";
  }
  World::Step(0.02f);
  EXPECT_FALSE(Scenes::IsLoading()) << "nobody waits for it";
  Clock::timeScale = 0;
  source.ignorePause = true;
  Hear(0.5f);
  // The sound was already running, so all 25 frames count this time: 0.08 + 0.5.
  EXPECT_NEAR(source.time, 0.58f, 0.01f);
  Clock::timeScale = 1;
  place.SetActive(false);
  Hear(0.1f);
  EXPECT_FALSE(source.isPlaying());
  // Play on an inactive object has no effect at once. The source runs again after the object is
  // switched on, without another call.
  source.Play();
  EXPECT_FALSE(source.isPlaying());
  place.SetActive(true);
  Hear(0.1f);
  EXPECT_TRUE(source.isPlaying());
  // The source goes with its object while it plays, so its reference must not be used from here
  // on. The frames after it check that an update copes with that.
  place.DestroyNow();
  Hear(0.1f);
}

TEST_F(SoundTest, TheVoiceLimitSilencesTheLowestPriority) {
  ASSERT_TRUE(Sound::OpenCapture());
  Sound::voiceLimit = 1;
  auto& quiet = place.Add<SoundSource>();
  source.clip = quiet.clip = Tone(4);
  quiet.volume = 0.25f;
  source.Play();
  quiet.Play();
  while (!source.clip->Want()->ready) std::this_thread::yield();
  float loud = Hear(0.4f).first;
  EXPECT_GT(loud, 0.15f) << "among equals the louder one is heard";
  source.priority = SoundSource::kLowestPriority;
  // Only the quiet source is heard now, at a quarter of the volume. The silenced one keeps its
  // clock going: 40 frames less the first make 0.78.
  EXPECT_NEAR(Hear(0.4f).first, loud / 4, 0.01f);
  EXPECT_NEAR(source.time, 0.78f, 0.01f);
  quiet.mute = true;
  EXPECT_NEAR(Hear(0.4f).first, loud, 0.01f) << "a silent sound takes no voice";
}

TEST_F(SoundTest, VolumesAndPlacesAreHeard) {
  ASSERT_TRUE(Sound::OpenCapture());
  source.clip = Tone(4);
  source.loop = true;
  source.Play();
  while (!source.clip->Want()->ready) std::this_thread::yield();
  auto full = Hear(0.4f);
  EXPECT_GT(full.first, 0.15f);
  EXPECT_NEAR(full.first, full.second, 0.001f);
  source.volume = 0.5f;
  EXPECT_NEAR(Hear(0.2f).first, full.first / 2, 0.01f);
  // The mixer counts in decibels, and -6.02 dB is a factor of one half. Together with the volume
  // of 0.5 that leaves a quarter.
  Mixer::Set("SoundVolume", -6.02f);
  EXPECT_NEAR(Hear(0.2f).first, full.first / 4, 0.01f);
  source.mute = true;
  EXPECT_NEAR(Hear(0.2f).first, 0, 0.001f);
  source.mute = false;
  source.volume = 1;
  Mixer::Set("SoundVolume", 0);

  source.spatial = 1;
  source.minDistance = 5, source.maxDistance = 50;
  place.localPosition = {4, 0, 0};
  auto right = Hear(0.4f);
  EXPECT_GT(right.second, 2 * right.first);
  ear.SetLocalEuler({0, 180, 0});
  auto turned = Hear(0.4f);
  EXPECT_GT(turned.first, 2 * turned.second);
  // 27.5 is halfway between the distances 5 and 50. The built-in roll-off leaves a quarter there
  // and the straight curve a half; at 4, inside minDistance, it was full.
  place.localPosition = {27.5f, 0, 0};
  EXPECT_NEAR(Hear(0.4f).first, turned.first / 4, 0.02f);
  const Curve straight = Curve::Linear({{0, 1}, {1, 0}});
  source.rollOff = &straight;
  EXPECT_NEAR(Hear(0.4f).first, turned.first / 2, 0.02f);
  // The source holds only the address of the local curve, so it must be let go before the curve is
  // gone.
  source.rollOff = nullptr;
  place.localPosition = {51, 0, 0};
  EXPECT_NEAR(Hear(0.4f).first, 0, 0.001f);
}

TEST_F(SoundTest, ACameraThatIsSwitchedOffStillHears) {
  ear.SetActive(false);
  auto& camera = Object::Create("Camera").Add<Camera>();
  // Source and camera stand 400 away from the ear, far beyond the maxDistance of 50. Whatever is
  // heard must therefore be heard from the camera.
  camera.object().localPosition = place.localPosition = {0, 0, 400};
  ASSERT_TRUE(Sound::OpenCapture());
  source.clip = Tone(4);
  source.spatial = 1;
  source.maxDistance = 50;
  source.Play();
  while (source.clip->Want()->ready < source.clip->frames) std::this_thread::yield();
  float shown = Hear(0.4f).first;
  EXPECT_GT(shown, 0.1f);
  camera.enabled = false;
  EXPECT_NEAR(Hear(0.4f).first, shown, 0.01f);
}

// Music and crowds are in stereo. They surround the listener, whether they have a place or not, and go on
// over a cut of the camera.
TEST_F(SoundTest, StereoSurroundsTheListenerAndDoesNotLeap) {
  ASSERT_TRUE(Sound::OpenCapture());
  source.clip = Tone(4, 2);
  source.loop = true;
  source.minDistance = 5, source.maxDistance = 50;
  place.localPosition = {4, 0, 0};
  source.Play();
  while (source.clip->Want()->ready < source.clip->frames) std::this_thread::yield();
  float everywhere = Hear(0.4f).first;
  source.spatial = 0.01f;
  EXPECT_NEAR(Hear(0.4f).first, everywhere, 0.01f);
  source.spatial = 1;
  auto [left, right] = Hear(0.4f);
  EXPECT_GT(right, 1.2f * left);
  // A mono tone at this place is more than twice as loud on the near side. Stereo leans to that
  // side but stays audible on both.
  EXPECT_LT(right, 2 * left);
  place.localPosition = {60, 0, 0};
  // Beyond maxDistance the sound fades instead of stopping: shortly after the move more than half
  // is left, while the later half of the next 2.4 s is exactly silent.
  EXPECT_GT(Hear(0.1f).first, left / 2);
  EXPECT_EQ(Hear(2.4f).first, 0);
}

// What drives past is heard higher and then lower. A cut to another view has that view's pitch at once.
TEST_F(SoundTest, MovementChangesThePitchAndACutDoesNot) {
  ASSERT_TRUE(Sound::OpenCapture());
  source.clip = Tone(4);
  source.loop = true;
  source.spatial = 1;
  source.Play();
  while (source.clip->Want()->ready < source.clip->frames) std::this_thread::yield();
  // Counts how often the left side rises through zero, which is once a cycle. Over 0.1 s one
  // crossing is worth 10 Hz, hence the wider tolerance of 12 below.
  auto pitch = [&](float speed, float seconds) {
    int rises = 0;
    float last = 0;
    for (int frame = 0; frame < int(std::lround(seconds * 50)); ++frame) {
      place.localPosition.z += speed / 50;
      Clock::unscaledDeltaTime = 0.02f;
      Sound::Update();
      auto heard = Sound::Capture(0.02f);
      for (size_t s = 0; s < heard.size(); s += 2) rises += last < 0 && heard[s] >= 0, last = heard[s];
    }
    return float(rises) / seconds;
  };
  place.localPosition = {1, 0, -60};
  pitch(40, 0.2f);
  // Coming nearer at 40 with sound at about 340 gives 440 * 340 / 300 = 499; going away gives 440
  // * 340 / 380 = 394. The short call before each measurement lets the pitch settle.
  EXPECT_NEAR(pitch(40, 0.5f), 499, 8);
  place.localPosition.z = 10;
  pitch(40, 0.2f);
  EXPECT_NEAR(pitch(40, 0.5f), 394, 8);
  place.localPosition = {1, 0, 10};
  pitch(0, 0.4f);
  // Each view is more than 5 from the one before. Taken as movement within one frame that would be
  // over 250 a second and bend the pitch far out of the tolerance.
  for (Vec3 view : {Vec3(-2, 0, 6), Vec3(1, 0, 1), Vec3(0, 0, -4)}) {
    ear.localPosition = view;
    EXPECT_NEAR(pitch(0, 0.1f), 440, 12) << view.z;
  }
}

TEST_F(SoundTest, WhatHasEndedStaysSilent) {
  ASSERT_TRUE(Sound::OpenCapture());
  // The lengths lie on a frame's edge, between two and just short of the next: 0.3 s is 15 frames,
  // 0.3199 s almost 16. Leftovers of a partly filled last block would be heard after the end.
  for (float seconds : {0.3f, 0.305f, 0.31f, 0.3199f}) {
    source.clip = Tone(seconds);
    source.clip->Want();
    while (source.clip->Want()->ready < source.clip->frames) std::this_thread::yield();
    source.Play();
    EXPECT_GT(Hear(0.3f).first, 0.1f);
    Hear(0.04f);
    EXPECT_EQ(Hear(0.2f).first, 0) << seconds;
  }
}

TEST_F(SoundTest, IsGeneratedBeforeItPlays) {
  ASSERT_TRUE(Sound::OpenCapture());
  std::atomic<bool> isMade = false;
  source.clip = Tone(1);
  source.clip->make = [&](Clip::Writer&) {
    isMade = true;
    isMade.notify_one();
  };
  Sound::Update();
  // Nothing was played, so an update alone has to start the making. If it doesn't, this waits
  // forever rather than failing.
  isMade.wait(false);
}

TEST_F(SoundTest, TheSoundsOfOneObjectBeginTogether) {
  ASSERT_TRUE(Sound::OpenCapture());
  std::atomic<bool> mayBeMade = false;
  auto& late = place.Add<SoundSource>();
  source.clip = Tone(1);
  late.clip = Tone(1);
  // The capture copies the old function before the assignment replaces it. The wrapper holds the
  // making back until the flag is set.
  late.clip->make = [&, make = late.clip->make](Clip::Writer& to) {
    mayBeMade.wait(false);
    make(to);
  };
  source.Play();
  while (source.clip->Want()->ready < source.clip->frames) std::this_thread::yield();
  late.Play();
  // The first clip is complete, yet it stays silent until its neighbour is ready too; otherwise
  // their times would differ at the end.
  EXPECT_EQ(Hear(0.2f).first, 0);
  mayBeMade = true;
  mayBeMade.notify_one();
  while (late.clip->Want()->ready < late.clip->frames) std::this_thread::yield();
  EXPECT_GT(Hear(0.2f).first, 0.3f);
  EXPECT_EQ(source.time, late.time);
}

TEST_F(SoundTest, LongClipsPlayWhileTheyAreMade) {
  ASSERT_TRUE(Sound::OpenCapture());
  source.clip = std::make_shared<Clip>();
  source.clip->channels = 2;
  source.clip->frames = 60 * source.clip->rate;
  // Statics need no capture and outlive the test's body, so the making thread can use them at any
  // time.
  static std::atomic<int> made, isOver;
  source.clip->make = [](Clip::Writer& to) {
    std::vector<float> second(to.rate * 2, 0.25f);
    while (to.Add(second)) {
      ++made;
      while (made == 3 && !isOver) std::this_thread::yield();  // slow from here on
    }
    made = -1;
  };
  source.Play();
  Hear(0.02f);
  while (made < 3) std::this_thread::yield();
  // Three seconds exist and the maker stands still, so hearing two of them proves that playing
  // doesn't wait for the whole minute. A constant signal has its own value as loudness.
  EXPECT_NEAR(Hear(2).first, 0.25f, 0.01f);

  Clip next = *source.clip;
  next.make = [](Clip::Writer& to) { to.Add({0, 0}); };
  auto begun = next.Want();
  for (int ms = 0; ms < 5000 && !begun->ready; ++ms) usleep(1000);
  EXPECT_TRUE(begun->ready) << "it doesn't wait for the first one";
  source.Stop();
  Hear(0.1f);
  isOver = 1;
  while (made != -1) std::this_thread::yield();  // nobody listens: it isn't made to its end
}

TEST_F(SoundTest, AnArtistsFileTakesTheNameOfAGeneratedSound) {
  std::string content = testing::TempDir() + "mv2-content";
  setenv("MV2_CONTENT", content.c_str(), 1);
  // The explicit length is needed because the text contains zero bytes, at which a plain literal
  // would end. It holds two frames of two 16-bit channels.
  std::string wav(
      "RIFF\0\0\0\0WAVEfmt "
      "\x10\0\0\0\x01\0\x02\0\x40\x1f\0\0\0\x7d\0\0\x04\0\x10\0data\x08\0\0\0\x00\x40\x00\xc0\0\0\0\0",
      52);
  Clip::Provide("horn", 3, 1, {});
  Clip::Provide("bell", 3, 1, {});
  Files::Write(content + "/sounds/horn.wav", wav);
  Files::Write(content + "/sounds/bell.wav", "RIFF of another kind");
  auto horn = Clip::Load("horn");
  EXPECT_EQ(horn->rate, 8000);
  EXPECT_EQ(horn->frames, 2);
  EXPECT_EQ(horn->MakeNow()[0], 16384 / 32767.f);
  EXPECT_EQ(horn->MakeNow()[1], -16384 / 32767.f);
  // The file can't be read as a sound, so the generated clip of 3 s is used. An unknown name gives
  // an empty clip, not a null pointer.
  EXPECT_EQ(Clip::Load("bell")->Length(), 3);
  EXPECT_EQ(Clip::Load("nothing")->Length(), 0);
}

// Every sound that the game makes is there, as long as it says, neither too soft nor clipped; what repeats
// has no seam, and the pieces of music begin at once.
TEST(Sounds, AreHeardWithoutClicks) {
  for (auto& name : Clip::Provided()) {
    SCOPED_TRACE(name);
    auto clip = Clip::Load(name);
    std::vector<float> sound;
    if (clip->IsLong()) {
      auto begun = clip->Want();
      while (begun->ready < 2 * clip->rate) std::this_thread::yield();
      // Two seconds of frames are 4 * rate values in stereo. They are stored as 16-bit numbers and
      // are scaled here to the range that MakeNow returns.
      sound.assign(begun->data.begin(), begun->data.begin() + 4 * clip->rate);
      for (auto& s : sound) s /= 32767;
    } else {
      sound = clip->MakeNow();
      ASSERT_EQ(sound.size(), size_t(clip->frames) * clip->channels);
    }
    double power = 0;
    float peak = 0, step = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
      power += sound[i] * sound[i];
      peak = std::max(peak, std::abs(sound[i]));
      if (i >= size_t(clip->channels)) step = std::max(step, std::abs(sound[i] - sound[i - clip->channels]));
    }
    EXPECT_GT(std::sqrt(power / sound.size()), 0.01);
    EXPECT_LT(peak, 0.96f);
    // Where a loop closes, the jump from the last frame to the first may be hardly larger than the
    // largest step inside the sound. Long clips are exempt, as only their beginning was fetched.
    float seam = std::abs(sound.front() - sound[sound.size() - clip->channels]);
    EXPECT_TRUE(clip->IsLong() || seam <= step * 1.1f + 0.01f) << seam;
  }
  Clip::StopMaking();
}
