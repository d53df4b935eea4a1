#include "platform/problem_reports.h"

#include <nlohmann/json.hpp>

namespace platform {
static std::string Base64(const std::string& bytes) {
  static constexpr char kDigits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  std::string text;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    unsigned group = 0;
    for (size_t k = i; k < i + 3; ++k) group = group << 8 | (k < bytes.size() ? (unsigned char)bytes[k] : 0u);
    for (int digit = 3; digit >= 0; --digit) text += kDigits[group >> 6 * digit & 63];
  }
  for (size_t k = 0; k < (3 - bytes.size() % 3) % 3; ++k) text[text.size() - 1 - k] = '=';
  return text;
}

std::shared_ptr<Web::Answer> ProblemReports::Send(const Report& report) {
  nlohmann::json body{{"category", report.category},
                      {"summary", report.summary},
                      {"description", report.description},
                      {"picture", Base64(report.picture)}};
  for (auto& [name, value] : report.device) body["device"][name] = value;
  std::string host = Web::Host();
  return Web::Get().Post(host.empty() ? "" : host + "/reports",
                         body.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}
}  // namespace platform
