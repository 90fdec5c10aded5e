#include "engine/web/Web.h"

#include <unordered_set>

#include "base/Text.h"
#include "engine/Background.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "engine/web/Address.h"
#include "engine/web/Network.h"

bool NoCase::operator()(std::string_view a, std::string_view b) const {
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                      [](char x, char y) { return toLower(x) < toLower(y); });
}

namespace {

std::string_view reasonOf(int status) {
  switch (status) {
    case 200: return "OK";
    case 201: return "Created";
    case 204: return "No Content";
    case 400: return "Bad Request";
    case 401: return "Unauthorized";
    case 403: return "Forbidden";
    case 404: return "Not Found";
    case 408: return "Request Timeout";
    case 409: return "Conflict";
    case 429: return "Too Many Requests";
    case 500: return "Internal Server Error";
    case 502: return "Bad Gateway";
    case 503: return "Service Unavailable";
    case 504: return "Gateway Timeout";
    default: return "";
  }
}

bool isOwnMachine(const engine::Address& address) {
  return address.scheme == "http" && engine::isLocalHost(address.host);
}

// Callers tell the kinds apart by these texts: a TLS trouble names both "curl_easy_perform" and "SSL", and no digits.
std::string textOf(HttpProblem problem) {
  switch (problem) {
    case HttpProblem::OK: return "OK";
    case HttpProblem::Aborted: return "The request was cancelled";
    case HttpProblem::TimedOut: return "The request timed out";
    case HttpProblem::DnsResolve: return "The host was not found";
    case HttpProblem::ConnectFail: return "Could not connect";
    case HttpProblem::SslConnectFail: return "The server could not prove who it is";
    case HttpProblem::NetFail: return "The connection broke";
    case HttpProblem::Unknown: break;
  }
  return "The request failed";
}

Shared<std::string> bodyOf(const Shared<HttpReply>& reply) {
  if (reply->StatusCode / 100 == 2) return {reply, &reply->Body};
  throw HttpFailure("HTTP " + std::to_string(reply->StatusCode) + " (" + reply->StatusMessage + ")", reply->StatusCode);
}

}  // namespace

HttpReply httpReply(int status, std::string body, HttpHeaders headers) {
  HttpReply reply;
  reply.StatusCode = status;
  reply.StatusMessage = "HTTP/1.1 " + std::to_string(status);
  if (const std::string_view reason = reasonOf(status); !reason.empty()) reply.StatusMessage.append(" ").append(reason);
  reply.Body = std::move(body);
  reply.Headers = std::move(headers);
  return reply;
}

HttpReply httpReply(HttpProblem problem) {
  HttpReply reply;
  reply.HttpError = problem;
  return reply;
}

struct HttpRequest::Call {
  std::weak_ptr<engine::Web::State> web;  // a request may outlive its engine
  HttpOptions options;
  std::function<void(bool, HttpReply)> done;
  Asked asked;
  double startedAt = 0;
  Timer timeout;
  std::uint64_t transfer = 0;
  bool isStarted = false;
  bool isCancelled = false;
};

namespace engine {

struct Web::State {
  using Call = HttpRequest::Call;

  explicit State(Engine& owner) : engine(owner) {}

  Engine& engine;
  Network network;
  std::string siteAddress;
  std::string domain;  // the site's host without its first label
  std::string port;    // ":8443", "" for the usual one
  std::vector<std::shared_ptr<WebResponder>> responders;
  std::unordered_set<std::shared_ptr<Call>> calls;  // started and not answered

  bool isOwnHost(const std::string& url) const {
    const auto parts = readAddress(url);
    if (!parts || (parts->scheme != "https" && !isOwnMachine(*parts))) return false;
    const std::string& host = parts->host;
    // The network spells other letters anew, and then it may be another host.
    const bool isPlain =
        std::all_of(host.begin(), host.end(), [](char c) { return isLetterOrDigit(c) || c == '-' || c == '.'; });
    return isPlain && (host == domain || host.ends_with("." + domain));
  }

