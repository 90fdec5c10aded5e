#include "common/games/gameThunks.h"

#include "common/account/slices.h"
#include "common/games/actions.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/http/Switch.h"
#include "common/http/askAnew.h"
#include "common/http/doOnce.h"
#include "common/toasts/thunks.h"
#include "engine/Local.h"
#include "engine/waitAtMost.h"
#include "packages/kelta/Store.h"

namespace {

// Stores what one request tells of the game.
template <class Action, auto request>
Promise<Done> fetch(Session& session, UniverseId universeId) {
  auto reply = co_await request(session.networking, universeId);
  session.dispatch(Action{universeId, std::move(reply)});
  co_return Done{};
}

// Of a service that answers for many games.
template <class Record>
immo::Map<UniverseId, Record> only(const UniverseId& universeId, const std::vector<Record>& records) {
  if (records.empty()) throw Failure("The site does not know the game " + universeId);
  return {{universeId, records.front()}};
}

Promise<Done> fetchDetails(Session& session, UniverseId universeId) {
  const auto details = co_await requests::GamesMultigetDetails(session.networking, {universeId});
  session.dispatch(actions::AddGameDetails{{{universeId, details.empty() ? nullptr : share(details.front())}}});
  if (details.empty()) throw Failure("The site does not know the game " + universeId);
  co_return Done{};
}

Promise<Done> fetchPlayability(Session& session, UniverseId universeId) {
  const auto known = [&session, universeId] { return session.state()[slices::PlayabilityStatus].get(universeId); };
  const GamePlayability before = known();
  const auto playability = co_await requests::GamesMultigetPlayabilityStatus(session.networking, {universeId});
  if (known() != before) co_return Done{};  // it was paid for meanwhile
  session.dispatch(actions::SetPlayabilityStatus{only(universeId, playability)});
  co_return Done{};
}

Promise<Done> fetchProduct(Session& session, UniverseId universeId) {
  const auto products = co_await requests::GamesGetProductInfo(session.networking, {universeId});
  if (!products.empty()) session.dispatch(actions::SetGamesProductInfo{only(universeId, products)});
  co_return Done{};
}
const thunks::GameFetch FETCH_PRODUCT{"GameProductInfo", fetchProduct};

// Nobody waits long to play: while the site doesn't say whether they may, the game itself will.
Promise<Done> fetchPlayabilityAndProduct(Session& session, UniverseId universeId) {
  constexpr double PATIENCE = 8;  // in seconds
  const auto playability = thunks::ApiFetchPlayabilityStatus(session, universeId);
  const auto product = FETCH_PRODUCT(session, universeId);
  co_await waitAtMost(PATIENCE, playability);
  if (!playability.isSettled()) co_return Done{};
  co_await playability;
  co_return co_await product;
}

Promise<Done> fetchRecommended(Session& session, UniverseId universeId) {
  const GamesList list = co_await requests::GameGetRecommendedGames(session.networking, universeId,
                                                                    Constants::DEFAULT_RECOMMENDED_GAMES_FETCH_COUNT);
  storeGames(session.store, session.networking, list.games);
  session.dispatch(actions::SetRecommendedGameEntries{universeId, list.entries});
  co_return Done{};
}

// The user's favorites, where they are shown.
Promise<Done> renewFavorites(Session& session) {
  const std::string sort = "MyFavorite";
  if (!session.state()[slices::GameSortsContents].contains(sort)) co_return Done{};
  co_await thunks::RefreshExpiringSortTokens(session, {Constants::GameSortGroups::HomeGames});
  co_return co_await thunks::RenewGamesInSort(session, sort);
}

struct FavoritesTurned {
  Newest newest;
};

Promise<Done> turnFavorite(Session& session, Switch favorite, bool isOn) {
  co_await turn(session, std::move(favorite), isOn);
  const auto renew = [&session] { return renewFavorites(session); };
  (void)insist(session, renew, engine::local<FavoritesTurned>().newest.begin());  // in place of those before it
  co_return Done{};
}

std::string favoriteKey(const UniverseId& universeId) { return "GameFavorite" + universeId; }
std::string followKey(const UniverseId& universeId) { return "GameFollow" + universeId; }

Promise<Done> fetchFavorite(Session& session, UniverseId universeId) {
  const SwitchesBefore before;
  const bool isFavorite = co_await requests::GameGetIsFavorite(session.networking, universeId);
  session.dispatch(actions::SetGameFavorite{universeId, before.isOn(favoriteKey(universeId), isFavorite)});
  co_return Done{};
}

Promise<Done> fetchFollowing(Session& session, UniverseId universeId) {
  const SwitchesBefore before;
  const GameFollowing following =
      co_await requests::FollowingsGetStatus(session.networking, session.state()[slices::LocalUserId], universeId);
  session.dispatch(actions::SetGameFollowingStatus{universeId, *following.canFollow,
                                                   before.isOn(followKey(universeId), following.isFollowed)});
  co_return Done{};
}

Promise<bool> isFollowing(const Networking& networking, UserId userId, UniverseId universeId) {
  co_return (co_await requests::FollowingsGetStatus(networking, userId, universeId)).isFollowed;
}

void count(GameVotes& votes, VoteStatus vote, int change) {
  if (vote == VoteStatus::VotedUp) votes.upVotes += change;
  if (vote == VoteStatus::VotedDown) votes.downVotes += change;
}

Promise<bool> holdsVote(const Networking& networking, UniverseId universeId, VoteStatus vote) {
  co_return (co_await requests::GetUserGameVotes(networking, universeId)).userVote == toText(vote);
}

Promise<Done> sendVote(Session& session, UniverseId universeId, VoteStatus vote) {
  const auto sent = requests::GamesPatchUserVotes(session.networking, universeId, vote);
  const auto isHeld = [&session, universeId, vote] { return holdsVote(session.networking, universeId, vote); };
  co_await thunks::FetchDataWithErrorToasts(session.store, doOnce(session, sent, Done{}, isHeld));
  const kelta::State state = session.state();
  const UserGameVote* const before = state[slices::UserGameVotes].find(universeId);
  const GameVotes* const counted = state[slices::GameVotes].find(universeId);
  if (!before || !counted) {  // then only the site knows what it has replaced
    (void)thunks::FetchUserGameVotes(session, universeId);
    (void)thunks::FetchGameVotes(session, universeId);
    co_return Done{};
  }
  GameVotes votes = *counted;
  count(votes, fromText<VoteStatus>(before->userVote).value_or(VoteStatus::NotVoted), -1);
  count(votes, vote, 1);
  session.dispatch(actions::SetGameVotes{universeId, votes});
  session.dispatch(actions::SetUserGameVotes{universeId, {.canVote = true, .userVote = std::string(toText(vote))}});
  co_return Done{};
}

}  // namespace

