/*
 * Derives the account folder and a file name for the player from the environment and the system's
 * user list.
 */
#include "platform/account.h"

#include <pwd.h>
#include <unistd.h>

#include <cctype>

#include "engine/storage/files.h"
#include "platform/service.h"

namespace platform {
namespace {
std::string Login() {
  // A user id without an entry gives null, and then the number itself serves as the name.
  const passwd* user = getpwuid(getuid());
  return user ? user->pw_name : std::to_string(getuid());
}
}  // namespace

bool Account::IsShared() { return !Environment("MV2_CLOUD").empty(); }

std::string Account::Folder() {
  return IsShared() ? Environment("MV2_CLOUD") : engine::Files::Data("account");
}

std::string Account::Name() {
  if (!IsShared()) return "player";
  std::string given = Environment("MV2_ACCOUNT"), name;
  if (given.empty()) given = Environment("USER");
  if (given.empty()) given = Login();
  // "a.b" becomes "a%46%b". A percent sign is encoded too, as "%37%", so it can't imitate an
  // encoded character. The unsigned type matters because isalnum doesn't accept negative values.
  for (unsigned char c : given)
    name += std::isalnum(c) || c == '-' || c == '_' ? std::string(1, char(c)) : "%" + std::to_string(c) + "%";
  return name;
}
}  // namespace platform
