#include "dev/builder_bench.h"
#include "dev/strip_run.h"
#include "dev/test_drive_panel.h"
#include "engine/scene/scenes.h"
#include "game/command_line.h"
#include "game/state/session.h"

// The game with its galleries, its pretend services and the behaviour of a development build.
int main(int count, char** arguments) {
  if (count == 2 && std::string(arguments[1]) == "--cars") return game::PrintCars();
  game::Session::isInDevelopment = engine::Scenes::hasDevelopmentScenes = true;
  game::BuilderBench::AddToEveryBuilder();
  game::TestDrivePanel::AddToEveryTestDrive();
  return game::CommandLine{"mv2-dev", "       mv2-dev --cars\n"}.Run(count, arguments);
}
