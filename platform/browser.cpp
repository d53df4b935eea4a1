/*
 * Opens web addresses with the desktop's own opener and looks up the addresses of named pages.
 */
#include "platform/browser.h"

#include "engine/core/log.h"
#include "platform/data_file.h"
#include "platform/desktop.h"

namespace platform {
void Browser::Open(const std::string& address) {
  // Other text, such as a file path or an empty address, is only logged.
  if (address.starts_with("https://") || address.starts_with("http://"))
    Desktop::Get().Launch({"xdg-open", address});
  else
    engine::Log::Warning("Can't open " + address);
}

std::string Browser::AddressOf(const std::string& page) const {
  // The file is read at the first call and kept until the game ends.
  static const auto links = ReadJson(engine::Files::Content("links.json"));
  return TextAt(links, page);
}
}  // namespace platform
