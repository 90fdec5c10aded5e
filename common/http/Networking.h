#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Json.h"
#include "base/Promise.h"
#include "engine/web/Web.h"

struct RequestOptions {
  std::optional<std::string> postBody = {};  // as it is sent
  double timeout = 15000;                    // in ms, of silence in each attempt
  std::string cachePolicy = {};              // no caching
  int priority = 0;
  HttpHeaders headers = {};
  std::string requestType = {};
  int maxRetryCount = 4;    // after the first attempt; 0 for what must never happen twice
  bool isOnceOnly = false;  // tried again only while no server can have done it
  bool mayBeEmpty = false;  // a reply without a body says "{}"
};

struct HttpResponse {
  int responseCode = 0;  // 200 to 399
  std::string requestUrl;
  double responseTimeMs = 0;
  Json responseBody;
};

// Why a request came to nothing. `HttpError` is OK when a server answered: then the status says it, or the body was no
// JSON.
class RequestFailure : public Failure {
 public:
  explicit RequestFailure(HttpReply reply, bool isJson = true);
  HttpProblem HttpError;
  std::optional<int> StatusCode;  // none for a body that was no JSON
  std::string Body;
  HttpHeaders Headers;
  bool isJSONValid;
  bool wasInDoubt = false;                  // an earlier try may have been done
  std::optional<int> ServiceError() const;  // the number of the first error that the body tells of
  bool mayHaveBeenDone() const;             // what was asked for, in any of the tries: nobody has said no to all
};

// The service has answered, and said no in its own words.
class Refusal : public Failure {
  using Failure::Failure;
};

bool mayHaveBeenDone(const Failure& failure);  // whatever a call has failed with

// A request on its way: wait for it like for any promise, or give it up.
class Request : public Promise<HttpResponse> {
 public:
  Request(Promise<HttpResponse> promise, std::function<void()> give)
      : Promise(std::move(promise)), _cancel(std::move(give)) {}
  void cancel() const { _cancel(); }  // rejects with `Aborted` unless it has settled

 private:
  std::function<void()> _cancel;
};

// The service that every web call of the programs goes through. It sends at once; after a transport failure and the
// statuses 408, 503 and 504 it tries again after 2, 4, 8 and 16 s, after a 429 when the reply says so, if that is soon.
// Such a wait is a RetryPause, which the connection's return cuts short where no server was reached.
// An address whose path climbs ("a/../b") is refused: there an id from outside would choose another call.
//
// A call is one coroutine that builds the address, awaits `request` and gives records, as in common/users/requests.cpp.
// Given its service as the first argument, it ends with that.
class Networking : public TaskOwner {
 public:
  virtual ~Networking() = default;
  virtual Request request(std::string url, std::string method = "GET", RequestOptions options = {}) const;
};

// The number of the session that requests belong to. Replies to an earlier session's are dropped, and what waits to be
// sent again is not, unless it only reads. Whoever ends a session calls `endRequestSession` of PerformFetch.h.
namespace HttpCanceller {
int currentSession();
void cancel();
}  // namespace HttpCanceller
