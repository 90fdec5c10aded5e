#include "common/http/askAnew.h"

#include "common/session/Session.h"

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
