#pragma once

#include <string>
#include <variant>

#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace widgets {

enum class StateMappingStyle {
  LockStateAfterLoaded,   // what has once been shown stays, whatever a later fetch does
  AllowReloadAfterLoaded  // a new fetch shows the loading view again
};
enum class RenderOnFailedStyle {
  EmptyStatePage,  // says that there is no connection
  RetryButton      // in the middle of the parent
};

struct LoadingStateWrapperProps {
  RetrievalStatus dataStatus = RetrievalStatus::NotStarted;
  Callback<vuxel::Element()> renderOnLoaded = {};
  Callback<vuxel::Element()> renderOnLoading = {};  // without one a LoadingBarWithTheme swings
  std::variant<RenderOnFailedStyle, Callback<vuxel::Element()>> renderOnFailed = RenderOnFailedStyle::RetryButton;
  Callback<Promise<Done>()> onRetry = {};  // for the two styles
  StateMappingStyle stateMappingStyle = StateMappingStyle::LockStateAfterLoaded;
  std::string debugName = {};  // whose data it is, for the error report
  bool operator==(const LoadingStateWrapperProps&) const = default;
};

// Shows that data from the web is on its way, that it failed, or the data. While a retry runs the failure stays in
// view. After ten seconds without data it says that it failed, and shows them all the same when they come. What it
// shows stands directly in its parent.
class LoadingStateWrapper : public vuxel::Component<LoadingStateWrapperProps> {
  void init() override { follow(props); }
  void willUpdate(const Props& next) override;
  vuxel::Element render() override;

  enum class Shown { Loading, Failed, Loaded };
  void follow(const Props& now);
  void beginToWait();

  Shown _shown = Shown::Loading;
  int _waits = 0;
};

}  // namespace widgets
