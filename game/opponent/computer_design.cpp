#include "game/opponent/computer_design.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/graphics/renderables.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/car_style.h"
#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_ghost.h"
#include "game/race/instantiate_cars.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ComputerDesign)

using engine::Color;
using engine::MeshRenderer;
using engine::Object;
using engine::Random;

namespace {

constexpr Color kWhite = Color::Hex(0xEEF0F3), kIce = Color::Hex(0x8FA6BD), kSilver = Color::Hex(0xB9BEC6),
                kSteel = Color::Hex(0x5C6470), kGraphite = Color::Hex(0x2A2D33),
                kBlack = Color::Hex(0x15161A), kRed = Color::Hex(0xC81E1E), kWine = Color::Hex(0x5E0A18),
                kOrange = Color::Hex(0xE8590C), kYellow = Color::Hex(0xF5B800),
                kBronze = Color::Hex(0x9A6A2F), kGold = Color::Hex(0xC79A45), kBrown = Color::Hex(0x5B3F27),
                kForest = Color::Hex(0x0E4D33), kPine = Color::Hex(0x06231A), kAcid = Color::Hex(0x7FC41C),
                kTeal = Color::Hex(0x19B5C9), kBlue = Color::Hex(0x1552C0), kNight = Color::Hex(0x10224A),
                kPurple = Color::Hex(0x3A1166);

struct Coat {
  Color main, second;
  float power, metallic, smoothness;
};

// clang-format off
// Designs 1 to 10. Their decal, wheels and spoiler are chosen at random.
const struct RandomLook {
  Coat coat;
  int layer;  // of the decal; kLayers: none
  Color color;
  float metallic, smoothness;
  std::vector<int> wheelSets;
} kRandomLooks[] = {
    {{kWhite, kIce, 0.9f, 0.2f, 0.97f}, PaintJob::kHood, kRed, 0.3f, 0.95f, {1, 2, 5, 6}},
    {{kRed, kWine, 0.85f, 0.35f, 0.96f}, PaintJob::kComplete, kWhite, 0.35f, 0.85f, {0, 1, 2, 3, 4, 5, 6, 8, 9}},
    {{kWhite, kIce, 0.75f, 0.25f, 0.96f}, PaintJob::kLayers, {}, 0, 0, {1, 2, 5, 6}},
    {{kBrown, kGold, 0.9f, 1, 0.15f}, PaintJob::kHood, kBlack, 0.35f, 0.65f, {1, 2, 5, 6}},
    {{kBlue, kPurple, 0.75f, 0.1f, 0.98f}, PaintJob::kComplete, kWhite, 0, 1, {2, 3, 5, 6, 7, 8}},
    {{kYellow, kOrange, 0.6f, 0.1f, 0.96f}, PaintJob::kComplete, kBlack, 0, 0, {2, 3, 5, 6, 7, 8}},
    {{kOrange, kRed, 0.6f, 0.1f, 0.95f}, PaintJob::kComplete, kBlack, 0.35f, 1, {0, 1, 2, 3, 5, 6, 7, 8, 9}},
    {{kForest, kPine, 0.6f, 0.1f, 0.96f}, PaintJob::kHood, kSilver, 1, 0.1f, {2, 3, 5, 6, 7, 8}},
    {{kGraphite, kSteel, 0.75f, 0.65f, 0.95f}, PaintJob::kComplete, kTeal, 0.35f, 0.95f, {0, 1, 2, 3, 4, 5, 6, 8, 9}},
    {{kSilver, kSteel, 0.75f, 0.25f, 0.95f}, PaintJob::kComplete, kRed, 0.25f, 1, {1, 2, 3, 5, 6, 8}},
};

// The bosses, by tier; the last two look alike.
const struct Boss {
  Coat coat;
  int wheels, wheelSet, spoiler;
  bool hasCarPaint;
  SpoilerPosition spoilerPosition;
  std::vector<std::pair<int, PaintJob::Decal>> decals;
} kBosses[] = {
    {{kOrange, kWine, 0.84f, 0.15f, 0.95f}, 23, 9, 14, false, {-0.148f, 0, 0},
     {{PaintJob::kHood, {1, kSilver, 0.339f, 0.973f}}}},
    {{kAcid, kBronze, 0, 0.1f, 0.9f}, 15, 1, 7, false, {-0.027f, -0.126f, 0.0387f},
     {{PaintJob::kComplete, {16, kBlack, 0.219f, 0.97f}}}},
    {{kRed, kWine, 0.5f, 0.496f, 0.963f}, 18, 5, 10, false, {-0.206f, 0.0467f, -0.0326f},
     {{PaintJob::kSide, {23, kWhite, 0.35f, 0.96f}}}},
    {{kBlue, kPurple, 0.5f, 0.5f, 0.95f}, 20, 8, 18, true, {}, {{PaintJob::kComplete, {1, kWhite, 0.71f, 1}}}},
    {{kBlack, kNight, 0.7f, 0.5f, 0.95f}, 14, 2, 21, true, {-0.176f, 0.0275f, 0.141f},
     {{PaintJob::kHood, {4, kBlue, 0, 1, {0.06f, -0.016f}, 1.134f}}, {PaintJob::kSide, {5, kBlue, 0, 0.95f}}}},
    {{kPurple, kNight, 0.86f, 0.25f, 0.85f}, 25, 0, 24, false, {},
     {{PaintJob::kComplete, {21, kGold}}, {PaintJob::kSide, {25, kGold}}}},
};
// clang-format on

constexpr int kCompleteDecals[] = {2, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19};
constexpr int kHoodDecals[] = {1, 4, 9, 14, 19};
constexpr int kSpoilers[] = {2, 4, 5, 8, 10, 11, 12, 14, 15, 16, 18, 19, 20, 21, 23, 24, 25};

constexpr struct {
  Color rim, caliper;
  float metallic = 0;
} kWheelSets[] = {{kWhite, kBronze}, {kGraphite, kBronze}, {kBlack, kBlue},   {kSteel, kOrange},
                  {kSilver, kRed},   {kBlack, kTeal},      {kBlack, kBronze}, {kBronze, kSilver},
                  {kSteel, kPurple}, {kWhite, kRed, 0.8f}};

template <class List>
int Any(const List& list) {
  return list[Random::Range(0, int(std::size(list)))];
}

void Apply(const Coat& coat, PaintJob& job) {
  job.main = coat.main;
  job.second = coat.second;
  job.power = coat.power;
  job.metallic = coat.metallic;
  job.smoothness = coat.smoothness;
}

bool IsBossNext(int tier) {
  return MainMenu::menuMV && GMS::currentStage == tier &&
         GMS::mvCurrentChallenger[tier] == GMS::mvTotalChallengers;
}

int BossToBeat() {
  for (int tier = 1; tier <= 7; ++tier)
    if ((GMS::bossChallenged[tier] || IsBossNext(tier)) && !GMS::bossDefeated[tier]) return tier;
  return 0;
}

std::string GenerateName() {
  engine::Log::Info("Generate computer name");
  int tier = GMS::currentStage;
  if (IsBossNext(tier)) return GMS::bossName[tier];
  std::string name = GMS::GetComputerName(tier);
  return name.empty() ? GMS::computerName : name;
}

}  // namespace

