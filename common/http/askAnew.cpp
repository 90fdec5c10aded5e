#include "common/http/askAnew.h"

#include <algorithm>

#include "common/session/Session.h"
#include "engine/Tasks.h"

Promise<Done> askAnew(Session& /*session*/, RetrievalStatus status, std::function<Promise<Done>()> ask) {
  constexpr double FIRST_PAUSE = 2, LONGEST_PAUSE = 30;
  if (status == RetrievalStatus::Fetching) co_await ask().outcome();
  for (double pause = FIRST_PAUSE; !(co_await ask().outcome()).isSuccess(); pause = std::min(2 * pause, LONGEST_PAUSE))
    co_await wait(pause);
  co_return Done{};
}
