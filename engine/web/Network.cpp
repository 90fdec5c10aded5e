#include "engine/web/Network.h"

#include <curl/curl.h>

#include <chrono>
#include <filesystem>
#include <unordered_map>

#include "base/Text.h"
#include "engine/web/Address.h"

namespace engine {

namespace {

template <auto End>
struct Ender {
  template <class T>
  void operator()(T* thing) const {
    End(thing);
  }
};
using Easy = std::unique_ptr<CURL, Ender<curl_easy_cleanup>>;
using Multi = std::unique_ptr<CURLM, Ender<curl_multi_cleanup>>;
using Share = std::unique_ptr<CURLSH, Ender<curl_share_cleanup>>;
using Names = std::unique_ptr<curl_slist, Ender<curl_slist_free_all>>;
using Clock = std::chrono::steady_clock;

constexpr long CONNECT_TIMEOUT = 15'000;  // in ms
constexpr double TIMEOUT = 60'000;
constexpr std::chrono::milliseconds MOST_WORK(2);  // in one frame
constexpr std::size_t MOST_AT_A_HOST = 6;          // transfers at once; more would only take each other's room

void add(Names& list, const std::string& line) { list.reset(curl_slist_append(list.release(), line.c_str())); }

struct Transfer {
  Easy easy;
  Names headers, hosts;
  std::string body;
  HttpReply reply;
  std::size_t largest = 0;  // of the reply's body, unpacked
  std::function<void(HttpReply)> done;

  std::string host;
  bool isRunning = false;  // else it waits for its turn
  Clock::time_point askedAt = Clock::now(), startedAt, movedAt;
  curl_off_t moved = 0;
  std::chrono::duration<double, std::milli> patience{};

  bool isSilent(Clock::time_point now);
};

// "retry-after" as HTTP/2 sends it reads "Retry-After".
std::string usualSpelling(std::string_view name) {
  std::string spelt(name);
  bool isFirst = true;
  for (char& c : spelt) {
    const char lower = toLower(c);
    c = isFirst && isLetter(lower) ? static_cast<char>(lower - 'a' + 'A') : lower;
    isFirst = c == '-';
  }
  return spelt;
}

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view BLANK = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(BLANK), text.size()));
  return text.substr(0, text.find_last_not_of(BLANK) + 1);
}

std::size_t takeHeader(char* data, std::size_t, std::size_t size, void* target) {
  HttpReply& reply = static_cast<Transfer*>(target)->reply;
  const std::string_view line = trimmed({data, size});
  if (*data == ' ' || *data == '\t') return size;  // goes on with the line before: long out of use
  if (line.starts_with("HTTP/")) {                 // also after an interim answer
    reply.StatusMessage = line;
    reply.Headers.clear();
  } else if (const std::size_t colon = line.find(':'); colon != std::string_view::npos) {
    std::string& value = reply.Headers[usualSpelling(line.substr(0, colon))];
    if (!value.empty()) value += ", ";
    value += trimmed(line.substr(colon + 1));
  }
  return size;
}

std::size_t takeBody(char* data, std::size_t, std::size_t size, void* target) {
  Transfer& transfer = *static_cast<Transfer*>(target);
  if (transfer.reply.Body.size() + size > transfer.largest) return 0;  // ends the transfer
  transfer.reply.Body.append(data, size);
  return size;
}

HttpProblem problemOf(CURLcode code) {
  switch (code) {
    case CURLE_OK: return HttpProblem::OK;
    case CURLE_OPERATION_TIMEDOUT: return HttpProblem::TimedOut;
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_RESOLVE_PROXY: return HttpProblem::DnsResolve;
    case CURLE_COULDNT_CONNECT: return HttpProblem::ConnectFail;
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CACERT_BADFILE:
    case CURLE_SSL_ISSUER_ERROR: return HttpProblem::SslConnectFail;
    case CURLE_SEND_ERROR:
    case CURLE_RECV_ERROR:
    case CURLE_GOT_NOTHING:
    case CURLE_PARTIAL_FILE:
    case CURLE_HTTP2:
    case CURLE_HTTP2_STREAM: return HttpProblem::NetFail;
    default: return HttpProblem::Unknown;
  }
}

// Whether the system has its certificates one by one, under the numbers that connections look for. All of them in one
// file hold up the frame in which they are read.
bool areCertificatesNumbered() {
  const char* const folder = curl_version_info(CURLVERSION_NOW)->capath;
  std::error_code none;
  return folder && std::ranges::any_of(std::filesystem::directory_iterator(folder, none),
                                       [](const auto& entry) { return entry.path().extension() == ".0"; });
}

curl_off_t numberOf(CURL* easy, CURLINFO info) {
  curl_off_t number = 0;
  curl_easy_getinfo(easy, info, &number);
  return number;
}

// Whether it has neither connected, sent nor received anything for longer than it may.
bool Transfer::isSilent(Clock::time_point now) {
  long head = 0;
  curl_easy_getinfo(easy.get(), CURLINFO_HEADER_SIZE, &head);
  const curl_off_t all = numberOf(easy.get(), CURLINFO_PRETRANSFER_TIME_T) +
                         numberOf(easy.get(), CURLINFO_SIZE_UPLOAD_T) + numberOf(easy.get(), CURLINFO_SIZE_DOWNLOAD_T) +
                         head;
  if (std::exchange(moved, all) != all) movedAt = now;
  return now - movedAt > patience;
}

