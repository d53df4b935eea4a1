/*
 * Starts other programs by fork and exec: waited for, detached, or running beside the game with
 * their output in a pipe. All three ways go through Spawn, which returns -1 when nobody attends;
 * the callers then treat the program as failed or already ended.
 */
#include "platform/desktop.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/core/log.h"

namespace platform {
namespace {
// Returns the child's id, or -1. A detached program is started by a child that ends at once, so the game
// never has to wait for it.
pid_t Spawn(const std::vector<std::string>& command, bool isDetached, int output = -1) {
  engine::Log::Info("Desktop: " + command.front() + " " + command.back());
  if (!Desktop::isAttended) return -1;
  // The list is built before the fork, so the child needn't allocate memory. It points into
  // `command` and must end with null.
  std::vector<char*> arguments;
  for (auto& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);
  pid_t child = fork();
  if (child != 0) return child;
  // The second fork gives the first child a nonzero id, so that one exits. The grandchild, in a
  // session of its own, goes on to the exec.
  if (isDetached && (setsid() < 0 || fork() != 0)) _exit(0);
  int nowhere = open("/dev/null", O_RDWR);
  // The copy made by dup2 stays open across the exec, although the pipe itself is marked to close.
  dup2(output < 0 ? nowhere : output, STDOUT_FILENO);
  for (int stream : {STDIN_FILENO, STDERR_FILENO}) dup2(nowhere, stream);
#ifdef SYS_close_range  // Older systems leave the game's files open to it.
  syscall(SYS_close_range, STDERR_FILENO + 1, ~0u, 0);
#endif
  execvp(arguments[0], arguments.data());
  // Only a failed exec gets here. _exit skips the exit handlers that the child has inherited from
  // the game, and 127 makes WaitForSuccess return false.
  _exit(127);
}

// For a detached program this waits only for the short-lived first child, so the result says
// nothing about the program itself.
bool WaitForSuccess(pid_t child) {
  int status = -1;
  return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

class ChildProgram : public Desktop::Program {
 public:
  explicit ChildProgram(const std::vector<std::string>& command) {
    int ends[2];
    // Without blocking, the read in HasEnded returns even if nothing was printed. If the pipe
    // fails, the child stays -1 and counts as ended without success.
    if (pipe2(ends, O_CLOEXEC | O_NONBLOCK) != 0) return;
    child = Spawn(command, false, ends[1]);
    close(ends[1]);
    printed = ends[0];
  }

  ~ChildProgram() override {
    // The test matters: kill with -1 would signal every process that the game may signal.
    if (child > 0) kill(child, SIGINT);
    if (printed >= 0) close(printed);
  }

  bool HasEnded() override {
    if (child <= 0) return true;
    int status = -1;
    if (waitpid(child, &status, WNOHANG) == 0) return false;
    // The id is given up once the child is reaped, since the system may reuse it. Later calls
    // return true at once and keep the result.
    child = -1;
    hasSucceeded = status == 0;
    char bytes[256];
    // The pipe has held the output until now; a single read takes at most 256 bytes of it.
    if (auto count = read(printed, bytes, sizeof bytes); count > 0) output.assign(bytes, size_t(count));
    return true;
  }

 private:
  pid_t child = -1;
  int printed = -1;
};
}  // namespace

std::unique_ptr<Desktop::Program> Desktop::Start(const std::vector<std::string>& command) {
  return std::make_unique<ChildProgram>(command);
}

void Desktop::Launch(const std::vector<std::string>& command) { WaitForSuccess(Spawn(command, true)); }
bool Desktop::Run(const std::vector<std::string>& command) { return WaitForSuccess(Spawn(command, false)); }

void Desktop::CopyToClipboard(const std::string& text) {
  engine::Log::Info("Clipboard: " + text);
  if (isAttended) SDL_SetClipboardText(text.c_str());
}
}  // namespace platform