namespace thunks {

const GameFetch ApiFetchGameDetails{"GameDetails", fetchDetails};
const GameFetch ApiFetchGameMedia{"GameMedia", fetch<actions::UpdateGameMedia, requests::GamesGetMedia>};
const GameFetch GameSocialLinks{"GameSocialLinks", fetch<actions::SetGameSocialLinks, requests::GamesGetSocialLinks>};
const GameFetch GamePasses{"GamePasses", fetch<actions::SetGamePasses, requests::GamesGetPasses>};
const GameFetch GameBadges{"GameBadges", fetch<actions::SetGameBadges, requests::BadgesGetBadges>};
const GameFetch RecommendedGames{"RecommendedGames", fetchRecommended};

const GameFetch ApiFetchPlayabilityStatus{"PlayabilityStatus", fetchPlayability};
const GameFetch FetchGamePlayabilityAndProductInfo{"PlayabilityAndProductInfo", fetchPlayabilityAndProduct};

const GameFetch FetchGameVotes{"GameVotes", fetch<actions::SetGameVotes, requests::GetGameVotes>};
const GameFetch FetchUserGameVotes{"UserGameVotes", fetch<actions::SetUserGameVotes, requests::GetUserGameVotes>};
const GameFetch GameFavorites{"GameFavorites", fetchFavorite};
const GameFetch GameFollowings{"GameFollowings", fetchFollowing};

const Fetch<Done(Session&, UniverseId, VoteStatus)> PatchUserVotes{"PatchUserVotes", sendVote};

void GamePostFavorite(Session& session, const UniverseId& universeId, bool isFavorited) {
  const auto show = [&session, universeId](bool isOn) { session.dispatch(actions::SetGameFavorite{universeId, isOn}); };
  const auto send = [&session, universeId](bool isOn) {
    return requests::GamePostFavorite(session.networking, universeId, isOn);
  };
  const auto ask = [&session, universeId] { return requests::GameGetIsFavorite(session.networking, universeId); };
  const Switch favorite = {.key = favoriteKey(universeId), .show = show, .send = send, .ask = ask};
  (void)FetchDataWithErrorToasts(session.store, turnFavorite(session, favorite, isFavorited));
}

void SendGameFollow(Session& session, const UniverseId& universeId, bool isFollowed) {
  const auto show = [&session, universeId](bool isOn) { session.dispatch(actions::SetGameFollow{universeId, isOn}); };
  const auto send = [&session, universeId](bool isOn) {
    return isOn ? requests::FollowingsPostFollow(session.networking, session.userId(), universeId)
                : requests::FollowingsDeleteFollow(session.networking, session.userId(), universeId);
  };
  const auto ask = [&session, universeId] { return isFollowing(session.networking, session.userId(), universeId); };
  const Switch follow = {.key = followKey(universeId), .show = show, .send = send, .ask = ask};
  (void)FetchDataWithErrorToasts(session.store, turn(session, follow, isFollowed));
}

}  // namespace thunks
