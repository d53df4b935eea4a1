#pragma once
#include <string>

namespace platform {
// The player's account with the game services. Without MV2_CLOUD it is the only one, in the data folder. With
// it, that folder holds the accounts of all who use it, each named by MV2_ACCOUNT or else by the login.
struct Account {
  static bool IsShared();
  static std::string Folder();  // Holds all accounts.
  static std::string Name();    // It is safe to use as a file name.
};
}  // namespace platform
