#pragma once

#include "engine/Tasks.h"

// `co_await waitAtMost(2, work)`: until it has ended, in whatever way, or the seconds are over.
template <class T>
Promise<Done> waitAtMost(double seconds, const Promise<T>& work) {
  return Promise<Done>::create([&](const Resolver<Done>& resolver) {
    engine::after(seconds, [resolver] { resolver.resolve({}); });
    work.outcome().andThen([resolver](const auto&) { resolver.resolve({}); });
  });
}
