#include <numeric>

#include "engine/sound/sound.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/engine_loops.h"
#include "game/presentation/game_music.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/music_3d.h"
#include "game/presentation/reverb_zone_script.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;

struct Presentation : WorldTest {
  static void Run(float seconds) {
    for (int i = 0; i < int(std::lround(seconds * 50)); ++i) {
      Frame(0.02f);
      Sound::Update();
    }
  }
};

struct GameSoundsTest : Presentation {
  GameSounds& Make() {
    Scene(R"(<use template="sounds/GameSounds" name="GameSounds" persist="true"/>)");
    Run(0.02f);
    return *GameSounds::inst;
  }
  static std::set<std::string> Playing() {
    std::set<std::string> names;
    for (auto& s : GameSounds::inst->object().GetAllInChildren<SoundSource>()) {
      if (s->isPlaying()) names.insert(s->object().name);
      s->Stop();
    }
    return names;
  }
};
using Names = std::set<std::string>;

TEST_F(GameSoundsTest, EveryCallPlaysItsOwn) {
  auto& s = Make();
  EXPECT_EQ(s.object().GetAllInChildren<SoundSource>().size(), 28u);
  s.BuySound();
  EXPECT_EQ(Playing(), Names{"buySound"});
  s.MenuButton();
  EXPECT_EQ(Playing(), Names{"entrySound"});
  s.InfoSound();
  EXPECT_EQ(Playing(), Names{});
  s.ShiftSound(1);
  EXPECT_EQ(Playing(), Names{"shiftSound"}) << "neutral has no boost to let off";
  for (int gear : {0, 2}) {
    s.ShiftSound(gear);
    EXPECT_EQ(Playing(), (Names{"shiftSound", "turboDecompressingSound"}));
  }
  s.StopNitroSound();
  EXPECT_EQ(Playing(), Names{});
  s.NitroSound();
  s.StopNitroSound();
  EXPECT_EQ(Playing(), (Names{"nitroBurstSound", "nitroEndSound"}));
  s.NitroSound();
  s.AcceptSound();
  s.EndCarSounds();
  EXPECT_EQ(Playing(), Names{"acceptSound"});
  Scene("", "Next");
  EXPECT_TRUE(GameSounds::inst) << "it outlives the scene";
}

TEST_F(GameSoundsTest, TheSliderSwitchesAllOfThemOffAndOn) {
  auto& s = Make();
  struct {
    float volume;
    bool isOn;
  } cases[] = {{0.01f, false}, {0.0101f, true}, {0, false}, {1, true}};
  for (auto& c : cases) {
    s.NitroSound();
    GMS::soundVolume = c.volume;
    s.SetMixerVolume();
    EXPECT_EQ(Mixer::Get("EngineVolume") > -80, c.isOn) << c.volume;
    for (auto& source : s.object().GetAllInChildren<SoundSource>()) EXPECT_EQ(source->mute, !c.isOn);
    Playing();
    s.Beep();
    EXPECT_EQ(Playing().size(), size_t(c.isOn));
  }
}

// Between two of its loops, an engine is as loud as in each of them.
TEST(EngineLoopsTest, NeighboursAreBlendedInStep) {
  constexpr int kFrames = 20000;
  for (int kind : EngineLoops::kCylinders)
    for (int lower = 0; lower < 3; ++lower) {
      SCOPED_TRACE(EngineLoops::Name(kind, true, lower));
      float rpm = std::sqrt(EngineLoops::kSpeeds[lower] * EngineLoops::kSpeeds[lower + 1]);
      auto mix = EngineLoops::Mix(rpm);
      std::vector<float> blend(kFrames);
      auto loudness = [](const std::vector<float>& sound) {
        return std::sqrt(std::inner_product(sound.begin(), sound.end(), sound.begin(), 0.f) / sound.size());
      };
      float alone = 0;
      for (int speed : {lower, lower + 1}) {
        auto loop = Clip::Load(EngineLoops::Name(kind, true, speed))->MakeNow();
        double at = EngineLoops::AnyCycle(speed) * 44100;
        for (int i = 0; i < kFrames; ++i, at += rpm / EngineLoops::kSpeeds[speed])
          blend[i] += mix[speed] * loop[size_t(at) % loop.size()];
        alone += mix[speed] * loudness(loop);
      }
      EXPECT_GT(loudness(blend), 0.8f * alone);
    }
}

