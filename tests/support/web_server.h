#pragma once
#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A web server on this machine that says what the test wants it to say.
class WebServer {
 public:
  struct Reply {
    int status = 200;
    std::string body;
    enum { kPlain, kSilence, kNonsense } manner = kPlain;
    std::string header;
  };

  WebServer() : listener(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in here{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof here;
    bind(listener, reinterpret_cast<sockaddr*>(&here), size);
    listen(listener, 16);
    getsockname(listener, reinterpret_cast<sockaddr*>(&here), &size);
    address = "http://127.0.0.1:" + std::to_string(ntohs(here.sin_port));
    thread = std::thread([this] { Serve(); });
  }
  ~WebServer() {
    isOver = true;
    thread.join();
    for (int silent : held) close(silent);
    close(listener);
  }

  std::string address;
  void Say(const std::string& path, Reply reply) {
    std::lock_guard hold(mutex);
    replies[path] = std::move(reply);
  }
  [[nodiscard]] auto Hold() { return std::unique_lock(mutex); }  // Nobody gets an answer meanwhile.
  int Asked(const std::string& path) {
    std::lock_guard hold(mutex);
    return asked[path];
  }

 private:
  void Serve() {
    while (!isOver) {
      pollfd ready{listener, POLLIN, 0};
      if (poll(&ready, 1, 5) < 1) continue;
      int caller = accept(listener, nullptr, nullptr);
      char text[4096];
      std::string request(text, std::max<ssize_t>(recv(caller, text, sizeof text, 0), 0));
      auto from = request.find(' ') + 1;
      std::string path = request.substr(from, request.find(' ', from) - from);
      Reply reply{404, "", Reply::kPlain, ""};
      {
        std::lock_guard hold(mutex);
        ++asked[path];
        if (replies.contains(path)) reply = replies[path];
      }
      if (reply.manner == Reply::kSilence) {
        held.push_back(caller);
        continue;
      }
      std::string answer = reply.manner == Reply::kNonsense
                               ? "\1\2\3 not the web"
                               : "HTTP/1.1 " + std::to_string(reply.status) +
                                     " X\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n" +
                                     reply.header + "\r\n" + reply.body;
      send(caller, answer.data(), answer.size(), MSG_NOSIGNAL);
      close(caller);
    }
  }

  int listener;
  std::atomic<bool> isOver = false;
  std::mutex mutex;
  std::map<std::string, Reply> replies;
  std::map<std::string, int> asked;
  std::vector<int> held;
  std::thread thread;
};
