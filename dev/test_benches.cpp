/*
 * Holds unrelated benches, each a behaviour that a scene can place by name: a scratch pad that
 * logs small calculations, a viewer for rows of a text table, a display check and an engine sound
 * mixer. They share no state with one another. Their wired references and settings are filled
 * before Created(), after which Started() prepares a bench and Frame() keeps it going; the scratch
 * pad also has handlers for buttons.
 */
#include <algorithm>
#include <array>
#include <ctime>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/strings.h"
#include "engine/input/input.h"
#include "engine/sound/sound.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/effect_manager.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/state/gms.h"
#include "game/state/pref_arrays.h"

// Small benches for developers. The scene BenchGallery has them all.
namespace game {
namespace {
using namespace engine;

// A scratch pad for trying things out.
struct NewBehaviourScript : Behaviour {
  inline static Ref<NewBehaviourScript> inst;
  inline static std::vector<bool> testArray = std::vector<bool>(55);
  [[maybe_unused]] inline static std::array<int, 5> rewardedAdsRequest{};
  Setting<int> challenger{this, "challenger"}, level{this, "level"};
  Wired<SimpleEffectManager> effectManager{this, "effectManager"};
  std::vector<int> numbers;
  std::time_t created = 0;
  int prize = 0;
  float xpForLast = 0, testValue = 10;
  bool main = false, sub = false, go = false;

  void Created() override {
    inst = this;
    created = std::time(nullptr);
    for (int i = 0; i < 8; ++i) Log::Info(std::to_string(numbers.emplace_back(Random::Range(0, 10))));
    // Only the first 2 is reported, and nothing is logged if there is none.
    if (auto two = std::ranges::find(numbers, 2); two != numbers.end())
      Log::Info("Index of 2 = " + std::to_string(two - numbers.begin()));
    int challengers = GMS::tournamentTotalChallengers;
    // The sum of 1200 * k for k from 1 to the number of challengers: with 4 of them, 1200 * 4 * 5
    // / 2 = 12000. Multiplying before halving keeps it exact in integers.
    Log::Info("Tournament sum = " + std::to_string(1200 * challengers * (challengers + 1) / 2));
    // The samples are 402 m at 10 s and 403 m at 10.02 s. On a straight line between them, 402.336
    // m is reached at 10 + 0.336 * 0.02 = 10.007 s, which is the figure to compare the log with.
    Log::Info("Regularized time = " + Decimals(GMS::RegularizeTime(10.02f, 10, 403, 402, 402.336f), 3));
  }
  void Started() override { prize = challenger * 500 + 500; }
  void Frame() override {
    Log::Info("Time = " + Decimals(float(Clock::time), 2));
    xpForLast = Random::Range(0.f, 3.f);
  }

  void Save() {
    PrefArrays::SetBoolArray("TestArray", testArray);
    Log::Info("Saved " + std::to_string(testArray.size()) + " flags");
  }
  void Load() {
    // Without a saved array the flags stay as they are.
    if (Preferences::HasKey("TestArray")) testArray = PrefArrays::GetBoolArray("TestArray");
  }
  void ToggleMain() { Log::Info((main = !main) ? "main = True" : "main = False"); }
  void ToggleSub() { Log::Info((sub = !sub) ? "sub = True" : "sub = False"); }
  void Test() {
    // 0.1 has no exact binary form, so the error grows with each press. The first figure in the
    // log shows it, as Value writes all digits needed to read the same float back; the second is
    // rounded.
    testValue -= 0.1f;
    Log::Info("Test value = " + Value(testValue).Text() + ", rounded " + DecimalsAtMost(testValue, 2));
  }
  void Count() {
    xpForLast = 0;
    // With level 3 and an xpGain of 50 this gives 1000 + 1050 + 1100 = 3150; level 0 gives 0.
    for (int i = 0; i < level; ++i) xpForLast += 1000 + float(GMS::xpGain) * float(i);
  }
  static float GetSecondsSinceTimeStamp(float timeStamp, float capToMaxTime) {
    // A cap below 1 means no cap: 90 with a cap of 60 gives 60, with a cap of 0 it stays 90.
    return capToMaxTime >= 1 ? std::min(timeStamp, capToMaxTime) : timeStamp;
  }
  std::string GetTimeSpan() const {
    char text[40];
    // The string is built from the buffer and the length that strftime returns. The format makes
    // 22 characters, well within the buffer; a longer one that didn't fit would return 0 and so
    // give an empty text.
    return {text, std::strftime(text, sizeof text, "%m/%d/%Y %I:%M:%S %p", std::localtime(&created))};
  }
  static int CountCornersVisibleInRectTransform(Rectangle::Bounds screenBounds, const Rectangle& inRect) {
    int count = 0;
    for (Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
      // The shares run from 0 to 1 across the size, so they give the corners in the rectangle's
      // own coordinates, which ToCanvas() then carries over to those of the bounds.
      Vec2 corner = inRect.ToCanvas()(share * inRect.Size());
      Log::Info("Corner at " + Decimals(corner.x, 0) + ", " + Decimals(corner.y, 0));
      count += screenBounds.Contains(corner);
    }
    return count;
  }
  static bool IsFullyVisibleFromRectTransform(Rectangle::Bounds screenBounds, const Rectangle& inRect) {
    // Four corners are enough: whatever lies between them is then inside the bounds as well.
    return CountCornersVisibleInRectTransform(screenBounds, inRect) == 4;
  }
  void Report() {
    bool isVisible = IsFullyVisibleFromRectTransform({Vec2(0), Canvas::kSize}, *object().rectangle);
    float age = GetSecondsSinceTimeStamp(float(Clock::time), 60);
    Log::Info("Created " + GetTimeSpan() + ", " + Decimals(age, 0) + " s ago, prize " +
              std::to_string(prize) + (isVisible ? ", fully visible" : ", partly hidden"));
  }

