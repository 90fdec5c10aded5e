#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enumeration.h"
#include "base/Error.h"
#include "base/Promise.h"
#include "base/Shared.h"
#include "base/Signal.h"

class Engine;
namespace engine {
class Web;
}

ENUMERATION(HttpProblem, OK, Aborted, TimedOut, DnsResolve, ConnectFail, SslConnectFail, NetFail, Unknown);

// Names as HTTP spells them; looked up without case.
struct NoCase {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const;
};
using HttpHeaders = std::map<std::string, std::string, NoCase>;

struct HttpOptions {
  std::string Url;
  std::string Method = "GET";
  std::string Body = {};
  double Timeout = 0;  // in ms, of silence once it is on its way; 0: the engine's own
  std::string CachePolicy = {};
  int Priority = 0;
  HttpHeaders Headers = {};
  std::string RequestType = {};
  std::size_t largestReply = 4 << 20;  // unpacked; a larger one fails
  bool sensitive = false;              // never cached
  bool authenticated = false;          // meant for the site's own hosts; any other fails at once
};

struct HttpStatistics {  // in seconds; negative: none
  double queue = -1, nameLookup = -1, connect = -1, tls = -1, send = -1, receive = -1;
};

struct HttpReply {
  HttpProblem HttpError = HttpProblem::OK;  // OK when a server answered, whatever the status
  int StatusCode = 0;
  std::string StatusMessage = {};  // the status line: "HTTP/1.1 404 Not Found"
  std::string Body = {};
  HttpHeaders Headers = {};
  double RoundTripTime = 0;
  HttpStatistics Statistics = {};
};
HttpReply httpReply(int status, std::string body, HttpHeaders headers = {});
HttpReply httpReply(HttpProblem problem);

// A suspending call failed: "HTTP 404 (HTTP/1.1 404 Not Found)".
class HttpFailure : public Failure {
 public:
  explicit HttpFailure(const std::string& text, std::optional<int> statusCode = {})
      : Failure(text), status(statusCode) {}
  std::optional<int> status;
};

class HttpRequest {
 public:
  // `success`: a server answered. The call comes in a later frame, once; after `cancel` it says `Aborted`.
  void start(std::function<void(bool success, HttpReply reply)> done);
  void cancel();

 private:
  friend class engine::Web;
  struct Call;
  std::shared_ptr<Call> _call;
};

namespace engine {

// A request on its way, as whoever answers it sees it.
struct WebRequest {
  std::string method, url, body;
  HttpHeaders headers;
  double timeout = 0;  // in ms, of silence
  bool authenticated = false;
};
struct WebAnswer {
  HttpReply reply;
  std::function<std::string()> body = {};  // the reply's, made in the background: for what takes long
  double delay = 0;                        // of game time
  // Takes what lets the answer go; empty: it goes by itself.
  std::function<void(std::function<void()> release)> hold = {};
};
// Answers instead of the network: a stand-in site, or a test. Nothing: not its request.
using WebResponder = std::function<std::optional<WebAnswer>(const WebRequest&)>;

// HTTP without waiting. The site's cookies go to the site's own hosts only; redirects are not followed, nothing is
// repeated, and neither addresses nor contents are logged. Of many requests to one host a few go at a time.
class Web : public TaskOwner {
 public:
  explicit Web(Engine& engine);
  ~Web();

  HttpRequest request(HttpOptions options);
  Promise<Shared<HttpReply>> reply(HttpOptions options);  // of a server, whatever its status; else HttpFailure

  // Relative paths on the "api" host, with or without a leading "/"; the body's text for 2xx, else HttpFailure.
  Promise<std::string> get(std::string path);
  Promise<std::string> post(std::string path, std::string body, std::string type = "application/json");
  // Full addresses of the site's own domain; else as above.
  Promise<std::string> getSite(std::string url);
  Promise<std::string> postSite(std::string url, std::string body, std::string type = "application/json");

  // A picture's bytes, from anywhere: redirects are followed, the site's cookies still go to its own hosts only.
  Promise<Shared<std::string>> getPicture(std::string url);
  void urge(const std::string& url, std::uint64_t urgency);  // of requests that wait, the most urgent goes first

  void setSiteAddress(const std::string& address);  // throws for one whose services would lie on foreign hosts
  const std::string& siteAddress() const;           // "https://www.kivora.example/"
  std::string serviceAddress(std::string_view service) const;  // "https://api.kivora.example/"
  bool isOwnHost(const std::string& url) const;                // https, and the site's domain or below it

  void respond(WebResponder responder);  // the newest is asked first; the network comes last
  Signal<const WebRequest&> sent;
  Signal<const std::string&, const HttpReply&> answered;  // from which address; before the caller has it

  // For tests with a server of their own: which address stands behind a name, and whose certificates to trust.
  void setHosts(std::map<std::string, std::string> addresses);  // "www.kivora.example:443" to "127.0.0.1:8443"
  void setCertificates(std::string file);

  bool isBusy() const;  // with the network
  void poll();          // takes what has arrived from the network
  void close();         // lets what has started get out, at most 2 s

 private:
  friend class ::HttpRequest;
  Promise<std::string> body(HttpOptions options);

  struct State;
  std::shared_ptr<State> _state;
};

}  // namespace engine
