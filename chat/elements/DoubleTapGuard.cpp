#include "chat/elements/DoubleTapGuard.h"

#include "engine/Tasks.h"

namespace chat {

using namespace vuxel;

void DoubleTapGuard::willUpdate(const Props& next) {
  if (next.screen != props.screen) run(close());
}

Promise<Done> DoubleTapGuard::close() {
  constexpr double DOUBLE_TAP = 0.3;
  const Newest::Turn turn = _closings.begin();
  setState(&DoubleTapGuardState::isClosed, true);
  co_await engine::wait(DOUBLE_TAP);
  if (turn.isCurrent()) setState(&DoubleTapGuardState::isClosed, false);
  co_return Done{};
}

Element DoubleTapGuard::render() {
  constexpr int ABOVE_ALL = 4;
  return state.isClosed ? Frame({Size = WHOLE, ZIndex = ABOVE_ALL, Active = true}) : nothing;
}

}  // namespace chat
