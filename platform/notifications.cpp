#include "platform/notifications.h"

#include <unistd.h>

#include <filesystem>
#include <list>

#include "platform/clock.h"
#include "platform/data_file.h"
#include "platform/desktop.h"

namespace platform {
namespace {
std::string RemindersFile() { return engine::Files::Data("reminders.json"); }
// This file holds the id of the waiter process. The game deletes it to make that process end. Until the
// process has started, it says whether the game is only minimised.
constexpr const char* kMinimised = "minimised";
std::string WaiterFile() { return engine::Files::Data("waiter"); }
// This file holds the category of the reminder that was clicked, until the game has read it.
std::string OpenedFile() { return engine::Files::Data("opened-reminder"); }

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

// A clickable notification keeps its program running until it is closed. A click prints "default".
std::vector<std::string> NotifyCommand(const Notifications::Content& content, bool isClickable) {
  auto icon = [](const std::string& name) {
    return std::filesystem::absolute(engine::Files::Content("UI/Desktop/" + name + ".png")).string();
  };
  std::vector<std::string> command{"notify-send",
                                   "--app-name=MV2",
                                   "--icon=" + icon(content.smallIcon),
                                   "--hint=string:image-path:" + icon(content.largeIcon),
                                   "--",
                                   content.title,
                                   content.text};
  if (isClickable) command.insert(command.begin() + 1, "--action=default=MV2");
  return command;
}

void LaunchThisProgram(const std::string& dataOption) {
  std::error_code unknown;
  Desktop::Get().Launch({std::filesystem::read_symlink("/proc/self/exe", unknown), dataOption,
                         std::filesystem::absolute(engine::Files::Data())});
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

void Notifications::Reword(const Content& content) {
  auto all = ReadJson(RemindersFile());
  if (!all.contains(content.category)) return;
  all[content.category].update({{"title", content.title}, {"text", content.text}});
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

void Notifications::TellIfOpened() {
  auto category = engine::Files::Read(OpenedFile());
  if (category && opened && engine::Files::Delete(OpenedFile())) opened({*category});
}

// ---------------------------------------------------------------- the waiter

void Notifications::StopWaiter() { engine::Files::Delete(WaiterFile()); }

void Notifications::StartWaiter(bool isClosed) {
  TakeDueReminders();  // The player was here when they came due.
  if (ReadJson(RemindersFile()).empty() || !engine::Files::Write(WaiterFile(), isClosed ? "" : kMinimised))
    return;
  LaunchThisProgram("--remind");
}

void Notifications::Wait() {
  std::string self = std::to_string(getpid());
  auto told = engine::Files::Read(WaiterFile());
  if (!told) return;  // The player is already back.
  bool isClickable = told != kMinimised;
  engine::Files::Write(WaiterFile(), self);
  if (!HasNotificationService()) return;
  constexpr unsigned kWhileIdle = 30, kWhileShown = 1;  // s; it can wait for days, so it seldom wakes.
  std::list<std::pair<Content, std::unique_ptr<Desktop::Program>>> shown;
  for (; engine::Files::Read(WaiterFile()) == self; sleep(shown.empty() ? kWhileIdle : kWhileShown)) {
    for (auto& reminder : TakeDueReminders())
      shown.emplace_back(reminder, Desktop::Get().Start(NotifyCommand(reminder, isClickable)));
    for (auto& [reminder, notification] : shown) {
      if (!notification->HasEnded()) continue;
      if (notification->output.starts_with("default")) {
        engine::Files::Write(OpenedFile(), reminder.category);
        return LaunchThisProgram("--data");
      }
      // Older desktops know no clicks. If a plain notification fails as well, the session is over.
      if (!notification->hasSucceeded && !Desktop::Get().Run(NotifyCommand(reminder, false))) return;
      notification = nullptr;
    }
    shown.remove_if([](auto& one) { return !one.second; });
    if (shown.empty() && ReadJson(RemindersFile()).empty()) return;
  }
}
}  // namespace platform
