#include "chat/web/HttpDebug.h"

#include "engine/Local.h"
#include "engine/Tasks.h"

namespace chat {

void HttpDebug::follow(std::string method, std::string url, std::string requestBody,
                       const Promise<HttpResponse>& request) {
  const std::size_t index = _log.size();
  _log.push_back({.method = std::move(method),
                  .url = std::move(url),
                  .requestBody = std::move(requestBody),
                  .startTime = engine::now()});
  updated.fire();
  request.andThen([this, index](const HttpResponse& response) {
    finish(index, std::to_string(response.responseCode), response.responseBody.dump(), false);
  });
  request.catch_([this, index](const std::exception_ptr& error) {
    try {
      std::rethrow_exception(error);
    } catch (const RequestFailure& failure) {
      const std::string status = failure.StatusCode ? std::to_string(*failure.StatusCode) : failure.what();
      finish(index, status, failure.Body, true);
    } catch (const Failure& failure) {
      finish(index, failure.what(), "", true);
    }
  });
}

void HttpDebug::finish(std::size_t index, std::string status, std::string response, bool hasFailed) {
  Record& record = _log[index];
  record.status = std::move(status);
  record.response = std::move(response);
  record.endTime = engine::now();
  record.hasFailed = hasFailed;
  updated.fire();
}

HttpDebug& httpDebug() { return engine::local<HttpDebug>(); }

}  // namespace chat
