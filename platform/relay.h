#pragma once
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "platform/room_key.h"
#include "platform/service.h"

namespace platform {
// Two players meet in a room and talk to each other through a relay. The setting MV2_RELAY or the file
// content/relay.txt names it, as "address" or "address:port". A peer's messages are passed on unchecked,
// so their reader must not trust them.
class Relay : public Service<Relay> {
 public:
  struct Room {
    std::string name, token;  // The token is whatever the host has attached to the room.
    int players = 1;
    static constexpr int kMost = 2;
  };
  enum State { kOff, kConnecting, kOpen, kEntering, kInRoom };
  static constexpr int kPort = 7420;
  static constexpr size_t kLongestName = 40, kLongestToken = 192, kLongestMessage = 1000;  // bytes

  static const std::vector<std::string>& Regions();

  // A player sees and joins only the rooms of his region that were opened with the same key, or with none.
  int region = 0;
  std::optional<RoomKey> key;

  State state = kOff;  // A refusal or a lost connection sets it back to kOff.
  bool isHost = false;
  float silence = 0;        // Seconds of Time() since the relay is last known to have heard this device.
  int peer = 0;             // Each peer gets a new number; 0 means that there is none.
  std::vector<Room> rooms;  // Oldest first. The list is kept up to date while there is no peer.
  int listsReceived = 0;

  Relay();
  ~Relay() override;

  virtual bool IsAvailable();
  virtual double Time() const;  // in seconds
  virtual void Connect();
  virtual void CreateRoom(const std::string& name, const std::string& token);  // Parts from the peer.
  virtual void Join(const std::string& name);  // Closes the player's own room, if he has one.
  virtual void Send(const std::string& message, bool isReliable);
  virtual void Disconnect();
  void Close();  // Disconnects at the end of the game, when no Update follows.

  // Call it once a frame, also after Disconnect. It returns the peer's messages and stops at a change of
  // `state` or `peer`, so all the messages are from the peer who was there before the call.
  virtual std::vector<std::string> Update();

 private:
  struct Connection;
  std::unique_ptr<Connection> connection, leaving;  // The latter waits until the relay has noticed.
  int visitors = 0;
  std::recursive_mutex inUse;  // Guards `connection`, which the keeper uses, too.
  std::jthread keeper;

  void KeepLine(std::stop_token end);
  void SendPacket(const std::string& packet, bool isReliable = true);
  void Receive(char kind, std::string_view rest);
};

std::optional<int> ParsePort(std::string_view text);  // Returns none unless it is a number from 1 to 65535.
}  // namespace platform