  Sequence Wait() {
    co_await GMS::twoSecondDelay;
    co_await GMS::twoSecondDelay;
    effectManager->Play(0);
  }
  Sequence WaitABit() {
    co_await GMS::frameDelay;
    for (int number : numbers) Log::Info(std::to_string(number));
  }
  Sequence wait() {
    co_await GMS::secondDelay;
    go = true;
  }
};
// Wait and wait are two handlers; names are compared with their case, so a scene must spell them
// exactly.
BEHAVIOUR(NewBehaviourScript, Save, Load, ToggleMain, ToggleSub, Test, Count, Report, Wait, WaitABit, wait)

// Shows one row of a table of texts in all its languages.
struct Testing : Behaviour {
  Setting<std::string> csvFile{this, "csvFile"};
  Wired<InputField> rowInput{this, "rowInput"};
  WiredList<Text> columns{this, "columns"};
  char rowSeperater = '\n', columnSeperator = ';';
  std::string vIn = "0";
  int vOut = 1;
  std::vector<std::string> rows;

  void Started() override {
    rowInput->content = InputField::kIntegerNumber;
    rows = Split(Files::Read(Files::Content(csvFile)).value_or(""), rowSeperater);
  }
  void Frame() override {
    static constexpr const char* kHeadings[] = {"Key:", "English:", "French:", "Spanish:"};
    vIn = rowInput->text;
    // Text that is no number reads as 0 and becomes row 1, and 2.7 becomes row 2. The upper limit
    // keeps the conversion to int within range.
    vOut = int(std::clamp(Value(vIn).As<float>(), 1.f, 1e6f));
    // Numbers past the end go to the last row but one, which is also where Add() stops: with 10
    // rows, 12 becomes 9. Rows count from 1, so row 1 is rows[0].
    if (vOut > int(rows.size())) GoTo(std::max(int(rows.size()) - 1, 1));
    auto cells = Split(rows.at(size_t(vOut - 1)), columnSeperator);
    // A short row gets empty cells and surplus cells are dropped, so each cell has a heading. The
    // scene must supply a text for each of the four.
    cells.resize(std::size(kHeadings));
    for (size_t i = 0; i < cells.size(); ++i)
      columns[i]->text =
          std::string("<size=150%><color=#B3B3B3>") + kHeadings[i] + "</color></size>\n" + cells[i];
  }
  // The field has to change along with vOut, because the next frame reads vOut back from the
  // field.
  void GoTo(int row) { rowInput->Set(std::to_string(vOut = row)); }
  void Add() {
    if (vOut < int(rows.size()) - 1) GoTo(vOut + 1);
  }
  void Remove() {
    if (vOut != 1) GoTo(vOut - 1);
  }
};
BEHAVIOUR(Testing, Add, Remove)

// Tells the size and density of the screen, then switches the screen effects on.
struct TestScene : Behaviour {
  Wired<Text> screenText{this, "screenText"};
  Wired<Object> finalImage{this, "finalImage"};

