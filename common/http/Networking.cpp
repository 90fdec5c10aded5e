#include "common/http/Networking.h"

#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/http/NetworkProfiler.h"
#include "common/http/RetryPause.h"
#include "common/http/StatusCodes.h"
#include "engine/Engine.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace {

struct RequestSession {
  int number = 0;
};

bool isWorthRepeating(int status) {
  return status == StatusCodes::REQUEST_TIMEOUT || status == StatusCodes::SERVICE_UNAVAILABLE ||
         status == StatusCodes::GATEWAY_TIMEOUT;
}

// The seconds that a 429 asks to wait, when they are few enough.
std::optional<double> acceptedWait(const HttpReply& reply) {
  constexpr double MAX_RETRY_AFTER_VALUE_ACCEPTED = 16;
  const auto header = reply.Headers.find("Retry-After");
  if (header == reply.Headers.end()) return {};
  const auto seconds = toNumber<double>(header->second);
  return seconds && *seconds <= MAX_RETRY_AFTER_VALUE_ACCEPTED ? seconds : std::nullopt;
}

class Transmission : public std::enable_shared_from_this<Transmission> {
 public:
  Transmission(HttpOptions options, const RequestOptions& rules)
      : _options(std::move(options)),
        _maxRetryCount(rules.maxRetryCount),
        _isOnceOnly(rules.isOnceOnly),
        _mayBeEmpty(rules.mayBeEmpty) {}

  Promise<HttpResponse> start() {
    return Promise<HttpResponse>::create([this](Resolver<HttpResponse> resolver) {
      _resolver = std::move(resolver);
      makeRequest();
    });
  }

  void cancel() {
    if (!_resolver) return;
    _isCanceled = true;
    reject(httpReply(HttpProblem::Aborted));
    if (_request) _request->cancel();
  }

 private:
  void makeRequest() {
    if (_isCanceled) return;
    if (_options.Method != "GET" && isOfEarlierSession()) return drop();
    _request = engine::current().web().request(_options);
    _request->start([self = shared_from_this()](bool success, const HttpReply& reply) { self->take(success, reply); });
  }

  void take(bool success, const HttpReply& reply) {
    if (_isCanceled) return;
    if (isOfEarlierSession()) return drop();
    if (!success) return retry(httpReply(reply.HttpError));
    if (reply.StatusCode >= 200 && reply.StatusCode < 400) return accept(reply);
    if (isWorthRepeating(reply.StatusCode)) return retry(reply);
    if (reply.StatusCode == StatusCodes::TOO_MANY_REQUESTS) {
      if (const auto seconds = acceptedWait(reply)) return retry(reply, seconds);
    }
    reject(reply);
  }

  void retry(const HttpReply& lastReply, std::optional<double> waitTime = {}) {
    if (++_retryCount > _maxRetryCount) return reject(lastReply);
    const bool isInDoubt = RequestFailure(lastReply).mayHaveBeenDone();
    if (_isOnceOnly && isInDoubt) return reject(lastReply);
    _wasInDoubt = _wasInDoubt || isInDoubt;
    if (waitTime) return (void)engine::after(*waitTime, [self = shared_from_this()] { self->makeRequest(); });
    (void)makeNextRequest(shared_from_this(), lastReply.HttpError != HttpProblem::OK);
  }

  // A service that is busy is so on any connection.
  static Promise<Done> makeNextRequest(std::shared_ptr<Transmission> self, bool isOffline) {
    if (co_await RetryPause(std::pow(2, self->_retryCount), isOffline)) self->_retryCount = 0;
    self->makeRequest();
    co_return Done{};
  }

  void accept(const HttpReply& reply) {
    HttpResponse response{reply.StatusCode, _options.Url, reply.RoundTripTime * 1000, {}};
    try {
      response.responseBody = _mayBeEmpty && reply.Body.empty() ? Json::record() : Json::parse(reply.Body);
    } catch (const JsonError&) {
      return reject(reply, false);
    }
    if (flags::TrackCurlTimeProfile()) NetworkProfiler::track(reply.Statistics);
    settle([&](const auto& resolver) { resolver.resolve(std::move(response)); });
  }

