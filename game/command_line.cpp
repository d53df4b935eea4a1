#include "game/command_line.h"

#include <cstdio>
#include <cstdlib>

#include "engine/core/log.h"
#include "engine/program/program.h"
#include "engine/program/tour.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "platform/desktop.h"
#include "platform/notifications.h"
#include "platform/relay_server.h"

namespace game {
using namespace engine;

namespace {
// Drives the player's car in a benchmark. Returns true once it is 100 m down the strip.
bool DriveOff() {
  auto* car = PlayerModel();
  auto cluster = StartCluster::inst;
  if (!car || !cluster || !CameraRace::isAnimationFinish) return false;
  GMS::manualTransmission = false;
  cluster->Accelerate();
  bool isDue = car->gear == 1 ? Race::start || GMS::drive : car->rpm > 0.9f * car->engineMaxRpm;
  if (isDue && car->gearUp) cluster->GearUp();
  return PlayerCar()->Position().z > 100;
}
}  // namespace

int CommandLine::Run(int count, char** arguments) const {
  constexpr const char* kTitle = "Miro Vane II";
  const std::string best = std::to_string(GMS::maxQualityLevel),
                    full = std::to_string(GMS::maxDetailQualityLevel);
  std::string usage = "usage: " + program + " [--window WxH] [--data DIR] [--verbose] [SCENE]\n";
  for (auto& line : std::vector<std::string>{
           "--tour FILE [--window WxH] [--data DIR] [--shots DIR] [--strict] [--verbose]",
           "--bench SCENE [--quality 0.." + best + "] [--detail 0.." + full + "] [--moving] [--window WxH]",
           "--relay PORT"})
    usage += "       " + program + " " + line + "\n";
  usage += moreUsage;
  const std::string help =
      "A drag-racing game.\n\n" + usage +
      "\n"
      "  SCENE      starts straight there, such as Race1, with data of its own\n"
      "  --data     keeps the progress in this folder, as another player's\n"
      "  --tour     plays the commands of a file off screen and takes pictures\n"
      "  --bench    prints how long frames and loading take\n"
      "  --relay    runs what two games meet through; MV2_RELAY=ADDRESS:PORT names it to them\n"
      "  --verbose  prints the whole log\n";

  Tour tour;
  std::string scene, bench, quality = best, detail = full;
  bool isMoving = false, hasSize = false;
  for (int i = 1; i < count; ++i) {
    std::string name = arguments[i];
    std::string* text = name == "--tour"      ? &tour.file
                        : name == "--data"    ? &tour.data
                        : name == "--shots"   ? &tour.shots
                        : name == "--bench"   ? &bench
                        : name == "--quality" ? &quality
                        : name == "--detail"  ? &detail
                                              : nullptr;
    if (text && i + 1 < count) {
      *text = arguments[++i];
      continue;
    } else if (name == "--window" && i + 1 < count &&
               std::sscanf(arguments[++i], "%dx%d", &tour.width, &tour.height) == 2 && tour.width > 0 &&
               tour.height > 0) {
      hasSize = true;
      continue;
    } else if (name == "--verbose") {
      Log::isVerbose = true;
      continue;
    } else if (name == "--relay" && i + 1 < count) {
      platform::RunRelay(arguments[i + 1]);
      return 1;
    } else if (name == "--remind" && i + 1 < count) {
      Files::SetData(arguments[i + 1]);
      platform::Desktop::isAttended = true;
      platform::Notifications::Wait();
      return 0;
    } else if (name == "--moving") {
      isMoving = true;
      continue;
    } else if (name == "--strict") {
      tour.strict = true;
      continue;
    } else if (!name.starts_with("-")) {
      scene = name;
      continue;
    }
    if (name == "--version") {
      std::printf("%s %s\n", program.c_str(), GMS::version);
      return 0;
    }
    bool isAsked = name == "--help" || name == "-h";
    std::fputs(isAsked ? help.c_str() : usage.c_str(), isAsked ? stdout : stderr);
    return isAsked ? 0 : 2;
  }
  auto isLevel = [](const std::string& text, const std::string& most) {
    return text.size() == 1 && text >= "0" && text <= most;
  };
  if (!isLevel(quality, best) || !isLevel(detail, full)) {
    std::fputs(usage.c_str(), stderr);
    return 2;
  }

  if (!Files::Exists(Files::Content("scenes"))) {
    std::fputs("The game's content is in none of these folders; MV2_CONTENT can name another:\n", stderr);
    for (auto& folder : Files::ContentFolders()) std::fprintf(stderr, "  %s\n", folder.c_str());
    return 1;
  }
  if (!tour.file.empty()) return tour.Run();
  for (auto& name : {scene, bench})
    if (!name.empty() && !Scenes::Exists(name)) {
      std::fprintf(stderr, "There is no scene %s. Those that there are stand in content/scenes.\n",
                   name.c_str());
      return 2;
    }

  // A start straight in a scene skips the tutorials, so it gets a data folder apart from the player's
  // progress.
  if (tour.data.empty())
    Files::SetData(Files::UserFolder(program + (!bench.empty()   ? "-bench"
                                                : !scene.empty() ? "-scenes"
                                                                 : "")));
  else
    Files::SetData(tour.data);
  auto mode = bench.empty() ? Renderer::kWindow : Renderer::kOffscreen;
  if (!Program::Open(mode, tour.width, tour.height, kTitle)) return 1;
  if (auto icon = Picture::Decode(Files::Read(Files::Content("UI/Desktop/ic_stat_mv_icon.png")).value_or("")))
    Renderer::SetIcon(std::move(*icon));
  // A second copy leaves that to the first.
  bool remindsAfterwards = scene.empty() && bench.empty() && !Preferences::IsInUse();
  if (!bench.empty()) {
    for (auto* key : {"QualityLevel", "TempQualityLevel"})
      Preferences::SetInt(key, std::atoi(quality.c_str()));
    Preferences::SetInt("DetailQualityLevel", std::atoi(detail.c_str()));
    Preferences::SetInt("NewDetailQualityLevelDone", 1);
    Program::Bench(bench, isMoving ? DriveOff : std::function<bool()>());
  } else {
    if (hasSize) Preferences::SetInt("UseFullScreen", false);
    if (scene.empty()) scene = Scenes::Order()[0];
    platform::Desktop::isAttended = true;
    if (!Preferences::IsInUse()) platform::Notifications::StopWaiter();
    Scenes::Start(scene);
    Program::RunInWindow();
  }
  Program::Close();
  if (remindsAfterwards) platform::Notifications::StartWaiter();
  return 0;
}
}  // namespace game
