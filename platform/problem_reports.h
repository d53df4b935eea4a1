#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/service.h"
#include "platform/web.h"

namespace platform {
// What players tell the makers about problems. The game's own host takes it; without one nothing is sent.
class ProblemReports : public Service<ProblemReports> {
 public:
  struct Report {
    std::string category, summary, description;
    std::string picture;  // JPEG
    std::vector<std::pair<std::string, std::string>> device;
  };
  virtual std::shared_ptr<Web::Answer> Send(const Report& report);
};
}  // namespace platform
