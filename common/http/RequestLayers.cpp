#include "common/http/RequestLayers.h"

#include "base/Text.h"
#include "common/http/StatusCodes.h"
#include "common/http/UrlBuilder.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "engine/web/Web.h"

namespace layers {

namespace {

// "Internal Server Error" of "HTTP 500 (HTTP/1.1 500 Internal Server Error)".
std::string reasonIn(std::string_view text, int status) {
  const std::string code = " " + std::to_string(status);
  const std::size_t at = text.find(code, text.find('('));
  std::string_view reason = at == std::string_view::npos ? std::string_view() : text.substr(at + code.size());
  if (reason.starts_with(' ')) reason.remove_prefix(1);  // there may be none
  if (reason.ends_with(')')) reason.remove_suffix(1);
  return std::string(reason);
}

HttpError errorOf(const std::string& url, const HttpFailure& failure) {
  if (!failure.status) return {url, Kind::Unknown, failure.what()};
  if (*failure.status >= StatusCodes::INTERNAL_SERVER_ERROR) {
    return {url, Kind::RequireExternalRetry, reasonIn(failure.what(), *failure.status)};
  }
  return {url, Kind::RequestFailure, std::to_string(*failure.status)};
}

Promise<HttpResponse> timed(std::string url, Promise<std::string> body) {
  const double began = engine::wallTime();
  try {
    std::string text = co_await body;
    co_return HttpResponse{url, std::move(text), (engine::wallTime() - began) * 1000, StatusCodes::OK};
  } catch (const HttpFailure& failure) {
    throw errorOf(url, failure);
  }
}

Promise<HttpResponse> decoded(std::string url, Promise<HttpResponse> request) {
  HttpResponse response = co_await request;
  const std::string text = response.responseBody.text().value_or("nil");
  try {
    response.responseBody = Json::parse(text);
  } catch (const JsonError&) {
    throw HttpError(url, Kind::InvalidJson, "Cannot parse : " + text);
  }
  const Json& body = response.responseBody;
  if (!body.isText() && !body.isList() && !body.isRecord()) throw Failure("Expected response to be a string or table");
  co_return response;
}

Promise<HttpResponse> repeated(RequestFunction request, bool isImmediate, std::string url, std::string method,
                               Options options) {
  constexpr int MAX_ATTEMPTS = 3;
  constexpr double BACKOFF_RATE = 2;
  for (int attempt = 1;; ++attempt) {
    try {
      co_return co_await request(url, method, options);
    } catch (const HttpError& error) {
      const bool isWorthRepeating = error.kind == Kind::RequireExternalRetry || error.kind == Kind::UniTimeout;
      if (attempt == MAX_ATTEMPTS || !isWorthRepeating) throw;
    }
    if (!isImmediate) co_await wait(std::pow(BACKOFF_RATE, attempt));
  }
}

QueryParameter parameterOf(const Json& value, bool isJoined) {
  if (!value.isList()) {
    const auto id = value.id();
    return id               ? QueryParameter(*id)
           : value.isNull() ? QueryParameter(std::optional<std::string>())
                            : QueryParameter(value.dump());
  }
  std::vector<std::string> texts;
  for (const Json& item : value.items()) texts.push_back(item.id().value_or(item.dump()));
  return isJoined ? QueryParameter(joined(texts, ",")) : QueryParameter(texts);
}

void expect(const check::Rule& rule, const Json& value, const char* name) {
  if (!rule || !engine::current().host().device.inTool()) return;
  if (const auto problem = rule(value)) throw Error(std::string(name) + ": " + *problem);
}

Promise<HttpResponse> checked(Promise<HttpResponse> request, check::Rule output) {
  HttpResponse response = co_await request;
  expect(output, response.responseBody, "output");
  co_return response;
}

}  // namespace

std::string_view toText(Kind kind) {
  constexpr std::array<std::string_view, 5> TEXTS = {"Unknown", "Request Failed", "Require External Retry",
                                                     "Uni Timeout", "Invalid Json"};
  return TEXTS.at(static_cast<std::size_t>(kind));
}

std::string toText(const HttpResponse& response) {
  return "HttpResponse :\n\tRequested Url - " + response.requestUrl + "\n\tCode - " +
         std::to_string(response.responseCode) + "\n\tBody - " +
         response.responseBody.text().value_or(response.responseBody.dump()) + "\n\tTime(ms) - " +
         numberText(response.responseTimeMs);
}

HttpError::HttpError(std::string url, Kind errKind, std::string errMessage)
    : Failure("HttpError :\n\tTarget Url - " + url + "\n\tKind - " + std::string(toText(errKind)) + "\n\tMessage - " +
              errMessage),
      targetUrl(std::move(url)),
      kind(errKind),
      message(std::move(errMessage)) {}

RequestFunction requestDataModel() {
  return [](const std::string& url, std::string method, const Options& options) {
    for (char& c : method) c = toUpper(c);
    engine::Web& web = engine::current().web();
    if (method == "GET") return timed(url, web.getSite(url));
    if (method != "POST") throw Error("Unsupported requestMethod : " + method);
    if (!options.postBody) throw Error("Expected a postBody to be specified with this request");
    return timed(url, web.postSite(url, *options.postBody, options.contentType));
  };
}

RequestFunction json(RequestFunction requestFunc) {
  return [requestFunc = std::move(requestFunc)](const std::string& url, std::string method, Options options) {
    return decoded(url, requestFunc(url, std::move(method), std::move(options)));
  };
}

RequestFunction retry(RequestFunction requestFunc, bool shouldImmediateRetry) {
  return [requestFunc = std::move(requestFunc), shouldImmediateRetry](std::string url, std::string method,
                                                                      Options options) {
    return repeated(requestFunc, shouldImmediateRetry, std::move(url), std::move(method), std::move(options));
  };
}

RequestFunction timeout(RequestFunction requestFunc, double seconds) {
  if (!(seconds >= 0)) throw Error("Expected timeout to be greater than or equal to 0");
  return [requestFunc = std::move(requestFunc), seconds](const std::string& url, std::string method, Options options) {
    const auto request = requestFunc(url, std::move(method), std::move(options));
    return Promise<HttpResponse>::create([&](const Resolver<HttpResponse>& first) {
      Timer timer = engine::after(seconds, [first, url, seconds] {
        first.reject(HttpError(url, Kind::UniTimeout, "Uni Timeout of " + numberText(seconds) + " seconds reached."));
      });
      request.andThen([first, timer](const HttpResponse& response) mutable {
        timer.cancel();
        first.resolve(response);
      });
      request.catch_([first, timer](const std::exception_ptr& error) mutable {
        timer.cancel();
        first.reject(error);
      });
    });
  };
}

EndpointFunction endpoint(Endpoint description) {
  return [description = std::move(description)](const RequestFunction& requestImpl, const Json& input) {
    expect(description.input, input, "input");
    UrlBuilder::Input parameters;
    for (const auto& [name, value] : input.members()) {
      parameters.emplace(name, parameterOf(value, description.joinedByCommas.contains(name)));
    }
    Options options;
    if (const auto* const field = std::get_if<std::string>(&description.body)) {
      options.postBody = input[*field].dump();
    } else if (const auto* const fields = std::get_if<std::vector<std::string>>(&description.body)) {
      Json body = Json::record();
      for (const std::string& name : *fields) body.set(name, input[name]);
      options.postBody = body.dump();
    }
    return checked(requestImpl(UrlBuilder::build(description.url, parameters), description.method, std::move(options)),
                   description.output);
  };
}

std::map<std::string, EndpointFunction> ApiWrapper(const std::map<std::string, Endpoint>& endpoints) {
  std::map<std::string, EndpointFunction> functions;
  for (const auto& [name, description] : endpoints) functions.emplace(name, endpoint(description));
  return functions;
}

}  // namespace layers
