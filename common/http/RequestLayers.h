#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <variant>
#include <vector>

#include "base/Check.h"
#include "base/Enumeration.h"
#include "base/Json.h"
#include "base/Promise.h"

// Requests put together from layers: each takes a request function and gives another. Endpoints can be described as
// data.
namespace layers {

enum class Kind { Unknown, RequestFailure, RequireExternalRetry, UniTimeout, InvalidJson };
std::string_view toText(Kind kind);

class HttpError : public Failure {
 public:
  HttpError(std::string url, Kind errKind, std::string errMessage);  // `what` tells all three
  std::string targetUrl;
  Kind kind;
  std::string message;
};

struct HttpResponse {
  std::string requestUrl;
  Json responseBody;  // the text, until `json` has decoded it
  double responseTimeMs = 0;
  int responseCode = 0;
};
std::string toText(const HttpResponse& response);  // a line for each, for developers

struct Options {
  std::optional<std::string> postBody = {};
  std::string contentType = "application/json";
};
using RequestFunction = std::function<Promise<HttpResponse>(std::string url, std::string method, Options options)>;

RequestFunction requestDataModel();  // the base: one call to a service of the site
RequestFunction json(RequestFunction requestFunc);
// Three attempts; waits 2 s, then 4 s.
RequestFunction retry(RequestFunction requestFunc, bool shouldImmediateRetry = false);
RequestFunction timeout(RequestFunction requestFunc, double seconds = 30);  // the request itself goes on

struct Endpoint {
  std::string method, url;                    // a pattern for UrlBuilder
  check::Rule input = {}, output = {};        // asked only where programs are made
  std::set<std::string> joinedByCommas = {};  // lists that become one parameter; others repeat theirs
  // The input field, or a record of these; absent ones are null.
  std::variant<std::monostate, std::string, std::vector<std::string>> body = {};
};
using EndpointFunction = std::function<Promise<HttpResponse>(RequestFunction requestImpl, Json input)>;
EndpointFunction endpoint(Endpoint description);
std::map<std::string, EndpointFunction> ApiWrapper(const std::map<std::string, Endpoint>& endpoints);

}  // namespace layers