int ComputerDesign::RandomizeDesign() { return Random::Range(1, 11); }
void ComputerDesign::ResetDesign(PerTier<int>& designs) { designs[GMS::currentStage] = 0; }

void ComputerDesign::Renew(KeptLook look) {
  if (look.number != 0) return;
  look.number = RandomizeDesign();
  look.design.copyDone = false;
}

void ComputerDesign::RefreshComputerDesign() {
  auto& car = InstantiateCars::inst->computerCar;
  if (!car) return;
  bool isKnown = GMS::retryRace || (GMS::race && isAnnounced);
  isAnnounced = !GMS::race;
  if (!isKnown) SetupDesign();
  GMS::computerName = look.computerName;
  if (auto plate = car->Find("CarBodyWithWheels/CarBody/LicensePlate"))
    plate->Get<engine::Text>()->text = GMS::computerName;
  lastComputerDesign == kLikePlayer ? void(Run(GhostCarDesign(car))) : Wear(*car);
}

void ComputerDesign::SetupDesign() {
  int number = MainMenu::menuCosmeticAttack ? kCosmeticAttack
               : MainMenu::menuGhostAttack  ? kLikePlayer
                                            : RandomizeDesign();
  CarDesign* kept = nullptr;
  auto* event = MapEvent::Chosen();
  if (int boss = BossToBeat()) {
    number = kBoss + boss;
  } else if (event && event->look) {
    auto own = event->look();
    kept = &own.design;
    if (own.number > 0) number = own.number;
  }
  lastComputerDesign = number;
  if (kept)
    engine::Log::Info(std::string("ComputerDesign check for is copyDone = ") +
                      (kept->copyDone ? "True" : "False"));
  look = kept && kept->copyDone ? *kept : ComputerDesignNumber(number);
  if (kept) *kept = look;
}

CarDesign ComputerDesign::ComputerDesignNumber(int number) {
  CarDesign d;
  d.copyDone = true;
  d.computerName = GenerateName();
  d.paint = PaintJob::Stock(InstantiateCars::computerCarBodyNumber);
  d.computerWheelSet = look.computerWheelSet;  // for the looks that choose none
  if (number == kCosmeticAttack) {
    CosmeticAttackPanel::DrawFirstRequirements();
    d.paint.pattern = CosmeticAttackPanel::carPaintReqNumber;
    d.spoilerNumber = CosmeticAttackPanel::spoilerReqNumber;
    d.computerWheelNumber = CosmeticAttackPanel::wheelReqNumber;
    d.hasCarPaint = true;
  } else if (number > kBoss) {
    const Boss& boss = kBosses[std::min<size_t>(number - kBoss, std::size(kBosses)) - 1];
    Apply(boss.coat, d.paint);
    for (auto& [layer, decal] : boss.decals) d.paint.decals[layer] = decal;
    d.computerWheelNumber = boss.wheels;
    d.computerWheelSet = boss.wheelSet;
    d.spoilerNumber = boss.spoiler;
    d.hasCarPaint = boss.hasCarPaint;
    d.spoilerPosition = boss.spoilerPosition;
  } else if (number >= kRandom) {
    auto& random = kRandomLooks[number - kRandom];
    Apply(random.coat, d.paint);
    d.computerWheelSet = Any(random.wheelSets);
    if (GMS::RandomBool()) d.spoilerNumber = Any(kSpoilers);
    d.hasCarPaint = GMS::RandomBool();
    if (random.layer < PaintJob::kLayers)
      d.paint.decals[random.layer] = {
          random.layer == PaintJob::kHood ? Any(kHoodDecals) : Any(kCompleteDecals), random.color,
          random.metallic, random.smoothness};
    d.computerWheelNumber = Any(GMS::randomWheels);
  }
  if (MainMenu::menuCarAttack) d.computerWheelNumber = InstantiateWheels::wheelsSelected;
  if (auto* lent = MapEvent::CarLent()) d.computerWheelNumber = lent->wheels;
  return d;
}

