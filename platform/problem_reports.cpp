#include "platform/problem_reports.h"

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "platform/analytics.h"
#include "platform/data_file.h"

namespace platform {
std::string ProblemReports::Folder() { return Web::Host().empty() ? engine::Files::Data("reports") : ""; }

void ProblemReports::Ping() {
  Web::Get().Post(Web::Address("/api/userreporting/projects/" + projectIdentifier + "/ping"), "\"Ping\"");
}

std::shared_ptr<Web::Answer> ProblemReports::Send(const Report& report) {
  if (isSelfReporting) engine::Log::Info("Sending the report \"" + report.summary + "\"");
  if (sendEventsToAnalytics) Analytics::Get().Send("UserReport", {{"summary", report.summary}});
  nlohmann::json body{{"project", projectIdentifier},    {"summary", report.summary},
                      {"device", report.deviceMetadata}, {"dimensions", report.dimensions},
                      {"fields", report.fields},         {"thumbnail", engine::ToBase64(report.thumbnail)}};
  for (auto& one : report.attachments)
    body["attachments"].push_back({{"name", one.name},
                                   {"fileName", one.fileName},
                                   {"contentType", one.contentType},
                                   {"data", engine::ToBase64(one.bytes)}});
  if (Folder().empty()) {
    body["screenshot"] = engine::ToBase64(report.screenshot);
    return Web::Get().Post(Web::Address(Web::kReportsPath), JsonText(body));
  }

  auto stem = [](int number) { return Folder() + "/report-" + std::to_string(number); };
  int number = 1;
  while (engine::Files::Exists(stem(number) + ".json")) ++number;
  bool isWritten = WriteJson(stem(number) + ".json", body);
  if (!report.screenshot.empty()) engine::Files::Write(stem(number) + ".jpg", report.screenshot);
  auto answer = std::make_shared<Web::Answer>();
  answer->status = isWritten ? 200 : 0;
  answer->isDone = true;
  return answer;
}
}  // namespace platform
