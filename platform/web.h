#pragma once
#include <atomic>
#include <memory>
#include <string>

#include "platform/service.h"

namespace platform {
// Small requests to web addresses. They run in the background; whoever asked looks at the answer each frame:
//   auto answer = Web::Get().Request(address);
//   co_await Until([answer] { return answer->isDone.load(); });
class Web : public Service<Web> {
 public:
  struct Answer {
    std::atomic<bool> isDone = false;  // the rest can be read from then on
    int status = 0;                    // 0: nobody answered
    std::string body;
    double date = 0;  // what the server's clock says, seconds since 1970; 0: nothing
    bool Succeeded() const { return isDone && status >= 200 && status < 300; }
  };
  inline static float longestWait = 3.5f;  // seconds
  static constexpr float kLongestPost = 30;
  static constexpr size_t kLongestBody = 64 << 10;

  virtual std::shared_ptr<Answer> Request(const std::string& address);  // http and https; "" fails at once
  virtual std::shared_ptr<Answer> Post(const std::string& address, const std::string& json);

  // "https://..." of the game's own server; empty: this game has none and is offline.
  static std::string Host();
};
}  // namespace platform
