#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// Reminders outside the game. The desktop keeps them in a file, one for each category. While the game is
// minimised or closed, a small waiter shows them through the desktop's notification service, if there is one.
// A click on a reminder starts a closed game.
class Notifications : public StartedService<Notifications> {
 public:
  struct Content {
    std::string category, title, text, smallIcon, largeIcon;
  };
  struct Pending {
    std::string id;
    Content content;
  };

  std::function<void(const Content&)> opened;  // Called when a reminder has opened the game.

  void Start() override { state = kReady; }
  virtual void TellIfOpened();  // Calls `opened` once if a click on a reminder has started the game.
  virtual void Schedule(const Content& content, int seconds);
  virtual void ListPending(std::function<void(const std::vector<Pending>&)> answered);
  virtual void Reword(const Content& content);  // if it is pending
  virtual void Cancel(const std::string& id);
  virtual void CancelAll();
  virtual void ClearDelivered() {}  // The desktop's notifications expire by themselves.

  // The push service reaches nobody here.
  std::function<void(const Content&)> pushOpened;
  virtual void SetPushSubscription(bool isOn) {}
  // Returns the text of the error, or "" if there was none.
  virtual std::string SetPushTag(const std::string& name, const std::string& value) { return ""; }
  virtual void ClearPushNotifications() {}

  // The waiter is this program, started with "--remind DATA".
  static void StopWaiter();                       // Call it when the player is here again.
  static void StartWaiter(bool isClosed = true);  // Call it when he has left.
  static void Wait();  // Returns when no reminder is pending or shown, or when it is stopped.
};
}  // namespace platform
