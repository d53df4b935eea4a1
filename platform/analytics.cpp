#include "platform/analytics.h"

#include <nlohmann/json.hpp>

#include "platform/web.h"

namespace platform {
void Analytics::Send(const std::string& event, const Values& values) {
  std::string host = Web::Host();
  if (host.empty()) return;
  nlohmann::json body{{"event", event}};
  for (auto& [name, value] : values) body["values"][name] = value;
  Web::Get().Post(host + "/events", body.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}
}  // namespace platform
