#pragma once

#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"

// The road for what is bought or made at the site, and must not be so twice. `sending` is its request, which repeats
// itself at the most while no server can have done it (`isOnceOnly`). When the answer gets lost, the site is asked
// `isDone` until it has said so: then this gives `done`, or rejects as `sending` did.
template <class T>
Promise<T> doOnce(Session& session, Promise<T> sending, T done, std::function<Promise<bool>()> isDone) {
  std::exception_ptr loss;
  try {
    co_return co_await sending;
  } catch (const Failure& failure) {
    if (!mayHaveBeenDone(failure)) throw;
    loss = std::current_exception();
  }
  if (!co_await hasComeTrue(session, std::move(isDone))) std::rethrow_exception(loss);
  co_return done;
}
