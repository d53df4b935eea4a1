#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <variant>

#include "platform/service.h"
#include "platform/web.h"

namespace platform {
// Values that the game's makers can change without a new version: /settings.json on the game's host. The last
// ones that arrived are kept for runs without a connection.
class RemoteSettings : public Service<RemoteSettings> {
 public:
  using Value = std::variant<bool, double, std::string>;

  std::function<void()> beforeFetch, updated;
  // Called at the end of every fetch, whether or not it reached the server.
  std::function<void(bool fromServer, bool hasChanged, int response)> completed;

  virtual void Fetch();
  virtual void Update();  // Call every frame. Applies the result of a finished fetch.

  // A missing key, or one of another kind, reads as the fallback.
  bool GetBool(const std::string& key, bool fallback) const;
  int GetInt(const std::string& key, int fallback) const;
  float GetFloat(const std::string& key, float fallback) const;
  std::string GetString(const std::string& key, const std::string& fallback) const;

 protected:
  std::map<std::string, Value> values;

 private:
  bool Read(const std::string& json);
  std::shared_ptr<Web::Answer> answer;
  bool hasRead = false;
};
}  // namespace platform
