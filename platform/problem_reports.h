#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/service.h"
#include "platform/web.h"

namespace platform {
// Players' problem reports. They are posted to the game's server; without one they are written
// to the data folder.
class ProblemReports : public Service<ProblemReports> {
 public:
  struct Attachment {
    std::string name, fileName, contentType, bytes;
  };
  struct Report {
    std::string summary;
    std::map<std::string, std::string> deviceMetadata, dimensions, fields;
    std::string screenshot;  // JPEG
    std::vector<Attachment> attachments;
  };
  std::string projectIdentifier;  // empty until the service is configured

  virtual void Ping();
  virtual std::shared_ptr<Web::Answer> Send(const Report& report);
  static std::string Folder();  // where reports are written; empty if they are posted
};
}  // namespace platform
