#include "platform/browser.h"

#include <SDL.h>

#include "engine/core/log.h"

namespace platform {
void Browser::Open(const std::string& address) {
  bool isPage = address.starts_with("https://") || address.starts_with("http://");
  if (!isPage || SDL_OpenURL(address.c_str()) != 0) engine::Log::Warning("Can't open " + address);
}
}  // namespace platform
