#include "app/frame/thunks.h"

#include "app/frame/actions.h"
#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/games/thunks.h"
#include "common/users/UserPictures.h"
#include "common/users/thunks.h"
#include "packages/kelta/Store.h"

namespace app {

using Constants::GameSortGroups;

Promise<Done> thunks::PreloadApplicationData(kelta::Store& store, const Networking& networking) {
  (void)FetchNotificationCount(store, networking);
  const SiteAlert alert = co_await requests::AlertsGetAlertInfo(networking);
  store.dispatch(actions::ProcessSiteAlertInfoPayload{alert.text, alert.isVisible});
  co_return Done{};
}

Promise<Done> thunks::FetchHomePageData(kelta::Store& store, const Networking& networking) {
  store.dispatch(actions::SetHomePageDataStatus{RetrievalStatus::Fetching});
  try {
    const UserId userId = store.state()[slices::LocalUserId];
    const auto friends =
        ApiFetchUsersFriends(store, networking, userId, Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT());
    co_await RefreshGameSorts(store, networking, {GameSortGroups::HomeGames}, "");
    co_await friends;
    store.dispatch(actions::SetHomePageDataStatus{RetrievalStatus::Done});
  } catch (const Failure&) {
    store.dispatch(actions::SetHomePageDataStatus{RetrievalStatus::Failed});
  }
  co_return Done{};
}

Promise<Done> thunks::FetchGamesPageData(kelta::Store& store, const Networking& networking) {
  store.dispatch(actions::SetGamesPageDataStatus{RetrievalStatus::Fetching});
  try {
    co_await RefreshGameSorts(store, networking, {GameSortGroups::Games}, "");
    store.dispatch(actions::SetGamesPageDataStatus{RetrievalStatus::Done});
  } catch (const Failure&) {
    store.dispatch(actions::SetGamesPageDataStatus{RetrievalStatus::Failed});
  }
  co_return Done{};
}

}  // namespace app