HttpStatistics statisticsOf(CURL* easy) {
  const auto until = [&](CURLINFO info) { return static_cast<double>(numberOf(easy, info)) * 1e-6; };
  const double resolved = until(CURLINFO_NAMELOOKUP_TIME_T);
  const double connected = until(CURLINFO_CONNECT_TIME_T);
  const double secured = until(CURLINFO_APPCONNECT_TIME_T);
  const double ready = until(CURLINFO_PRETRANSFER_TIME_T);
  const double begun = until(CURLINFO_STARTTRANSFER_TIME_T);
  const double ended = until(CURLINFO_TOTAL_TIME_T);
  HttpStatistics statistics;
  if (resolved > 0) statistics.nameLookup = resolved;
  if (connected > 0) statistics.connect = connected - resolved;
  if (secured > 0) statistics.tls = secured - connected;
  if (ready > 0) statistics.queue = ready - std::max(connected, secured);
  if (begun > 0) statistics.send = begun - ready;
  if (begun > 0) statistics.receive = ended - begun;
  return statistics;
}

}  // namespace

struct Network::State {
  struct Waiting {
    std::uint64_t number;
    std::uint64_t urgency = 0;
  };
  struct Line {  // at one host
    std::size_t running = 0;
    std::vector<Waiting> waiting;
  };

  Multi multi;
  Share cookies;
  std::unordered_map<std::uint64_t, std::unique_ptr<Transfer>> transfers;
  std::unordered_map<std::string, Line> lines;
  std::size_t mostAtAHost = MOST_AT_A_HOST;
  std::uint64_t last = 0;
  std::map<std::string, std::string> hosts;
  std::string certificates;

  void advance(Line& line) {
    for (; line.running < mostAtAHost && !line.waiting.empty(); ++line.running) {
      const auto first = std::ranges::max_element(line.waiting, {}, &Waiting::urgency);
      Transfer& next = *transfers.at(first->number);
      line.waiting.erase(first);
      next.isRunning = true;
      next.startedAt = next.movedAt = Clock::now();
      curl_multi_add_handle(multi.get(), next.easy.get());
    }
    int running = 0;
    curl_multi_perform(multi.get(), &running);  // they leave now, not in the next frame
  }

  std::unique_ptr<Transfer> remove(std::uint64_t number) {
    const auto found = transfers.find(number);
    if (found == transfers.end()) return nullptr;
    auto transfer = std::move(found->second);
    transfers.erase(found);
    Line& line = lines.at(transfer->host);
    if (transfer->isRunning) {
      curl_multi_remove_handle(multi.get(), transfer->easy.get());
      --line.running;
      advance(line);
    } else {
      std::erase_if(line.waiting, [number](const Waiting& other) { return other.number == number; });
    }
    if (line.running == 0) lines.erase(transfer->host);
    return transfer;
  }

  void finish(std::uint64_t number, CURLcode code) {
    const auto transfer = remove(number);
    if (!transfer) return;
    CURL* const easy = transfer->easy.get();
    HttpReply reply = code == CURLE_OK ? std::move(transfer->reply) : httpReply(problemOf(code));
    if (code == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
      reply.StatusCode = static_cast<int>(status);
      // HTTP/2 has no words for a status, but callers read them.
      const bool isBare = reply.StatusMessage.ends_with(std::to_string(status));
      if (isBare) reply.StatusMessage = httpReply(reply.StatusCode, "").StatusMessage;
    }
    reply.RoundTripTime = static_cast<double>(numberOf(easy, CURLINFO_TOTAL_TIME_T)) * 1e-6;
    reply.Statistics = statisticsOf(easy);
    reply.Statistics.queue = std::max(0.0, reply.Statistics.queue) +
                             std::chrono::duration<double>(transfer->startedAt - transfer->askedAt).count();
    transfer->done(std::move(reply));
  }

  void endSilent() {
    const auto now = Clock::now();
    std::vector<std::uint64_t> silent;
    for (const auto& [number, transfer] : transfers) {
      if (transfer->isRunning && transfer->isSilent(now)) silent.push_back(number);
    }
    for (const std::uint64_t number : silent) finish(number, CURLE_OPERATION_TIMEDOUT);
  }
};

Network::Network() : _state(std::make_unique<State>()) {}

Network::~Network() {
  for (const auto& [number, transfer] : _state->transfers) {
    if (transfer->isRunning) curl_multi_remove_handle(_state->multi.get(), transfer->easy.get());
  }
  _state->transfers.clear();  // before what they share
}

