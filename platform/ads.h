#pragma once
#include "platform/service.h"

namespace platform {
// The networks that show advertising films.
class Ads : public StartedService<Ads> {};
}  // namespace platform
