#pragma once

#include <chrono>
#include <future>
#include <type_traits>
#include <utility>

#include "base/Promise.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace engine {

struct BackgroundOptions {
  bool isAwaited = false;  // frames wait for what runs, so that each run of a test is like the other
};

// Long computations, on a thread of their own while the picture goes on. `work` reads only what nobody changes and
// touches nothing of the engine. Whoever waits for its result goes on in a later frame.
template <class F>
Promise<std::invoke_result_t<F&>> inBackground(F work) {
  std::future<std::invoke_result_t<F&>> result = std::async(std::launch::async, std::move(work));
  do {
    co_await wait(0);
    if (local<BackgroundOptions>().isAwaited) result.wait();
  } while (result.wait_for(std::chrono::seconds(0)) != std::future_status::ready);
  co_return result.get();
}

}  // namespace engine