std::uint64_t Network::start(const WebRequest& request, Options options, std::function<void(HttpReply)> done) {
  if (!_state->multi) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK) throw Error("The network library does not start");
    _state->multi.reset(curl_multi_init());
    _state->cookies.reset(curl_share_init());
    curl_share_setopt(_state->cookies.get(), CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
  }
  auto transfer = std::make_unique<Transfer>();
  transfer->easy.reset(curl_easy_init());
  transfer->done = std::move(done);
  transfer->body = request.body;
  transfer->largest = options.largest;
  transfer->patience = decltype(transfer->patience)(request.timeout > 0 ? request.timeout : TIMEOUT);
  if (const auto address = readAddress(request.url)) {
    transfer->host = address->scheme + "://" + address->host + ":" + address->port;
  }
  CURL* const easy = transfer->easy.get();
  const std::uint64_t number = ++_state->last;

  curl_easy_setopt(easy, CURLOPT_PRIVATE, reinterpret_cast<void*>(number));  // NOLINT
  curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 0L);
  curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, CONNECT_TIMEOUT);
  curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, takeHeader);
  curl_easy_setopt(easy, CURLOPT_HEADERDATA, transfer.get());
  curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, takeBody);
  curl_easy_setopt(easy, CURLOPT_WRITEDATA, transfer.get());
  curl_easy_setopt(easy, CURLOPT_USERAGENT, options.userAgent.c_str());  // a header of this name wins
  if (options.hasCookies) {
    curl_easy_setopt(easy, CURLOPT_SHARE, _state->cookies.get());
    curl_easy_setopt(easy, CURLOPT_COOKIEFILE, "");  // keeps them in memory
  }
  static const bool areNumbered = areCertificatesNumbered();
  if (!_state->certificates.empty()) {
    curl_easy_setopt(easy, CURLOPT_CAINFO, _state->certificates.c_str());
  } else if (areNumbered) {
    curl_easy_setopt(easy, CURLOPT_CAINFO, nullptr);
  }

  if (request.method == "HEAD") {
    curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
  } else if (request.method != "GET" || !request.body.empty()) {
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, transfer->body.c_str());
    curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->body.size()));
    curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
  for (const auto& [name, value] : request.headers) {
    const bool isOneLine = (name + value).find_first_of("\r\n") == std::string::npos;
    if (isOneLine) add(transfer->headers, value.empty() ? name + ";" : name + ": " + value);
  }
  if (options.isSensitive) add(transfer->headers, "Cache-Control: no-store");
  add(transfer->headers, "Expect:");  // no extra round trip for larger bodies
  curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer->headers.get());
  for (const auto& [name, address] : _state->hosts) add(transfer->hosts, name + ":" + address);
  curl_easy_setopt(easy, CURLOPT_CONNECT_TO, transfer->hosts.get());

  State::Line& line = _state->lines[transfer->host];
  line.waiting.push_back({number});
  _state->transfers.emplace(number, std::move(transfer));
  _state->advance(line);
  return number;
}

void Network::cancel(std::uint64_t transfer) { _state->remove(transfer); }

void Network::urge(std::uint64_t transfer, std::uint64_t urgency) {
  const auto found = _state->transfers.find(transfer);
  if (found == _state->transfers.end()) return;
  for (State::Waiting& waiting : _state->lines.at(found->second->host).waiting) {
    if (waiting.number == transfer) waiting.urgency = urgency;
  }
}

bool Network::isBusy() const { return !_state->transfers.empty(); }

void Network::poll() {
  if (_state->transfers.empty()) return;
  const auto end = std::chrono::steady_clock::now() + MOST_WORK;
  int ready = 0;  // connections that can go on at once
  do {
    int running = 0;
    curl_multi_perform(_state->multi.get(), &running);
    curl_multi_poll(_state->multi.get(), nullptr, 0, 0, &ready);
  } while (ready > 0 && std::chrono::steady_clock::now() < end);
  int waiting = 0;
  while (const CURLMsg* const message = curl_multi_info_read(_state->multi.get(), &waiting)) {
    if (message->msg != CURLMSG_DONE) continue;
    void* number = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &number);
    _state->finish(reinterpret_cast<std::uint64_t>(number), message->data.result);  // NOLINT
  }
  _state->endSilent();
}

void Network::send(double seconds) {
  _state->mostAtAHost = std::numeric_limits<std::size_t>::max();  // no reply would call the next one
  for (auto& [host, line] : _state->lines) _state->advance(line);
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  const auto isSent = [](const auto& entry) {
    CURL* const easy = entry.second->easy.get();
    long head = 0;
    curl_off_t body = 0;
    curl_easy_getinfo(easy, CURLINFO_REQUEST_SIZE, &head);
    curl_easy_getinfo(easy, CURLINFO_SIZE_UPLOAD_T, &body);
    return head > 0 && static_cast<std::size_t>(body) >= entry.second->body.size();
  };
  const auto& transfers = _state->transfers;
  while (!std::all_of(transfers.begin(), transfers.end(), isSent) && std::chrono::steady_clock::now() < end) {
    curl_multi_poll(_state->multi.get(), nullptr, 0, 50, nullptr);
    poll();
  }
}

void Network::setHosts(std::map<std::string, std::string> addresses) { _state->hosts = std::move(addresses); }

void Network::setCertificates(std::string file) { _state->certificates = std::move(file); }

}  // namespace engine
