#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// The saved games of the player's account. Each account keeps them in a folder of its own.
class SavedGames : public Service<SavedGames> {
 public:
  struct Answer {
    bool isDone = false;             // the rest can be read from then on
    std::string error;               // "": it went well
    std::vector<std::string> names;  // the newest first
    std::string bytes;
  };
  using Coming = std::shared_ptr<Answer>;

  virtual Coming List();  // names
  virtual Coming Read(const std::string& name);
  virtual Coming Write(const std::string& name, const std::string& bytes);
  virtual Coming Delete(const std::string& name);

  static std::string Folder();
};
}  // namespace platform
