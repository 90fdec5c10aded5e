#include "app/frame/thunks.h"

#include "chat/sync/thunks.h"
#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/thumbnails/thunks.h"
#include "common/toasts/thunks.h"
#include "common/users/UserPictures.h"
#include "common/users/thunks.h"
#include "packages/kelta/Store.h"

namespace app {

using Constants::GameSortGroups;

namespace {

// A sort that fails has a retry of its own: the page only fails when there is no other.
Promise<Done> fetchSorts(kelta::Store& store, const Networking& networking, GameSortGroups group) {
  try {
    co_await thunks::RefreshGameSorts(store, networking, {group}, "");
  } catch (const Failure&) {
    const kelta::State state = store.state();
    const std::vector<std::string> names = state[slices::GameSortGroups].get(group);
    const auto isThere = [&](const std::string& name) { return state[slices::GameSortsContents].contains(name); };
    if (std::ranges::none_of(names, isThere)) throw;
  }
  co_return Done{};
}

// It stands on many pages: one failure shall not leave it grey on all of them.
Promise<Done> fetchOwnFace(kelta::Store& store, const Networking& networking, UserId userId) {
  constexpr double FIRST_PAUSE = 4, LONGEST_PAUSE = 64;  // in seconds
  const auto hasFailed = [](const FetchResults<std::string>& pictures) {
    return std::ranges::any_of(pictures, [](const auto& picture) { return !picture.second.isSuccess(); });
  };
  for (double pause = FIRST_PAUSE; pause <= LONGEST_PAUSE; pause *= 2) {
    const auto pictures = co_await thunks::ApiFetchUsersThumbnail(
        store, networking, {userId}, Constants::AvatarThumbnailRequests::HOME_HEADER_USER());
    if (std::ranges::none_of(pictures, hasFailed)) break;
    (void)co_await wait(pause);
  }
  co_return Done{};
}

Promise<Done> fetchPeople(kelta::Store& store, const Networking& networking) {
  const UserId userId = store.state()[slices::LocalUserId];
  if (flags::GetFFlagUniAppFetchLocalUserHeadshotInFetchHomePageData()) (void)fetchOwnFace(store, networking, userId);
  co_await thunks::ApiFetchUsersFriends(store, networking, userId,
                                        Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT());
  co_return Done{};
}

// Games are there to be played also while nobody can say who the friends are, or where: their row has its own status.
Promise<Done> fetchHome(Session& session) {
  (void)fetchPeople(session.store, session.networking);
  return fetchSorts(session.store, session.networking, GameSortGroups::HomeGames);
}

Promise<Done> fetchGames(Session& session) {
  return fetchSorts(session.store, session.networking, GameSortGroups::Games);
}

}  // namespace

Promise<Done> thunks::PreloadApplicationData(Session& session) {
  (void)FetchNotificationCount(session.store, session.networking);
  (void)chat::thunks::FetchChatData(session);
  const SiteAlert alert = co_await requests::AlertsGetAlertInfo(session.networking);
  session.dispatch(actions::ProcessSiteAlertInfoPayload{alert.text, alert.isVisible});
  co_return Done{};
}

const Fetch<Done(Session&)> thunks::FetchHomePageData{"HomePageData", fetchHome};
const Fetch<Done(Session&)> thunks::FetchGamesPageData{"GamesPageData", fetchGames};

Promise<Done> thunks::RefreshHomePageData(kelta::Store& store, const Networking& networking) {
  const auto games = RefreshGameSorts(store, networking, {GameSortGroups::HomeGames}, "");
  co_await FetchDataWithErrorToasts(store, Promise<Done>::all({fetchPeople(store, networking), games}));
  co_return Done{};
}

}  // namespace app
