#include "widgets/loading/RetryButton.h"

#include "common/style/AppStyleProvider.h"
#include "engine/Tasks.h"
#include "widgets/pictures/Shimmer.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double SIZE = 44, ICON = 36;
constexpr double SHORTEST_RETRY = 1.5;

Promise<Done> call(Callback<Promise<Done>()> work) { co_return co_await work(); }

}  // namespace

Promise<Done> RetryButton::retry() {
  _isRetrying = true;
  renderAgain();
  const double start = engine::now();
  const auto result = co_await call(props.onRetry).outcome();
  if (const double rest = start + SHORTEST_RETRY - engine::now(); rest > 0) co_await wait(rest);
  _isRetrying = false;
  renderAgain();
  co_return result.unwrap();
}

Element RetryButton::render() {
  const Attributes fading = {ImageTransparency = _isRetrying ? 0.5 : 0.0};
  const auto press = [this] {
    if (!_isRetrying && props.onRetry) run(retry());
  };
  return ImageButton(
      {Size = SIZE, buttonFill(theme().UIEmphasis), fading, Activated = press, props.attributes},
      {{"Border", ImageLabel({Size = WHOLE, buttonStroke(theme().SecondaryDefault), fading})},
       {"Icon", ImageLabel({Size = ICON, At = HALF, Image = "UniApp/icons/common_refresh",
                            ImageColor = theme().IconEmphasis, fading})},
       {"Shimmer", _isRetrying ? make<ShimmerAnimation>({.attributes = {Size = WHOLE - 2, At = HALF}}) : nothing}});
}

}  // namespace widgets
