#pragma once
#include <string>

namespace game {
// What sets the two programs apart on the command line.
struct CommandLine {
  std::string program;                         // its name, and that of its data folder
  std::string moreUsage;                       // lines for the options that its own main() takes care of
  int Run(int count, char** arguments) const;  // returns the exit code
};
}  // namespace game
