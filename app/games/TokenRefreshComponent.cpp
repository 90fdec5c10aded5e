#include "app/games/TokenRefreshComponent.h"

#include "common/games/slices.h"
#include "common/games/thunks.h"

namespace app {

void TokenRefreshComponent::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::ApiFetchSortTokens.GetFetchingStatus(store, props.sortToRefresh);
  props.nextRefreshTime = store[slices::NextTokenRefreshTime].get(props.sortToRefresh);
}

void TokenRefreshComponent::waitForExpiry() {
  if (props.status != RetrievalStatus::Done) return;
  after(props.nextRefreshTime - engine::now(), [this, awaited = props] {
    if (props == awaited) (void)thunks::ApiFetchSortTokens(service<Session>(), props.sortToRefresh);
  });
}

}  // namespace app
