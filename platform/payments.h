#pragma once
#include "platform/service.h"

namespace platform {
// What is sold for real money.
class Payments : public StartedService<Payments> {};
}  // namespace platform
