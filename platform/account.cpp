#include "platform/account.h"

#include <cctype>

#include "engine/storage/files.h"
#include "platform/service.h"

namespace platform {
bool Account::IsShared() { return !Environment("MV2_CLOUD").empty(); }

std::string Account::Folder() {
  return IsShared() ? Environment("MV2_CLOUD") : engine::Files::Data("account");
}

std::string Account::Name() {
  std::string given = Environment("MV2_ACCOUNT"), name;
  if (given.empty()) given = Environment("USER");
  if (given.empty() || !IsShared()) return "player";
  for (unsigned char c : given)
    name += std::isalnum(c) || c == '-' || c == '_' ? std::string(1, char(c)) : "%" + std::to_string(c) + "%";
  return name;
}
}  // namespace platform
