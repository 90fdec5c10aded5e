#include "common/http/AppHttpService.h"

#include "common/http/StatusCodes.h"

Request AppHttpService::request(std::string url, std::string method, RequestOptions options) const {
  Request request = Networking::request(std::move(url), std::move(method), std::move(options));
  (void)watch(request);
  return request;
}

Promise<Done> AppHttpService::watch(Request request) const {
  const int signOuts = _signOuts;
  try {
    co_await request;
    co_return Done{};
  } catch (const RequestFailure& failure) {
    if (failure.StatusCode != StatusCodes::UNAUTHORIZED) co_return Done{};
  }
  const auto turn = _signingOut.enter();
  if (!turn || signOuts != _signOuts) co_return Done{};  // it was sent by who is gone
  ++_signOuts;
  co_await _signOut(*this);
  co_return Done{};
}
