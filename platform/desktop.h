#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// The other programs of the desktop. They are started with an argument list, never through a shell.
class Desktop : public Service<Desktop> {
 public:
  // A person plays in a window. Tests and tours leave this off: for them everything below only logs.
  inline static bool isAttended = false;

  // A program that runs beside this one. Destroying the object interrupts it.
  struct Program {
    virtual ~Program() = default;
    virtual bool HasEnded() { return true; }
    bool hasSucceeded = false;  // Both fields are valid once it has ended.
    std::string output;         // The first few bytes that it printed.
  };

  virtual std::unique_ptr<Program> Start(const std::vector<std::string>& command);
  virtual void Launch(const std::vector<std::string>& command);  // It outlives the game.
  virtual bool Run(const std::vector<std::string>& command);     // Waits, and returns whether it succeeded.
  virtual void CopyToClipboard(const std::string& text);
};
}  // namespace platform
