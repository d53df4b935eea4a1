#include "platform/desktop.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/log.h"

namespace platform {
namespace {
// A detached program is started by a child that ends at once, so the game never has to wait for it.
bool Spawn(const std::vector<std::string>& command, bool isDetached) {
  engine::Log::Info("Desktop: " + command.front() + " " + command.back());
  if (!Desktop::isAttended) return false;
  std::vector<char*> arguments;
  for (auto& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);
  pid_t child = fork();
  if (child == 0) {
    if (isDetached && (setsid() < 0 || fork() != 0)) _exit(0);
    int nowhere = open("/dev/null", O_RDWR);
    for (int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) dup2(nowhere, stream);
    closefrom(STDERR_FILENO + 1);
    execvp(arguments[0], arguments.data());
    _exit(127);
  }
  int status = -1;
  return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}
}  // namespace

void Desktop::Launch(const std::vector<std::string>& command) { Spawn(command, true); }
bool Desktop::Run(const std::vector<std::string>& command) { return Spawn(command, false); }

void Desktop::CopyToClipboard(const std::string& text) {
  engine::Log::Info("Clipboard: " + text);
  if (isAttended) SDL_SetClipboardText(text.c_str());
}
}  // namespace platform
