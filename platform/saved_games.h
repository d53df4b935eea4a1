#pragma once
#include <ctime>
#include <memory>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// The saved games of the player's account. Each account keeps them in a folder of its own.
class SavedGames : public Service<SavedGames> {
 public:
  struct Answer {
    bool isDone = false;             // The other fields are valid once this is set.
    std::string error;               // Empty on success.
    std::vector<std::string> names;  // the newest first
    std::string bytes;
  };
  using Coming = std::shared_ptr<Answer>;

  virtual Coming List();                         // Fills `names`.
  virtual Coming Open(const std::string& name);  // A game must be open before it is read or written.
  virtual bool IsOpen(const std::string& name) const { return name == openGame; }
  virtual Coming Read(const std::string& name);
  virtual Coming Write(const std::string& name, const std::string& bytes);
  virtual Coming Delete(const std::string& name);
  virtual std::time_t SavedAt(const std::string& name);  // 0 if that isn't known.

  static std::string Folder();

 protected:
  std::string openGame;
};
}  // namespace platform
