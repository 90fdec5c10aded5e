#include "app/frame/thunks.h"

#include "chat/sync/thunks.h"
#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/RetryPause.h"
#include "common/http/askAnew.h"
#include "common/thumbnails/thunks.h"
#include "common/users/UserPictures.h"
#include "common/users/friends.h"
#include "common/users/thunks.h"
#include "engine/Local.h"
#include "packages/kelta/Store.h"

namespace app {

using Constants::GameSortGroups;

namespace {

// A sort that is late or fails has a row and a retry of its own: the page is there with the first one that comes, and
// only fails when none does.
Promise<Done> fetchSorts(Session& session, GameSortGroups group) {
  constexpr double TOGETHER = 0.5;  // in seconds: rows that come with it stand there, too, and nothing jumps
  co_await thunks::ApiFetchSortTokens(session, group);
  const std::vector<std::string> names = session.state()[slices::GameSortGroups].get(group);
  std::map<std::string, Promise<Done>> sorts;
  for (const std::string& name : names) sorts.emplace(name, thunks::ApiFetchGamesData(session, name));
  const auto all = PromiseUtilities::Batch(sorts);
  co_await Promise<Done>::create([&](const Resolver<Done>& resolver) {
    const auto begin = [resolver](const Done&) { engine::after(TOGETHER, [resolver] { resolver.resolve({}); }); };
    for (const auto& sort : sorts) sort.second.andThen(begin);
    all.andThen([resolver](const auto&) { resolver.resolve({}); });
  });
  const auto isThere = [contents = session.state()[slices::GameSortsContents]](const std::string& name) {
    return contents.contains(name);
  };
  if (std::ranges::any_of(names, isThere)) co_return Done{};
  for (const auto& sort : co_await all) (void)sort.second.unwrap();
  co_return Done{};
}

const std::vector<ThumbnailRequest>& faces() { return Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT(); }

// The user and the friends whose faces have not come.
std::vector<UserId> faceless(const kelta::State& state) {
  std::vector<Shared<User>> people = allFriends(state);
  if (const Shared<User> user = state[slices::Users].get(state[slices::LocalUserId])) people.push_back(user);
  std::vector<UserId> ids;
  for (const Shared<User>& one : people) {
    if (one->thumbnail(faces().front().thumbnailType, faces().front().thumbnailSize).empty()) ids.push_back(one->id);
  }
  return ids;
}

Promise<Done> fetchFriends(Session& session) {
  co_await thunks::ApiFetchUsersFriends(session, session.userId(), faces());
  co_return Done{};
}

struct PeopleAsked {
  Newest newest;
};

// Who the friends are, where they are and how everybody looks: a bad hour at the site shall not hide it for the whole
// evening.
Promise<Done> fetchPeople(Session& session) {
  constexpr double FIRST_PAUSE = 4, LONGEST_PAUSE = 2048;         // in seconds
  const auto turn = engine::local<PeopleAsked>().newest.begin();  // in place of those before
  bool areFriendsThere = false;
  for (double pause = FIRST_PAUSE; turn.isCurrent() && pause <= LONGEST_PAUSE; pause *= 2) {
    const auto pictures =
        thunks::ApiFetchUsersThumbnail(session.store, session.networking, faceless(session.state()), faces());
    if (!areFriendsThere) areFriendsThere = (co_await fetchFriends(session).outcome()).isSuccess();
    co_await pictures;
    if (areFriendsThere && faceless(session.state()).empty()) break;
    co_await RetryPause(pause);
  }
  co_return Done{};
}

// Games are there to be played also while nobody can say who the friends are, or where: their row has its own status.
Promise<Done> fetchHome(Session& session) {
  (void)fetchPeople(session);
  return fetchSorts(session, GameSortGroups::HomeGames);
}

Promise<Done> fetchGames(Session& session) { return fetchSorts(session, GameSortGroups::Games); }

Promise<Done> fetchAlert(Session& session) {
  const SiteAlert alert = co_await requests::AlertsGetAlertInfo(session.networking);
  session.dispatch(actions::ProcessSiteAlertInfoPayload{alert.text, alert.isVisible});
  co_return Done{};
}

// The app may be open for days.
Promise<Done> followAlert(Session& session) {
  constexpr double PAUSE = 600;  // in seconds
  for (;; co_await wait(PAUSE)) co_await insist(session, [&session] { return fetchAlert(session); });
}

}  // namespace

void thunks::PreloadApplicationData(Session& session) {
  FetchNotificationCount(session);
  // The tab bar counts what is unread, also for whoever does not open the chat.
  (void)chat::thunks::LoadChat(session);
  (void)followAlert(session);
}

const Fetch<Done(Session&)> thunks::FetchHomePageData{"HomePageData", fetchHome};
const Fetch<Done(Session&)> thunks::FetchGamesPageData{"GamesPageData", fetchGames};

Promise<Done> thunks::RefreshHomePageData(Session& session) {
  if (flags::GetFFlagUniAppFetchLocalUserHeadshotInFetchHomePageData() && !flags::UseHomePageWithAvatarViewportFrame())
    (void)ApiFetchUsersThumbnail(session.store, session.networking, {session.userId()}, faces());
  const auto games = RefreshGameSorts(session, {GameSortGroups::HomeGames}, "");
  co_await Promise<Done>::all({fetchFriends(session), games});
  co_return Done{};
}

Promise<Done> thunks::RenewPeople(Session& session) { return fetchPeople(session); }

}  // namespace app
