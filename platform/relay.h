#pragma once
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// Two players meet in a room and talk to each other through a relay. Which one: the setting MV2_RELAY or the
// file content/relay.txt, "address" or "address:port". Without one nobody can be met. What a peer says is
// passed on as it is: whoever reads it trusts nothing.
class Relay : public Service<Relay> {
 public:
  struct Room {
    std::string name, token;  // the token says whom its host waits for
    int players = 1;
    static constexpr int kMost = 2;
    bool CanJoin() const { return players < kMost; }
  };
  enum State { kOff, kConnecting, kOpen, kEntering, kInRoom };
  enum Problem { kNone, kNotReached, kNoRoom, kNotJoined };  // why it is off again
  static constexpr int kPort = 7420;
  static constexpr size_t kLongestName = 200, kLongestToken = 1000, kLongestMessage = 1000;  // bytes

  static const std::vector<std::string>& Regions();  // rooms are seen in their own one only

  State state = kOff;
  Problem problem = kNone;
  int region = 0;
  bool isHost = false;
  int peer = 0;             // who else is in the room: a number of his own; 0: nobody
  std::vector<Room> rooms;  // the oldest first, while it is open and while a host waits

  virtual bool IsAvailable();
  virtual void Connect();
  virtual void CreateRoom(const std::string& name, const std::string& token);
  virtual void Join(const std::string& name);  // leaves the own room
  virtual void Send(const std::string& message, bool isReliable);
  virtual void Disconnect();

  // Once a frame: keeps all that is above up to date and answers what the peer has said.
  virtual std::vector<std::string> Update();
};

// The relay itself: mv2 --relay PORT. Runs until the process ends; false when the port is taken.
bool RunRelay(int port);
}  // namespace platform
