#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/program/program.h"
#include "engine/program/tour.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "game/car/strip_run.h"
#include "platform/relay.h"

using namespace engine;

namespace {
constexpr const char* kTitle = "MV2";
constexpr const char* kUsage =
    "usage: mv2 [--window WxH] [--data DIR] [SCENE]\n"
    "       mv2 --tour FILE [--window WxH] [--data DIR] [--shots DIR] [--strict]\n"
    "       mv2 --bench SCENE\n"
    "       mv2 --cars\n"
    "       mv2 --relay PORT\n";
}  // namespace

int main(int count, char** arguments) {
  Tour tour;
  std::string scene, bench;
  for (int i = 1; i < count; ++i) {
    std::string name = arguments[i];
    std::string* text = name == "--tour"    ? &tour.file
                        : name == "--data"  ? &tour.data
                        : name == "--shots" ? &tour.shots
                        : name == "--bench" ? &bench
                                            : nullptr;
    bool isSize = name == "--window";
    if ((text || isSize) && i + 1 < count) {
      const char* value = arguments[++i];
      if (text) *text = value;
      if (!isSize || std::sscanf(value, "%dx%d", &tour.width, &tour.height) == 2) continue;
    } else if (name == "--cars") {
      return game::PrintCars();
    } else if (name == "--relay" && i + 1 < count) {
      return !platform::RunRelay(std::atoi(arguments[i + 1]));
    } else if (name == "--strict") {
      tour.strict = true;
      continue;
    } else if (!name.starts_with("-")) {
      scene = name;
      continue;
    }
    std::fputs(kUsage, name == "--help" ? stdout : stderr);
    return name == "--help" ? 0 : 2;
  }

  if (!tour.file.empty()) return tour.Run();
  for (auto& name : {scene, bench})
    if (!name.empty() && !Scenes::Exists(name)) {
      std::fprintf(stderr, "There is no scene %s. Those that there are stand in content/scenes.\n",
                   name.c_str());
      return 2;
    }
  if (!tour.data.empty()) Files::SetData(tour.data);
  auto mode = bench.empty() ? Renderer::kWindow : Renderer::kOffscreen;
  if (!Program::Open(mode, tour.width, tour.height, kTitle)) return 1;
  if (!bench.empty()) {
    Program::Bench(bench);
  } else {
    if (scene.empty() && !Scenes::Order().empty()) scene = Scenes::Order()[0];
    Scenes::Start(scene);
    Program::RunInWindow();
  }
  Program::Close();
}
