/*
 * Packs an event with its values into one JSON object and posts it.
 */
#include "platform/analytics.h"

#include "platform/data_file.h"
#include "platform/web.h"

namespace platform {
void Analytics::Send(const std::string& event, const Values& values) {
  nlohmann::json body{{"event", event}};
  // The visit keeps each value's type, so numbers aren't sent as text. Without values the key is
  // left out.
  for (auto& value : values)
    std::visit([&](auto& typed) { body["values"][value.first] = typed; }, value.second);
  Web::Get().Post(Web::Address(Web::kEventsPath), JsonText(body));
}
}  // namespace platform