void ComputerDesign::Wear(Object& car) {
  InstantiateComputerWheels(car);
  if (GMS::IsCarLent()) return;
  look.paint.Put(car.Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial());
  InstantiateComputerSpoiler(car);
}

void ComputerDesign::InstantiateComputerWheels(Object& car) {
  InstantiateWheels::Mount(car, look.computerWheelNumber,
                           ComputerControleScript::computerScript->driveWheelType);
  auto& set = kWheelSets[look.computerWheelSet];
  if (!GMS::IsCarLent()) InstantiateWheels::WheelsColor(car, set.rim, set.caliper, set.metallic, 0.95f);
}

void ComputerDesign::InstantiateComputerSpoiler(Object& car) {
  auto mounted = InstantiateSpoiler::Mount(car, look.spoilerNumber);
  if (!mounted) return;
  ComputerSpoilerResize(car, *mounted);
  PaintJob paint;
  if (look.hasCarPaint)
    paint = look.paint, paint.decals = {};
  else
    Apply({kBlack, kGraphite, 0.5f, 0.358f, 0.978f}, paint);
  paint.Put(mounted->Get<MeshRenderer>()->OwnMaterial());
  SpoilerSpecs(look.spoilerNumber, look.spoilerPosition.spoilerScaleValue);
}

void ComputerDesign::ComputerSpoilerResize(Object& car, Object& spoiler) {
  float width = ComputerControleScript::computerScript->carWidth;
  engine::Log::Info("computer size" + std::to_string(width / InstantiateSpoiler::startSize) +
                    "-------------" + std::to_string(width));
  InstantiateSpoiler::Fit(car, spoiler, width, look.spoilerPosition);
}

void ComputerDesign::Disabled() {
  if (auto& opponent = ComputerControleScript::computerScript)
    InstantiateWheels::ResetWheelAndTireShader(opponent->object());
}

// An opponent's spoiler is heavier than the same one on the player's car.
void ComputerDesign::SpoilerSpecs(int spoiler, float scaleOffset) {
  float volume = InstantiateSpoiler::SpoilerWingSpan(spoiler) * InstantiateSpoiler::SpoilerHeight(spoiler) *
                 InstantiateSpoiler::SpoilerThickness(spoiler);
  auto& model = *ComputerControleScript::computerScript;
  float size = scaleOffset + 1;
  model.spoilerMass = (volume * 1500.f + InstantiateSpoiler::SpoilerBaseMass(spoiler)) * size;
  model.spoilerLiftArea =
      InstantiateSpoiler::SpoilerWingSpan(spoiler) * InstantiateSpoiler::SpoilerThickness(spoiler) * size;
}

// In the next frame the player's own car is ready to be copied.
engine::Sequence ComputerDesign::GhostCarDesign(engine::Ref<Object> to) {
  co_await engine::NextFrame();
  auto& from = InstantiateCars::inst->playerCar;
  if (!from || !to) co_return;
  auto& model = *ComputerControleScript::computerScript;
  InstantiateWheels::Mount(*to, InstantiateWheels::wheelsSelected, model.driveWheelType);
  auto place = to->Find("CarBodyWithWheels/CarBody/SpoilerPosition");
  auto playersPlace = from->Find("CarBodyWithWheels/CarBody/SpoilerPosition");
  place->localPosition = playersPlace->localPosition;
  place->localScale = playersPlace->localScale;
  for (auto* spoiler : playersPlace->Children()) ComputerGhost::CopyShape(*spoiler, *place);
  SpoilerSpecs(CarStyle::look.spoilerNumber, CarStyle::look.spoilerScaleValue);

  auto theirs = from->GetAllInChildren<MeshRenderer>();
  for (auto& part : to->GetAllInChildren<MeshRenderer>()) {
    auto twin = std::ranges::find_if(theirs, [&](auto& other) { return other->mesh == part->mesh; });
    if (twin == theirs.end()) continue;
    part->object().SetActive((*twin)->object().activeSelf());
    for (size_t i = 0; i < part->materials.size(); ++i) part->OwnMaterial(i) = *(*twin)->materials[i];
  }
}

}  // namespace game
