#include "platform/room_key.h"

#include <sodium.h>

#include <stdexcept>

namespace platform {
namespace {
const unsigned char* Unsigned(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* Writable(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

void StartSodium() {
  if (sodium_init() < 0) throw std::runtime_error("libsodium doesn't start");
}
}  // namespace

// Both friends must arrive at the same key without having met, so the salt is a constant.
RoomKey::RoomKey(const std::string& secret) : lock(crypto_sign_PUBLICKEYBYTES, 0) {
  static_assert(sizeof key == crypto_sign_SECRETKEYBYTES);
  constexpr char kSalt[crypto_pwhash_SALTBYTES + 1] = "mv2 private room";
  StartSodium();
  unsigned char seed[crypto_sign_SEEDBYTES];
  if (crypto_pwhash(seed, sizeof seed, secret.data(), secret.size(), Unsigned(kSalt),
                    crypto_pwhash_OPSLIMIT_INTERACTIVE, crypto_pwhash_MEMLIMIT_INTERACTIVE,
                    crypto_pwhash_ALG_ARGON2ID13) != 0)
    throw std::runtime_error("no memory for the key of a private room");
  crypto_sign_seed_keypair(Writable(lock), key.data(), seed);
}

std::string RoomKey::Sign(std::string_view challenge) const {
  std::string signature(crypto_sign_BYTES, 0);
  crypto_sign_detached(Writable(signature), nullptr, Unsigned(challenge), challenge.size(), key.data());
  return signature;
}

bool RoomKey::Proves(std::string_view signature, std::string_view challenge, std::string_view lock) {
  StartSodium();
  return signature.size() == crypto_sign_BYTES && lock.size() == crypto_sign_PUBLICKEYBYTES &&
         crypto_sign_verify_detached(Unsigned(signature), Unsigned(challenge), challenge.size(),
                                     Unsigned(lock)) == 0;
}

std::string RandomBytes(size_t count) {
  StartSodium();
  std::string bytes(count, 0);
  randombytes_buf(bytes.data(), count);
  return bytes;
}
}  // namespace platform
