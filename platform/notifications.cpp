#include "platform/notifications.h"

#include <unistd.h>

#include <filesystem>

#include "platform/clock.h"
#include "platform/data_file.h"
#include "platform/desktop.h"

namespace platform {
namespace {
std::string RemindersFile() { return engine::Files::Data("reminders.json"); }
// This file holds the id of the waiter process. The game deletes it to make that process end.
std::string WaiterFile() { return engine::Files::Data("waiter"); }

Notifications::Content ContentOf(const std::string& category, const nlohmann::json& stored) {
  return {category, TextAt(stored, "title"), TextAt(stored, "text"), TextAt(stored, "smallIcon"),
          TextAt(stored, "largeIcon")};
}

// Removes the reminders that are due from the file and returns them.
std::vector<Notifications::Content> TakeDueReminders() {
  std::vector<Notifications::Content> due;
  auto all = ReadJson(RemindersFile());
  for (auto& one : all.items())
    if (!one.value().contains("due") || !one.value()["due"].is_number() ||
        one.value()["due"] <= UtcClock::Get().Now())
      due.push_back(ContentOf(one.key(), one.value()));
  for (auto& one : due) all.erase(one.category);
  if (!due.empty()) WriteJson(RemindersFile(), all);
  return due;
}

bool HasNotificationService() {
  return Desktop::Get().Run({"dbus-send", "--session", "--print-reply", "--reply-timeout=3000",
                             "--dest=org.freedesktop.Notifications", "/org/freedesktop/Notifications",
                             "org.freedesktop.Notifications.GetServerInformation"});
}

bool Deliver(const Notifications::Content& content) {
  auto icon = [](const std::string& name) {
    return std::filesystem::absolute(engine::Files::Content("UI/Desktop/" + name + ".png")).string();
  };
  return Desktop::Get().Run({"notify-send", "--app-name=MV2", "--icon=" + icon(content.smallIcon),
                             "--hint=string:image-path:" + icon(content.largeIcon), "--", content.title,
                             content.text});
}
}  // namespace

void Notifications::Schedule(const Content& content, int seconds) {
  auto all = ReadJson(RemindersFile());
  all[content.category] = {{"title", content.title},
                           {"text", content.text},
                           {"smallIcon", content.smallIcon},
                           {"largeIcon", content.largeIcon},
                           {"due", UtcClock::Get().Now() + seconds}};
  WriteJson(RemindersFile(), all);
}

void Notifications::ListPending(std::function<void(const std::vector<Pending>&)> answered) {
  std::vector<Pending> pending;
  auto all = ReadJson(RemindersFile());
  for (auto& one : all.items()) pending.push_back({one.key(), ContentOf(one.key(), one.value())});
  answered(pending);
}

void Notifications::Cancel(const std::string& id) {
  auto all = ReadJson(RemindersFile());
  if (all.erase(id)) WriteJson(RemindersFile(), all);
}

void Notifications::CancelAll() { engine::Files::Delete(RemindersFile()); }

// ---------------------------------------------------------------- the waiter

void Notifications::StopWaiter() { engine::Files::Delete(WaiterFile()); }

void Notifications::StartWaiter() {
  TakeDueReminders();  // The player was here when they came due.
  if (ReadJson(RemindersFile()).empty() || !engine::Files::Write(WaiterFile(), "")) return;
  std::error_code unknown;
  Desktop::Get().Launch({std::filesystem::read_symlink("/proc/self/exe", unknown), "--remind",
                         std::filesystem::absolute(engine::Files::Data())});
}

void Notifications::Wait() {
  std::string self = std::to_string(getpid());
  if (!engine::Files::Exists(WaiterFile())) return;  // The game has already started again.
  engine::Files::Write(WaiterFile(), self);
  if (!HasNotificationService()) return;
  for (; engine::Files::Read(WaiterFile()) == self; sleep(2)) {
    for (auto& reminder : TakeDueReminders())
      if (!Deliver(reminder)) return;  // The session is over.
    if (ReadJson(RemindersFile()).empty()) return;
  }
}
}  // namespace platform
