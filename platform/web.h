#pragma once
#include <atomic>
#include <memory>
#include <string>

#include "platform/service.h"

namespace platform {
// Small HTTP requests. They run in the background, and the caller polls the answer each frame:
//   auto answer = Web::Get().Request(address);
//   co_await Until([answer] { return answer->isDone.load(); });
class Web : public Service<Web> {
 public:
  struct Answer {
    std::atomic<bool> isDone = false;  // The other fields are valid once this is set.
    int status = 0;                    // The HTTP status, or 0 without a response.
    std::string body;
    double date = 0;                  // The server's time in seconds since 1970, or 0 if unknown.
    std::atomic<float> progress = 0;  // of the upload, 0..1
    bool Succeeded() const { return isDone && status >= 200 && status < 300; }
  };
  inline static float longestWait = 3.5f;  // seconds
  static constexpr float kLongestPost = 30;
  static constexpr size_t kLongestBody = 64 << 10;

  virtual std::shared_ptr<Answer> Request(const std::string& address);  // http and https; "" fails at once
  virtual std::shared_ptr<Answer> Post(const std::string& address, const std::string& json);

  // The paths that the game's server answers.
  static constexpr const char *kProbePath = "/request/checkconnectivity/deadend.txt",
                              *kDayPath = "/request/gettime/day.php", *kSettingsPath = "/settings.json",
                              *kEventsPath = "/events", *kReportsPath = "/reports";
  static std::string Host();  // "https://..." of that server, or empty if the desktop answers in its place
  static std::string Address(const std::string& path);  // on the server or on the desktop

  // While held, requests wait instead of leaving the machine. They go out when they are released.
  static void Hold(bool isHeld);
};
}  // namespace platform