  std::optional<WebAnswer> answerOf(const WebRequest& request) const {
    const auto asked = responders;  // one may add another
    for (auto responder = asked.rbegin(); responder != asked.rend(); ++responder) {
      if (auto answer = (**responder)(request)) return answer;
    }
    return std::nullopt;
  }

  // The first reply counts; it reaches the caller in a later frame.
  void arrive(const std::shared_ptr<Call>& call, HttpReply reply) {
    engine.arrive(call->asked, [this, call, reply = std::move(reply)]() mutable {
      if (calls.erase(call) == 0) return;
      call->timeout.cancel();
      if (call->isCancelled) reply = httpReply(HttpProblem::Aborted);
      engine.web().answered.fireGuarded(call->options.Url, reply);
      const auto done = std::exchange(call->done, {});
      const bool isAnswered = reply.HttpError == HttpProblem::OK;
      if (done) done(isAnswered, std::move(reply));
    });
  }

  static Promise<Done> finish(std::shared_ptr<Call> call, WebAnswer answer) {
    answer.reply.Body = co_await inBackground(std::exchange(answer.body, {}));
    if (const auto state = call->web.lock()) state->arrive(call, std::move(answer));
    co_return Done{};
  }

  void arrive(const std::shared_ptr<Call>& call, WebAnswer answer) {
    if (answer.body) return (void)finish(call, std::move(answer));
    std::function<void()> release = [web = call->web, call, reply = std::move(answer.reply)]() mutable {
      const auto state = web.lock();
      if (!state) return;
      reply.RoundTripTime = state->engine.now() - call->startedAt;
      state->arrive(call, std::move(reply));
    };
    const double timeout = call->options.Timeout / 1000;
    if (timeout > 0 && (answer.hold || answer.delay > timeout)) {
      call->timeout = after(timeout, [this, call] { arrive(call, httpReply(HttpProblem::TimedOut)); });
    }
    if (answer.hold) {
      answer.hold(std::move(release));
    } else if (answer.delay > 0) {
      after(answer.delay, std::move(release));
    } else {
      release();
    }
  }

  void start(const std::shared_ptr<Call>& call) {
    call->asked = engine.ask();
    call->startedAt = engine.now();
    calls.insert(call);
    if (call->isCancelled) return arrive(call, httpReply(HttpProblem::Aborted));

    const HttpOptions& options = call->options;
    const bool isOwn = isOwnHost(options.Url);
    if (options.authenticated && !isOwn) return arrive(call, httpReply(HttpProblem::ConnectFail));

    const WebRequest request{options.Method, options.Url, options.Body, options.Headers, options.Timeout, isOwn};
    engine.web().sent.fireGuarded(request);
    if (auto answer = answerOf(request)) return arrive(call, std::move(*answer));
    const std::string& agent = engine.host().device.userAgent();
    call->transfer = network.start(
        request,
        {.hasCookies = isOwn, .isSensitive = options.sensitive, .largest = options.largestReply, .userAgent = agent},
        [this, call](HttpReply reply) { arrive(call, std::move(reply)); });
  }

