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
    std::string thumbnail;   // PNG
    std::vector<Attachment> attachments;
  };
  // How much a provider may record for a report. The desktop's records only the screenshot and its thumbnail.
  struct Configuration {
    int framesPerMeasure = 0, maximumEventCount = 0, maximumMeasureCount = 0, maximumScreenshotCount = 1;
  };
  std::string projectIdentifier;  // It is empty until the service is configured.
  Configuration configuration;
  bool isAsynchronous = true;          // The desktop's transport never blocks, whatever is chosen here.
  bool isSelfReporting = false;        // The service logs what it does.
  bool sendEventsToAnalytics = false;  // Each report is also an analytics event.

  virtual void Ping();
  virtual std::shared_ptr<Web::Answer> Send(const Report& report);
  static std::string Folder();  // where reports are written; empty if they are posted
};
}  // namespace platform
