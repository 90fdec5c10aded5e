#include "widgets/loading/LoadingStateWrapper.h"

#include "base/Text.h"
#include "common/errors/mutedError.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/loading/RetryButton.h"

namespace widgets {

using namespace vuxel;

void LoadingStateWrapper::willUpdate(const Props& next) {
  if (next.dataStatus != props.dataStatus) follow(next);
}

void LoadingStateWrapper::follow(const Props& now) {
  const bool isLoaded = _shown == Shown::Loaded;
  const bool isLocked = isLoaded && now.stateMappingStyle == StateMappingStyle::LockStateAfterLoaded;
  switch (now.dataStatus) {
    case RetrievalStatus::Done: _shown = Shown::Loaded; break;
    case RetrievalStatus::Failed:
      if (!isLocked) _shown = Shown::Failed;
      break;
    case RetrievalStatus::Fetching:
      if (isLoaded && !isLocked) _shown = Shown::Loading;
      if (_shown == Shown::Loading) beginToWait();
      break;
    case RetrievalStatus::NotStarted:
      if (_shown == Shown::Loading) break;
      mutedError(fill("invalid state transition from component: %s! currentState: %s, newDataStatus: NotStarted",
                      {now.debugName.empty() ? "NameNotProvided" : now.debugName, isLoaded ? "loaded" : "failed"}));
  }
}

void LoadingStateWrapper::beginToWait() {
  constexpr double PATIENCE = 10;  // in seconds; a request is tried again for half a minute
  after(PATIENCE, [this, wait = ++_waits] {
    if (wait != _waits || _shown != Shown::Loading) return;
    _shown = Shown::Failed;
    renderAgain();
  });
}

Element LoadingStateWrapper::render() {
  if (_shown == Shown::Loaded) return props.renderOnLoaded();
  if (_shown == Shown::Loading) return props.renderOnLoading ? props.renderOnLoading() : LoadingBarWithTheme();
  if (const auto* render = std::get_if<Callback<Element()>>(&props.renderOnFailed)) return (*render)();
  if (std::get<RenderOnFailedStyle>(props.renderOnFailed) == RenderOnFailedStyle::EmptyStatePage) {
    return EmptyStatePage(props.onRetry);
  }
  return make<RetryButton>({.onRetry = props.onRetry, .attributes = {At = HALF}});
}

}  // namespace widgets