  void Started() override { Run(CheckDisplay()); }
  Sequence CheckDisplay() {
    screenText->text = std::to_string(GMS::startScreenWidth) + " x " +
                       std::to_string(GMS::startScreenHeight) + "\n" +
                       DecimalsAtMost(GMS::startScreenDpi, 1) + " dpi";
    // The size stays readable without the effects for five seconds. The post-process script must
    // sit on this same object.
    co_await Seconds(5);
    finalImage->SetActive(true);
    object().Get<MyPostProcessScript>()->SetEnabled(true);
  }
};
BEHAVIOUR(TestScene)

// Revs an engine with the W key; the space bar picks another way to mix its four loops.
struct CarAudioTest : Behaviour {
  enum Loop { kHighAccel, kLowAccel, kLowDecel, kHighDecel };
  Setting<std::vector<std::string>> clips{this, "clips"};  // in that order
  Setting<int> engineSoundStyle{this, "engineSoundStyle", 1};
  Setting<std::string> mixerGroup{this, "mixerGroup", "EngineVolume"};
  Setting<float> idle{this, "idle", 800}, maxRpm{this, "maxRpm", 6400};
  Setting<float> lowPitchMin{this, "lowPitchMin", 1}, lowPitchMax{this, "lowPitchMax", 6};
  Setting<float> highPitchMultiplier{this, "highPitchMultiplier", 0.25f},
      pitchMultiplier{this, "pitchMultiplier", 1};
  std::vector<Ref<SoundSource>> sources;
  float rpm = 800;
  bool cutOff = false;
  int solution = 0;

  void Started() override {
    // Style 1 plays all four loops, any other style just the first clip. The scene must name at
    // least that many clips, or at() throws.
    for (size_t i = 0; i < (engineSoundStyle == 1 ? 4u : 1u); ++i) {
      auto& source = object().Add<SoundSource>();
      source.clip = Clip::Load(clips->at(i));
      source.loop = true;
      source.spatial = 1;
      // Silent at first; Frame() sets the volume and starts the loop once it can be heard.
      source.volume = source.doppler = 0;
      source.rollOff = &GMS::soundRollOffCurve;
      source.maxDistance = 100;
      source.priority = SoundSource::kHighestPriority;
      source.group = mixerGroup;
      source.time = Random::Range(0.f, source.clip->Length());
      sources.push_back(source);
    }
  }

  void Frame() override {
    // Revs rise by 1000 a second and fall by 500, so going from 800 to 6400 takes 5.6 s.
    rpm = std::clamp(rpm + (Input::Key("W") ? 1000.f : -500.f) * Clock::deltaTime, 800.f, 6500.f);
    // At or above maxRpm the cut-off flips with every frame, which makes the limiter stutter;
    // below that it is off.
    cutOff = rpm >= maxRpm && !cutOff;
    if (Input::KeyDown("Space")) Log::Info("Solution " + std::to_string(solution = (solution + 1) % 3));

    // n runs from 0 at idle to 1 at maxRpm. h rises quickly and l falls slowly, so the loops
    // overlap in the middle: at n = 0.5 both are 0.75.
    float n = GMS::Proportionalize(rpm, idle, maxRpm, 0, 1), h = 1 - (1 - n) * (1 - n), l = 1 - n * n;
    // With the default settings, n = 0.5 gives 1 + 0.5 * 5 = 3.5 for the low loops and 3.5 * 0.25
    // = 0.875 for the high ones.
    float pitch = std::min(lowPitchMin + n * (lowPitchMax - lowPitchMin), *lowPitchMax) * pitchMultiplier;
    auto volumes =
        solution == 0 ? std::array{h * h, h * l, l * l, h * l} : std::array{n, l * n, 1 - n, h * n};
    for (size_t i = 0; i < sources.size(); ++i) {
      auto& source = *sources[i];
      source.pitch = i == kHighAccel || i == kHighDecel ? pitch * highPitchMultiplier : pitch;
      // During a cut-off the first loop drops to a fixed 0.5 and the others keep the volume of the
      // frame before.
      if (!cutOff || i == kHighAccel) source.volume = cutOff ? 0.5f : volumes[i];
      source.mute = solution == 2 && (i == kLowAccel || i == kHighDecel);
      bool isHeard = source.volume > 0.05f && !source.mute;
      // Play() and Stop() are called only when the state has to change, not in each frame.
      if (isHeard != source.isPlaying()) isHeard ? source.Play() : source.Stop();
    }
  }
};
BEHAVIOUR(CarAudioTest)

// These only mark their objects.
struct CarsTestFlags : Behaviour {
  std::array<bool, 30> testArray{};
};
BEHAVIOUR(CarsTestFlags)
struct BodyControleScript : Behaviour {};
BEHAVIOUR(BodyControleScript)

}  // namespace
}  // namespace game