struct GameMusicTest : Presentation {
  GameMusicTest() {
    for (int i = 0; i < 12; ++i) Clip::Provide("track" + std::to_string(i), i == 4 ? 10 : 60, 2, {});
    Document::Define(
        "scenes/LogoScene",
        R"(<scene><object name="GameMusic" behaviour="GameMusic" persist="true"><object name="album">
      <repeat count="12" as="i"><sound name="track{i}" clip="track{i}"/></repeat></object></object></scene>)");
  }
  void Go(const std::string& scene) {
    if (scene != "LogoScene") Document::Define("scenes/" + scene, "<scene/>");
    Scenes::Load(scene);
  }
  static std::map<int, float> Playing() {  // tracks and their volumes
    std::map<int, float> playing;
    for (int i = 0; i < 12; ++i)
      if (auto& s = *GameMusic::inst->album[i]; s.isPlaying()) playing[i] = std::round(s.volume * 10) / 10;
    return playing;
  }
};
using Tracks = std::map<int, float>;

TEST_F(GameMusicTest, ScenesFadeIntoEachOther) {
  Go("LogoScene");
  Run(0.1f);
  Go("PlayerHome");
  Run(2.1f);
  EXPECT_EQ(Playing(), (Tracks{{2, 1.f}}));
  Go("MainMenu");
  EXPECT_EQ(Playing(), (Tracks{{2, 1.f}, {4, 0.f}}));
  Run(1);
  EXPECT_EQ(Playing(), (Tracks{{2, 0.5f}, {4, 0.5f}}));
  Go("GarageStage1");  // in the middle of it: still only one is left in the end
  Run(2.1f);
  EXPECT_EQ(Playing(), (Tracks{{6, 1.f}}));
  float time = GameMusic::inst->album[6]->time;
  Go("CreateCar");
  Run(0.1f);
  EXPECT_EQ(Playing(), (Tracks{{6, 1.f}}));
  EXPECT_GT(GameMusic::inst->album[6]->time, time) << "the same pair goes on";
  for (auto* strip : {"TestDrive", "Race1"}) {
    Go(strip);
    Run(2.1f);
    EXPECT_EQ(Playing(), Tracks{}) << strip << " has its own music";
    Go("GarageStage1");
  }
}

TEST_F(GameMusicTest, BaseAndLoopTakeTurns) {
  Go("LogoScene");
  Go("MainMenu");
  Run(8.9f);
  EXPECT_EQ(GameMusic::inst->track, 4);
  Run(0.2f);
  EXPECT_EQ(GameMusic::inst->track, 5) << "a second before the end";
  Run(2);
  EXPECT_EQ(Playing(), (Tracks{{5, 1.f}}));
  GameMusic::inst->album[5]->time = 59;
  Run(0.04f);
  EXPECT_EQ(GameMusic::inst->track, 4);
  EXPECT_LT(GameMusic::inst->album[4]->time, 1);
}

TEST_F(GameMusicTest, TheSliderStopsAndStartsIt) {
  Go("LogoScene");
  Go("MainMenu");
  Run(2.1f);
  GMS::musicVolume = 0.01f;
  GameMusic::inst->SetMixerVolume();
  EXPECT_EQ(Playing(), Tracks{});
  Go("PlayerHome");
  Run(0.1f);
  EXPECT_EQ(Playing(), Tracks{});
  GMS::musicVolume = 0.5f;
  GameMusic::inst->SetMixerVolume();
  Run(2.1f);
  EXPECT_EQ(Playing(), (Tracks{{2, 1.f}}));
}

struct StripSounds : GameMusicTest {
  Object* car;
  void Start(const std::string& more = "") {
    Go("LogoScene");
    Document::Define("scenes/Race1", R"(<scene><object name="CameraResultsPosition" position="1 2 380"/>
      <object behaviour="Music3D"><sound name="startMusic" clip="track1" volume="0" spatial="1" maxDistance="100"/>
      <sound name="MusicFinish" clip="track2" spatial="1" maxDistance="100"/><sound name="audienceSound" clip="track3"/></object>)" +
                                         more + "</scene>");
    Scenes::Load("Race1");
    car = &Object::Create("Car");
    GMS::race = true;
    GMS::distance = 402.336f;
    auto& race = Object::Create("Race");
    InstantiateCars::inst = race.Add<InstantiateCars>();
    InstantiateCars::inst->playerCar = *car;
    CameraRace::inst = race.Add<CameraRace>();
  }
};

