#pragma once

#include <functional>

#include "base/Json.h"
#include "common/http/PerformFetch.h"
#include "common/http/RetryPause.h"

class Networking;
class Session;

// For what must be known: asks until there is an answer, with growing pauses, as long as the user is signed in.
template <class T>
Promise<T> askUntilAnswered(Session& /*session*/, std::function<Promise<T>()> ask) {
  for (RetryPauses pauses;; co_await pauses.next()) {
    const Result<T> answer = co_await ask().outcome();
    if (answer.isSuccess()) co_return answer.unwrap();
  }
}

// A GET where `Networking` repeats nothing: it is sent once more, unless the service was silent.
Promise<Json> askTwice(const Networking& networking, std::string address);

// For what nobody would ask for again: until the service gives an answer or says no, or something newer has taken the
// turn.
Promise<Done> insist(Session& session, std::function<Promise<Done>()> ask, Newest::Turn turn = Newest().begin());

// After a change: `ask` is a fetch, and `status` says how far it is. One that is under way may bring what held before,
// so it is asked once more.
Promise<Done> askAnew(Session& session, RetrievalStatus status, std::function<Promise<Done>()> ask);

// After an answer that was lost. A busy service may do late what it was asked for, so its "no" counts the second time.
Promise<bool> hasComeTrue(Session& session, std::function<Promise<bool>()> isDone);