  void cancel(const std::shared_ptr<Call>& call) {
    if (!calls.contains(call)) return;
    if (call->transfer) network.cancel(call->transfer);
    arrive(call, httpReply(HttpProblem::Aborted));
  }
};

Web::Web(Engine& engine) : _state(std::make_shared<State>(engine)) { setSiteAddress("https://www.kivora.example/"); }

Web::~Web() {
  // Whoever waits for an answer may hold the request that holds it.
  for (const auto& call : std::exchange(_state->calls, {})) call->done = nullptr;
}

HttpRequest Web::request(HttpOptions options) {
  HttpRequest request;
  request._call = std::make_shared<HttpRequest::Call>();
  request._call->web = _state;
  request._call->options = std::move(options);
  return request;
}

Promise<std::string> Web::get(std::string path) {
  return getSite(serviceAddress("api") + path.substr(path.starts_with('/')));
}

Promise<std::string> Web::post(std::string path, std::string body, std::string type) {
  return postSite(serviceAddress("api") + path.substr(path.starts_with('/')), std::move(body), std::move(type));
}

Promise<std::string> Web::getSite(std::string url) { return body({.Url = std::move(url), .authenticated = true}); }

Promise<std::string> Web::postSite(std::string url, std::string body, std::string type) {
  return this->body({.Url = std::move(url),
                     .Method = "POST",
                     .Body = std::move(body),
                     .Headers = {{"Content-Type", std::move(type)}},
                     .authenticated = true});
}

Promise<Shared<std::string>> Web::getPicture(std::string url) {
  constexpr int MOST_REDIRECTS = 5;
  constexpr std::size_t LARGEST = 16 << 20;
  for (int hop = 0; hop <= MOST_REDIRECTS; ++hop) {
    const Shared<HttpReply> got =
        co_await reply({.Url = url, .Headers = {{"Accept", "image/*"}}, .largestReply = LARGEST});
    const auto next = got->Headers.find("Location");
    if (got->StatusCode / 100 != 3 || next == got->Headers.end()) co_return bodyOf(got);
    url = joinAddress(url, next->second);
  }
  throw HttpFailure("The picture is redirected without end");
}

void Web::urge(const std::string& url, std::uint64_t urgency) {
  for (const auto& call : _state->calls) {
    if (call->transfer && call->options.Url == url) _state->network.urge(call->transfer, urgency);
  }
}

Promise<Shared<HttpReply>> Web::reply(HttpOptions options) {
  return Promise<Shared<HttpReply>>::create([&](Resolver<Shared<HttpReply>> resolver) {
    request(std::move(options)).start([resolver](bool success, HttpReply reply) {
      if (success) return resolver.resolve(share(std::move(reply)));
      resolver.reject(HttpFailure(textOf(reply.HttpError)));
    });
  });
}

Promise<std::string> Web::body(HttpOptions options) { co_return *bodyOf(co_await reply(std::move(options))); }

void Web::setSiteAddress(const std::string& address) {
  const auto parts = readAddress(address);
  if (!parts || (parts->scheme != "https" && !isOwnMachine(*parts)))
    throw Error("The site address needs to be like https://www.DOMAIN/, or http://www.NAME.localhost:PORT/");
  const std::string& host = parts->host;
  const std::size_t dot = host.find('.');
  const bool isNumeric = isDigit(host.back()) || host.back() == ']';
  if (!engine::isLocalHost(host) &&
      (isNumeric || dot == std::string::npos || host.find('.', dot + 1) == std::string::npos)) {
    throw Error("The site address needs a label before the site's own domain, such as \"www.\"");
  }
  _state->domain = host == "localhost" ? host : host.substr(dot + 1);
  _state->port = parts->port.empty() ? "" : ":" + parts->port;
  _state->siteAddress = parts->scheme + "://" + host + _state->port + "/";
}

const std::string& Web::siteAddress() const { return _state->siteAddress; }

std::string Web::serviceAddress(std::string_view service) const {
  const std::string& site = _state->siteAddress;
  return site.substr(0, site.find("://") + 3) + std::string(service) + "." + _state->domain + _state->port + "/";
}

bool Web::isOwnHost(const std::string& url) const { return _state->isOwnHost(url); }

void Web::respond(WebResponder responder) {
  _state->responders.push_back(std::make_shared<WebResponder>(std::move(responder)));
}

void Web::setHosts(std::map<std::string, std::string> addresses) { _state->network.setHosts(std::move(addresses)); }

void Web::setCertificates(std::string file) { _state->network.setCertificates(std::move(file)); }

bool Web::isBusy() const { return _state->network.isBusy(); }

void Web::poll() { _state->network.poll(); }

void Web::close() { _state->network.send(2); }

}  // namespace engine

void HttpRequest::start(std::function<void(bool success, HttpReply reply)> done) {
  if (!_call || _call->isStarted) throw Error("A request starts once");
  _call->isStarted = true;
  _call->done = std::move(done);
  if (const auto web = _call->web.lock()) web->start(_call);
}

void HttpRequest::cancel() {
  if (!_call || _call->isCancelled) return;
  _call->isCancelled = true;
  if (const auto web = _call->web.lock()) web->cancel(_call);
}