TEST_F(StripSounds, MusicWaitsAtTheLinesAndComesAlongFromTheFinish) {
  Start();
  auto& start = Find<SoundSource>("startMusic");
  auto& crowd = Find<SoundSource>("audienceSound");
  Ref<SoundSource> end = Find<SoundSource>("MusicFinish");
  Run(0.4f);
  EXPECT_FALSE(start.isPlaying() || crowd.isPlaying());
  Run(1.2f);
  EXPECT_TRUE(start.isPlaying() && crowd.isPlaying() && !end->isPlaying());
  EXPECT_NEAR(start.volume, 0.5f, 0.1f);
  car->localPosition.z = 101;
  Run(0.5f);
  EXPECT_TRUE(start.isPlaying()) << "it fades out";
  Run(1.6f);
  EXPECT_FALSE(start.isPlaying() || crowd.isPlaying());
  for (bool isPaused : {true, false}) {
    GMS::pause = isPaused;
    Run(1.1f);
    EXPECT_EQ(start.isPlaying(), isPaused) << "no pause is silent";
  }
  car->localPosition.z = 310;
  Run(0.04f);
  EXPECT_TRUE(end->isPlaying());
  EXPECT_EQ(end->spatial, 1) << "it comes from its place again after a pause";
  EXPECT_FLOAT_EQ(end->object().Position().z, 402.336f);
  Race::finish = true;
  car->localPosition.z = 600;
  Run(2.1f);
  EXPECT_EQ(end->spatial, 0) << "it doesn't stay behind at the line while the player waits for the result";
  CameraRace::inst->cameraView = 3;
  Run(0.04f);
  EXPECT_EQ(end->spatial, 0);
  EXPECT_FLOAT_EQ(end->object().Position().z, 380);
  Go("MainMenu");
  ASSERT_TRUE(end);
  EXPECT_TRUE(end->isPlaying());
  Run(1);
  EXPECT_NEAR(end->volume, 0.5f, 0.05f);
  Run(1.1f);
  EXPECT_FALSE(end) << "it has faded away";
}

TEST_F(StripSounds, APauseAtTheFinishHasOnePieceOfMusic) {
  Start();
  auto& start = Find<SoundSource>("startMusic");
  auto& end = Find<SoundSource>("MusicFinish");
  Run(2.6f);
  car->localPosition.z = 310;
  Run(0.5f);
  EXPECT_TRUE(start.isPlaying() && end.isPlaying()) << "one fades into the other";
  GMS::pause = true;
  Run(2.1f);
  EXPECT_TRUE(end.isPlaying() && !start.isPlaying());
  end.Stop();  // A long pause outlasts it.
  Run(0.04f);
  EXPECT_TRUE(end.isPlaying() && !start.isPlaying());
}

TEST_F(StripSounds, MusicGoesOnWhereTheTestDriveLeavesTheStrip) {
  Start();
  GMS::race = false, GMS::drive = true;
  auto& end = Find<SoundSource>("MusicFinish");
  car->localPosition.z = 2000;
  Run(2.1f);
  EXPECT_TRUE(end.isPlaying());
  EXPECT_EQ(end.spatial, 0);
}

TEST_F(StripSounds, WhoeverLeavesEarlyHearsItsMusicFadeOut) {
  Start();
  Ref<SoundSource> start = Find<SoundSource>("startMusic");
  Run(2.6f);
  GMS::loading = true;
  Run(0.02f);
  Go("PlayerHome");
  GMS::loading = false;
  ASSERT_TRUE(start);
  Run(1);
  EXPECT_NEAR(start->volume, 0.5f, 0.05f);
  Run(1.1f);
  EXPECT_FALSE(start);
}

TEST_F(StripSounds, TheSliderBringsBackItsMusicAndNoOther) {
  GMS::musicVolume = 0;
  Start();
  Run(0.6f);
  EXPECT_EQ(Mixer::Get("3DMusicVolume"), -80);
  EXPECT_EQ(Mixer::Get("SoundVolume"), 0) << "the crowd";
  GMS::musicVolume = 0.5f;
  GameMusic::inst->SetMixerVolume();
  Run(0.1f);
  EXPECT_NEAR(Mixer::Get("3DMusicVolume"), -6, 0.1f);
  EXPECT_TRUE(Find<SoundSource>("startMusic").isPlaying());
  EXPECT_EQ(Playing(), Tracks{});
}

TEST_F(StripSounds, ReverberationRidesAlong) {
  Start(
      R"(<object name="Open" behaviour="ReverbZoneScript"/><object name="Tunnel" behaviour="ReverbZoneScript" stage="3"/>)");
  auto& tunnel = Find("Tunnel");
  for (auto [z, zone] : {std::pair{208.f, 0.f}, {208.5f, 208.5f}, {734.9f, 734.9f}, {735.f, 734.9f}}) {
    car->localPosition.z = z;
    Run(0.02f);
    EXPECT_FLOAT_EQ(tunnel.Position().z, zone);
    EXPECT_FLOAT_EQ(Find("Open").Position().z, z);
  }
  EXPECT_EQ(Find("Open").Parent(), car);
}
