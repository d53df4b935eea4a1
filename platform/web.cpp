#include "platform/web.h"

#include <curl/curl.h>

#include <cstdlib>
#include <cstring>
#include <list>
#include <thread>
#include <utility>
#include <vector>

#include "engine/storage/files.h"
#include "platform/own_host.h"

namespace platform {
namespace {
struct Job {
  std::string address;
  std::shared_ptr<Web::Answer> answer;
  std::string json;  // The body of a POST request.
};

size_t Take(char* data, size_t size, size_t count, void* to) {
  auto& body = static_cast<Web::Answer*>(to)->body;
  if (body.size() + size * count > Web::kLongestBody) return 0;  // This aborts the request.
  body.append(data, size * count);
  return size * count;
}

size_t TakeHeader(char* data, size_t size, size_t count, void* to) {
  std::string line(data, size * count);
  if (line.size() > 6 && (line[0] | 32) == 'd' && line.compare(1, 5, "ate: ") == 0)
    static_cast<Web::Answer*>(to)->date =
        double(std::max<time_t>(curl_getdate(line.c_str() + 6, nullptr), 0));
  return size * count;
}

struct Transfer {
  const std::atomic<bool>& isCanceled;
  Web::Answer& answer;
};

int Progress(void* of, curl_off_t, curl_off_t, curl_off_t toUpload, curl_off_t uploaded) {
  auto& transfer = *static_cast<Transfer*>(of);
  if (toUpload > 0) transfer.answer.progress = float(uploaded) / float(toUpload);
  return transfer.isCanceled;
}

// Requests are rare, so each one gets a short-lived thread.
class Workers {
 public:
  Workers() { curl_global_init(CURL_GLOBAL_DEFAULT); }
  ~Workers() {
    isOver = true;
    for (auto& worker : all) worker.thread.join();
    curl_global_cleanup();
  }
  void Add(Job job) {
    std::erase_if(all, [](auto& worker) {
      bool isDone = worker.answer->isDone;
      if (isDone) worker.thread.join();
      return isDone;
    });
    auto& worker = all.emplace_back();
    worker.answer = job.answer;
    worker.thread = std::thread([this, job = std::move(job)] { Fetch(job); });
  }

 private:
  struct Worker {
    std::shared_ptr<Web::Answer> answer;
    std::thread thread;
  };

  void Fetch(const Job& job) {
    auto& answer = *job.answer;
    if (CURL* curl = curl_easy_init()) {
      auto set = [&](auto option, auto value) { curl_easy_setopt(curl, option, value); };
      set(CURLOPT_URL, job.address.c_str());
      set(CURLOPT_PROTOCOLS_STR, "http,https");
      set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
      set(CURLOPT_FOLLOWLOCATION, 1L);
      set(CURLOPT_MAXREDIRS, 3L);
      set(CURLOPT_TIMEOUT_MS, long((job.json.empty() ? Web::longestWait : Web::kLongestPost) * 1000));
      set(CURLOPT_NOSIGNAL, 1L);
      set(CURLOPT_QUICK_EXIT, 1L);
      set(CURLOPT_WRITEFUNCTION, Take);
      set(CURLOPT_WRITEDATA, &answer);
      set(CURLOPT_HEADERFUNCTION, TakeHeader);
      set(CURLOPT_HEADERDATA, &answer);
      set(CURLOPT_NOPROGRESS, 0L);
      Transfer transfer{isOver, answer};
      set(CURLOPT_XFERINFODATA, &transfer);
      set(CURLOPT_XFERINFOFUNCTION, Progress);
      curl_slist* headers = nullptr;
      if (!job.json.empty()) {
        headers = curl_slist_append(headers, "Content-Type: application/json");
        set(CURLOPT_HTTPHEADER, headers);
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(job.json.size()));
        set(CURLOPT_POSTFIELDS, job.json.c_str());
      }
      long status = 0;
      if (curl_easy_perform(curl) == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
      const char* method = "";  // Most redirections turn a POST into a GET, which leaves the body behind.
      curl_easy_getinfo(curl, CURLINFO_EFFECTIVE_METHOD, &method);
      if (!job.json.empty() && std::strcmp(method, "POST") != 0) status = 0;
      answer.status = int(status);
      if (!status) answer.body.clear();
      curl_easy_cleanup(curl);
      curl_slist_free_all(headers);
    }
    answer.isDone = true;
  }

  std::atomic<bool> isOver = false;
  std::list<Worker> all;
};

bool areJobsHeld = false;
std::vector<Job> waitingJobs;

void SendWaitingJobs() {
  if (areJobsHeld || waitingJobs.empty()) return;
  static Workers workers;
  for (auto& job : std::exchange(waitingJobs, {})) workers.Add(std::move(job));
}

std::shared_ptr<Web::Answer> Begin(const std::string& address, const std::string& json) {
  auto answer = std::make_shared<Web::Answer>();
  if (address.empty())
    answer->isDone = true;
  else if (std::string own = OwnHost::kAddress; address.starts_with(own))
    OwnHost::Answer(address.substr(own.size()), *answer);
  else
    waitingJobs.push_back({address, answer, json});
  SendWaitingJobs();
  return answer;
}
}  // namespace

void Web::Hold(bool isHeld) {
  areJobsHeld = isHeld;
  SendWaitingJobs();
}

std::string Web::Address(const std::string& path) {
  std::string host = Host();
  if (host.ends_with('/')) host.pop_back();
  return (host.empty() ? OwnHost::kAddress : host) + path;
}

std::shared_ptr<Web::Answer> Web::Request(const std::string& address) { return Begin(address, ""); }

std::shared_ptr<Web::Answer> Web::Post(const std::string& address, const std::string& json) {
  return Begin(address, json);
}

std::string Web::Host() {
  if (const char* host = std::getenv("MV2_HOST")) return host;
  auto line = engine::Files::Read(engine::Files::Content("host.txt")).value_or("");
  return line.substr(0, line.find_first_of("\r\n"));
}
}  // namespace platform
