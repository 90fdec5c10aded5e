#include "common/http/askAnew.h"

#include "common/http/Networking.h"
#include "common/http/StatusCodes.h"
#include "common/session/Session.h"

namespace {

// A "no" is an answer, too.
Promise<Done> unlessRefused(Session& /*session*/, Promise<Done> work) {
  try {
    co_await work;
  } catch (const RequestFailure& failure) {
    const bool isRefused = failure.StatusCode && *failure.StatusCode < StatusCodes::INTERNAL_SERVER_ERROR &&
                           *failure.StatusCode != StatusCodes::TOO_MANY_REQUESTS;
    if (!isRefused) throw;
  }
  co_return Done{};
}

}  // namespace

Promise<Json> askTwice(const Networking& networking, std::string address) {
  try {
    co_return (co_await networking.request(address)).responseBody;
  } catch (const RequestFailure& failure) {
    if (failure.HttpError == HttpProblem::TimedOut) throw;  // they have waited long enough
  }
  co_await wait(1);
  co_return (co_await networking.request(address)).responseBody;
}

Promise<Done> insist(Session& session, std::function<Promise<Done>()> ask, Newest::Turn turn) {
  return askUntilAnswered<Done>(session, [&session, ask = std::move(ask), turn] {
    return turn.isCurrent() ? unlessRefused(session, ask()) : Promise<Done>();
  });
}

Promise<Done> askAnew(Session& session, RetrievalStatus status, std::function<Promise<Done>()> ask) {
  if (status == RetrievalStatus::Fetching) co_await ask().outcome();
  co_return co_await askUntilAnswered(session, std::move(ask));
}

Promise<bool> hasComeTrue(Session& session, std::function<Promise<bool>()> isDone) {
  constexpr double LATEST = 5;
  if (co_await askUntilAnswered(session, isDone)) co_return true;
  co_await wait(LATEST);
  co_return co_await askUntilAnswered(session, std::move(isDone));
}
