#pragma once
#include <memory>
#include <string>

namespace platform {
// The relay itself. It knows rooms and who is in them, and nothing of the game. The memory and traffic that
// one client can cause are bounded.
class RelayServer {
 public:
  static constexpr size_t kMostClients = 1000;

  explicit RelayServer(int port, const char* address = "0.0.0.0");  // Port 0 takes any free one.
  ~RelayServer();
  int Port() const;              // Returns 0 if the port can't be used.
  void Serve(int milliseconds);  // Handles the packets that have arrived, or waits that long for one.

 private:
  class Rooms;
  std::unique_ptr<Rooms> rooms;
};

// mv2 --relay PORT. It returns only if the port can't be used.
void RunRelay(const std::string& port);
}  // namespace platform
