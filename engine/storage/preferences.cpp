#include "engine/storage/preferences.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cmath>
#include <ctime>
#include <filesystem>
#include <limits>
#include <map>
#include <set>
#include <variant>

#include "engine/core/log.h"

namespace engine {
namespace {
namespace fs = std::filesystem;
using Value = std::variant<int, float, std::string>;
using Time = std::chrono::steady_clock;
constexpr size_t kLongestKey = 200, kLongestText = 1u << 20;
constexpr std::chrono::seconds kRetryPause(1);  // On a full disk the changes wait and the game goes on.

std::map<std::string, Value> values;  // All values are held in memory; the file mirrors them.
std::set<std::string> changed;        // Keys changed since the last commit.
std::string file;                     // Empty if nothing is stored.
sqlite3* db = nullptr;
Time::time_point retry;
int folderLock = -1;
bool isInUse = false, wasDamaged = false, cannotWrite = false;
bool mayWrite = true;  // False if the file could not be read, or another process has it.

struct Statement {
  Statement(const char* sql) { sqlite3_prepare_v2(db, sql, -1, &handle, nullptr); }
  ~Statement() { sqlite3_finalize(handle); }
  int Step() { return handle ? sqlite3_step(handle) : sqlite3_errcode(db); }
  sqlite3_stmt* handle = nullptr;
};

bool Do(const char* sql) { return sqlite3_exec(db, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }

void CloseFile() {
  sqlite3_close(db);
  db = nullptr;
}

// Values have SQLite's types integer, real and text. Rows that the game can't have written are ignored.
bool ReadRow(sqlite3_stmt* row) {
  std::string key(reinterpret_cast<const char*>(sqlite3_column_text(row, 0)), sqlite3_column_bytes(row, 0));
  switch (sqlite3_column_type(row, 1)) {
    case SQLITE_INTEGER: {
      auto number = sqlite3_column_int64(row, 1);
      if (number < std::numeric_limits<int>::min() || number > std::numeric_limits<int>::max()) return false;
      values[key] = int(number);
      return true;
    }
    case SQLITE_FLOAT: {
      auto number = float(sqlite3_column_double(row, 1));
      if (!std::isfinite(number)) return false;
      values[key] = number;
      return true;
    }
    case SQLITE_TEXT: {
      size_t length = sqlite3_column_bytes(row, 1);
      if (length > kLongestText) return false;
      values[key] = std::string(reinterpret_cast<const char*>(sqlite3_column_text(row, 1)), length);
      return true;
    }
  }
  return false;
}

bool OpenFile() {
  if (sqlite3_open(file.c_str(), &db) != SQLITE_OK) return false;
  sqlite3_busy_timeout(db, 200);
  // With write-ahead logging a commit is one append: no frame waits for the disk, and a killed game loses
  // nothing.
  return Do("PRAGMA journal_mode = WAL") && Do("PRAGMA synchronous = NORMAL") &&
         Do("CREATE TABLE IF NOT EXISTS preferences (key TEXT NOT NULL PRIMARY KEY, value) WITHOUT ROWID");
}

bool ReadFile() {
  int step, foreign = 0;
  {
    Statement all("SELECT key, value FROM preferences");
    while ((step = all.Step()) == SQLITE_ROW) foreign += !ReadRow(all.handle);
  }
  if (foreign) Log::Warning("Preferences: " + std::to_string(foreign) + " foreign values left alone");
  if (step == SQLITE_DONE) return true;
  // Reading backwards recovers the rows behind the damage.
  Statement behind("SELECT key, value FROM preferences ORDER BY key DESC");
  while (behind.Step() == SQLITE_ROW) ReadRow(behind.handle);
  return false;
}

// Reads without a lock and without making any file, so it works on a full or read-only disk.
bool ReadOnly() {
  std::error_code error;
  if (!fs::exists(file, error)) return !error;
  if (fs::file_size(file, error) == 0) return true;
  std::string address = "file:";
  for (char c : file) address += c == '%' ? "%25" : c == '?' ? "%3f" : c == '#' ? "%23" : std::string(1, c);
  // An immutable database would ignore the commits that a killed game left in its log.
  address += fs::exists(file + "-wal", error) ? "?vfs=unix-none" : "?immutable=1";
  bool isRead =
      sqlite3_open_v2(address.c_str(), &db, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr) == SQLITE_OK &&
      sqlite3_db_config(db, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr) == SQLITE_OK &&
      Do("PRAGMA locking_mode = EXCLUSIVE") && ReadFile();
  CloseFile();
  return isRead;
}

// The system releases the lock however the process ends.
bool LockFolder(const std::string& folder) {
  folderLock = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  return folderLock < 0 || flock(folderLock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool Damaged() {
  int code = sqlite3_errcode(db);
  return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
}

// The damaged file is kept under another name; a new one starts with everything that could still be read.
bool StartAfresh() {
  std::string reason = sqlite3_errmsg(db);
  CloseFile();
  wasDamaged = true;
  char stamp[32];
  std::time_t now = std::time(nullptr);
  std::strftime(stamp, sizeof stamp, ".damaged-%Y%m%d-%H%M%S", std::gmtime(&now));
  std::error_code error;
  for (const char* part : {"", "-wal", "-shm"})
    if (fs::exists(file + part, error)) fs::rename(file + part, file + stamp + part, error);
  Log::Error("Preferences: damaged (" + reason + "), kept as " + file + stamp + "; " +
             std::to_string(values.size()) + " values saved from it");
  for (auto& [key, value] : values) changed.insert(key);
  mayWrite = !error;
  return mayWrite && OpenFile();
}

int Write() {
  if (!db && !OpenFile()) {
    CloseFile();
    return SQLITE_CANTOPEN;
  }
  if (!Do("BEGIN IMMEDIATE")) return sqlite3_errcode(db);
  {
    Statement put("INSERT OR REPLACE INTO preferences VALUES (?, ?)"),
        drop("DELETE FROM preferences WHERE key = ?");
    for (auto& key : changed) {
      auto found = values.find(key);
      auto* s = (found == values.end() ? drop : put).handle;
      sqlite3_bind_text(s, 1, key.data(), int(key.size()), SQLITE_STATIC);
      if (found != values.end()) {
        if (auto* number = std::get_if<int>(&found->second)) sqlite3_bind_int(s, 2, *number);
        if (auto* number = std::get_if<float>(&found->second)) sqlite3_bind_double(s, 2, *number);
        if (auto* text = std::get_if<std::string>(&found->second))
          sqlite3_bind_text(s, 2, text->data(), int(text->size()), SQLITE_STATIC);
      }
      int step = s ? sqlite3_step(s) : sqlite3_errcode(db);
      if (step != SQLITE_DONE) {
        Do("ROLLBACK");
        return step;
      }
      sqlite3_reset(s);
    }
  }
  if (Do("COMMIT")) return SQLITE_OK;
  int code = sqlite3_errcode(db);
  Do("ROLLBACK");
  return code;
}

void Change(const std::string& key, Value value) {
  auto [place, isNew] = values.try_emplace(key, value);
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  changed.insert(key);
}

bool Accept(const std::string& key, bool sound) {
  if (sound && !key.empty() && key.size() <= kLongestKey) return true;
  Log::ErrorOnce("Preferences: a value that can't be kept was given for " + key.substr(0, kLongestKey));
  return false;
}

template <class T>
T Read(const std::string& key, const T& fallback) {
  auto found = values.find(key);
  auto* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}
}  // namespace

bool Preferences::Open(const std::string& folder) {
  Close();
  if (folder.empty()) return true;
  std::error_code error;
  fs::create_directories(folder, error);
  file = (fs::path(folder) / "preferences.db").string();
  if (!LockFolder(folder)) {
    Log::Warning("Preferences: another game is running on " + folder);
    isInUse = true;
    mayWrite = false;
    ReadOnly();
    return false;
  }
  if ((OpenFile() && ReadFile()) || (Damaged() && StartAfresh())) {
    Commit();
    return true;
  }
  Log::Error("Preferences: " + file + " can't be written (" + sqlite3_errmsg(db) + ")");
  CloseFile();
  cannotWrite = true;
  if (mayWrite) mayWrite = ReadOnly();
  return false;
}

void Preferences::Close() {
  retry = {};
  Commit();
  CloseFile();
  file.clear();
  values.clear();
  changed.clear();
  if (folderLock >= 0) close(folderLock);
  folderLock = -1;
  retry = {};
  isInUse = wasDamaged = cannotWrite = false;
  mayWrite = true;
}

void Preferences::Detach() {
  db = nullptr;
  file.clear();
}

bool Preferences::IsInUse() { return isInUse; }
bool Preferences::WasDamaged() { return wasDamaged; }
bool Preferences::CannotWrite() { return cannotWrite; }

bool Preferences::HasKey(const std::string& key) { return values.contains(key); }
void Preferences::DeleteKey(const std::string& key) {
  if (values.erase(key)) changed.insert(key);
}
void Preferences::DeleteAll() {
  for (auto& [key, value] : values) changed.insert(key);
  values.clear();
}

int Preferences::GetInt(const std::string& key, int fallback) { return Read<int>(key, fallback); }
float Preferences::GetFloat(const std::string& key, float fallback) { return Read<float>(key, fallback); }
std::string Preferences::GetString(const std::string& key, const std::string& fallback) {
  return Read<std::string>(key, fallback);
}

void Preferences::SetInt(const std::string& key, int value) {
  if (Accept(key, true)) Change(key, value);
}
void Preferences::SetFloat(const std::string& key, float value) {
  if (Accept(key, std::isfinite(value))) Change(key, value);
}
void Preferences::SetString(const std::string& key, const std::string& value) {
  if (Accept(key, value.size() <= kLongestText)) Change(key, value);
}

bool Preferences::Commit() {
  if (file.empty()) changed.clear();
  if (changed.empty()) return true;
  if (!mayWrite || Time::now() < retry) return false;
  int result = Write();
  if ((result == SQLITE_CORRUPT || result == SQLITE_NOTADB) && StartAfresh()) result = Write();
  cannotWrite = result != SQLITE_OK && result != SQLITE_BUSY;
  if (result == SQLITE_OK) {
    changed.clear();
    return true;
  }
  Log::ErrorOnce(std::string("Preferences: not written yet: ") + sqlite3_errstr(result));
  retry = Time::now() + kRetryPause;
  return false;
}

// A checkpoint is what makes SQLite sync its log.
bool Preferences::Flush() {
  if (!Commit() || Time::now() < retry) return false;
  if (!db || Do("PRAGMA wal_checkpoint")) return true;
  retry = Time::now() + kRetryPause;
  return false;
}
}  // namespace engine
