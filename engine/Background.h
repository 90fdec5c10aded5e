#pragma once

#include <chrono>
#include <future>
#include <memory>
#include <type_traits>
#include <utility>

#include "base/Promise.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "engine/Workers.h"

namespace engine {

struct BackgroundOptions {
  bool isAwaited = false;  // frames wait for what runs, so that each run of a test is like the other
};

// Long computations, on a few threads while the picture goes on. `work` owns what it reads, or reads what nobody
// changes until the engine ends, and touches nothing of the engine. Whoever waits for its result goes on in a later
// frame.
template <class F>
Promise<std::invoke_result_t<F&>> inBackground(F work) {
  const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F&>()>>(std::move(work));
  std::future<std::invoke_result_t<F&>> result = task->get_future();
  local<Workers>().order(0, [task] {
    (*task)();
    return nullptr;
  });
  do {
    co_await wait(0);
    if (local<BackgroundOptions>().isAwaited) result.wait();
  } while (result.wait_for(std::chrono::seconds(0)) != std::future_status::ready);
  co_return result.get();
}

}  // namespace engine