  void reject(const HttpReply& reply, bool isJson = true) {
    RequestFailure failure(reply, isJson);
    failure.wasInDoubt = _wasInDoubt;
    settle([&](const auto& resolver) { resolver.reject(std::move(failure)); });
  }

  bool isOfEarlierSession() const { return _session != HttpCanceller::currentSession(); }
  void drop() {  // nobody will settle the promise: whoever waits for it ends there
    engine::current().warn("Http request aborted " + _options.Url.substr(0, _options.Url.find('?')));
    _resolver.reset();
  }

  template <class Settle>
  void settle(Settle with) {
    if (const auto resolver = std::exchange(_resolver, std::nullopt)) with(*resolver);
  }

  HttpOptions _options;
  int _maxRetryCount;
  bool _isOnceOnly, _mayBeEmpty;
  int _retryCount = 0;
  bool _wasInDoubt = false;
  bool _isCanceled = false;
  const int _session = HttpCanceller::currentSession();
  std::optional<HttpRequest> _request;
  std::optional<Resolver<HttpResponse>> _resolver;
};

bool climbs(std::string_view url) {
  const std::vector<std::string_view> path = split(url.substr(0, url.find_first_of("?#")), "/");
  return std::ranges::any_of(path, [](std::string_view piece) { return piece == "." || piece == ".."; });
}

std::string describe(const HttpReply& reply, bool isJson) {
  if (reply.HttpError != HttpProblem::OK) return "The request did not reach a server";
  return isJson ? "HTTP " + std::to_string(reply.StatusCode) : "The reply is not JSON";
}

}  // namespace

RequestFailure::RequestFailure(HttpReply reply, bool isJson)
    : Failure(describe(reply, isJson)), HttpError(reply.HttpError), isJSONValid(isJson) {
  if (reply.HttpError != HttpProblem::OK || !isJson) return;
  StatusCode = reply.StatusCode;
  Body = std::move(reply.Body);
  Headers = std::move(reply.Headers);
}

std::optional<int> RequestFailure::ServiceError() const {
  try {
    const Json body = Json::parse(Body);
    const Json::List& errors = body["errors"].items();
    return errors.empty() ? std::nullopt : toNumber<int>(errors.front()["code"].id().value_or(""));
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

bool RequestFailure::mayHaveBeenDone() const {
  if (wasInDoubt) return true;
  if (HttpError == HttpProblem::OK)
    return !isJSONValid || *StatusCode == StatusCodes::REQUEST_TIMEOUT ||
           (*StatusCode >= 500 && *StatusCode != StatusCodes::SERVICE_UNAVAILABLE);
  return HttpError != HttpProblem::DnsResolve && HttpError != HttpProblem::ConnectFail &&
         HttpError != HttpProblem::SslConnectFail;
}

bool mayHaveBeenDone(const Failure& failure) {
  if (dynamic_cast<const Refusal*>(&failure)) return false;
  const auto* const request = dynamic_cast<const RequestFailure*>(&failure);
  return !request || request->mayHaveBeenDone();
}

Request Networking::request(std::string url, std::string method, RequestOptions options) const {
  if (climbs(url)) throw Failure("The address leads out of its path");
  if (method == "POST" || method == "PATCH") options.headers.try_emplace("Content-Type", "application/json");
  const auto transmission = std::make_shared<Transmission>(HttpOptions{.Url = std::move(url),
                                                                       .Method = std::move(method),
                                                                       .Body = std::move(options.postBody).value_or(""),
                                                                       .Timeout = options.timeout,
                                                                       .CachePolicy = std::move(options.cachePolicy),
                                                                       .Priority = options.priority,
                                                                       .Headers = std::move(options.headers),
                                                                       .RequestType = std::move(options.requestType)},
                                                           options);
  return {transmission->start(), [transmission] { transmission->cancel(); }};
}

int HttpCanceller::currentSession() { return engine::local<RequestSession>().number; }
void HttpCanceller::cancel() { ++engine::local<RequestSession>().number; }
