#pragma once
#include <array>
#include <string>
#include <string_view>

namespace platform {
// The key of a private room: a signing key made from a secret. Only its public half, the lock, leaves the
// device, and a signature proves that its owner knows the secret.
class RoomKey {
 public:
  // This is slow on purpose, because a short secret could otherwise be guessed from the lock.
  explicit RoomKey(const std::string& secret);

  const std::string& Lock() const { return lock; }
  std::string Sign(std::string_view challenge) const;
  static bool Proves(std::string_view signature, std::string_view challenge, std::string_view lock);

 private:
  std::string lock;
  std::array<unsigned char, 64> key{};
};

std::string RandomBytes(size_t count);  // Nobody can predict them.
}  // namespace platform
