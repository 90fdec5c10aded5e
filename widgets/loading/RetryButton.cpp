#include "widgets/loading/RetryButton.h"

#include "common/http/RetryPause.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Tasks.h"
#include "widgets/buttons/RoundButton.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double SHORTEST_RETRY = 1.5;

Promise<Done> call(Callback<Promise<Done>()> work) { co_return co_await work(); }

}  // namespace

Promise<Done> RetryButton::retry() {
  _isRetrying = true;
  renderAgain();
  const double start = engine::now();
  tryAgainNow();
  const auto result = co_await call(props.onRetry).outcome();
  if (const double rest = start + SHORTEST_RETRY - engine::now(); rest > 0) co_await wait(rest);
  _isRetrying = false;
  renderAgain();
  co_return result.unwrap();
}

Element RetryButton::render() {
  const double transparency = _isRetrying ? 0.5 : 0;
  const auto press = [this] {
    if (!_isRetrying && props.onRetry) run(retry());
  };
  return RoundButton(
      {.fill = theme().UIEmphasis,
       .border = theme().SecondaryDefault,
       .transparency = transparency,
       .isLoading = _isRetrying,
       .attributes = {Size = 44, PressTint = true, Activated = press, props.attributes},
       .children = {{"Icon", ImageLabel({Size = 36, At = HALF, Image = "UniApp/icons/common_refresh",
                                         ImageColor = theme().IconEmphasis, ImageTransparency = transparency})}}});
}

}  // namespace widgets
