#include "platform/problem_reports.h"

#include <nlohmann/json.hpp>

#include "engine/core/strings.h"

namespace platform {
std::shared_ptr<Web::Answer> ProblemReports::Send(const Report& report) {
  nlohmann::json body{{"category", report.category},
                      {"summary", report.summary},
                      {"description", report.description},
                      {"picture", engine::ToBase64(report.picture)}};
  for (auto& [name, value] : report.device) body["device"][name] = value;
  std::string host = Web::Host();
  return Web::Get().Post(host.empty() ? "" : host + "/reports",
                         body.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}
}  // namespace platform
