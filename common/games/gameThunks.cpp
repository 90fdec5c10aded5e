#include "common/games/gameThunks.h"

#include "common/account/slices.h"
#include "common/games/actions.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/http/Switch.h"
#include "common/http/doOnce.h"
#include "common/toasts/thunks.h"
#include "packages/kelta/Store.h"

namespace {

// Stores what one request tells of the game.
template <class Action, auto request>
Promise<Done> fetch(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  auto reply = co_await request(networking, universeId);
  store.dispatch(Action{universeId, std::move(reply)});
  co_return Done{};
}

// Of a service that answers for many games.
template <class Record>
immo::Map<UniverseId, Record> only(const UniverseId& universeId, const std::vector<Record>& records) {
  if (records.empty()) throw Failure("The site does not know the game " + universeId);
  return {{universeId, records.front()}};
}

Promise<Done> fetchDetails(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  const auto details = co_await requests::GamesMultigetDetails(networking, {universeId});
  store.dispatch(actions::AddGameDetails{{{universeId, details.empty() ? nullptr : share(details.front())}}});
  if (details.empty()) throw Failure("The site does not know the game " + universeId);
  co_return Done{};
}

Promise<Done> fetchPlayability(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  const auto playability = co_await requests::GamesMultigetPlayabilityStatus(networking, {universeId});
  store.dispatch(actions::SetPlayabilityStatus{only(universeId, playability)});
  co_return Done{};
}

Promise<Done> fetchPlayabilityAndProduct(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  const auto playability = thunks::ApiFetchPlayabilityStatus(store, networking, universeId);
  const auto products = co_await requests::GamesGetProductInfo(networking, {universeId});
  if (!products.empty()) store.dispatch(actions::SetGamesProductInfo{only(universeId, products)});
  co_return co_await playability;
}

Promise<Done> fetchRecommended(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  const GamesList list = co_await requests::GameGetRecommendedGames(networking, universeId,
                                                                    Constants::DEFAULT_RECOMMENDED_GAMES_FETCH_COUNT);
  storeGames(store, networking, list.games);
  store.dispatch(actions::SetRecommendedGameEntries{universeId, list.entries});
  co_return Done{};
}

std::string favoriteKey(const UniverseId& universeId) { return "GameFavorite" + universeId; }
std::string followKey(const UniverseId& universeId) { return "GameFollow" + universeId; }

Promise<Done> fetchFavorite(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  const SwitchesBefore before;
  const bool isFavorite = co_await requests::GameGetIsFavorite(networking, universeId);
  store.dispatch(actions::SetGameFavorite{universeId, before.isOn(favoriteKey(universeId), isFavorite)});
  co_return Done{};
}

Promise<Done> fetchFollowing(kelta::Store& store, const Networking& networking, UniverseId universeId) {
  const SwitchesBefore before;
  const GameFollowing following =
      co_await requests::FollowingsGetStatus(networking, store.state()[slices::LocalUserId], universeId);
  store.dispatch(actions::SetGameFollowingStatus{universeId, *following.canFollow,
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
    (void)thunks::FetchUserGameVotes(session.store, session.networking, universeId);
    (void)thunks::FetchGameVotes(session.store, session.networking, universeId);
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

const Fetch<Done(UniverseId)> ApiFetchGameDetails{"GameDetails", fetchDetails};
const Fetch<Done(UniverseId)> ApiFetchGameMedia{"GameMedia", fetch<actions::UpdateGameMedia, requests::GamesGetMedia>};
const Fetch<Done(UniverseId)> GameSocialLinks{"GameSocialLinks",
                                              fetch<actions::SetGameSocialLinks, requests::GamesGetSocialLinks>};
const Fetch<Done(UniverseId)> GamePasses{"GamePasses", fetch<actions::SetGamePasses, requests::GamesGetPasses>};
const Fetch<Done(UniverseId)> GameBadges{"GameBadges", fetch<actions::SetGameBadges, requests::BadgesGetBadges>};
const Fetch<Done(UniverseId)> RecommendedGames{"RecommendedGames", fetchRecommended};

const Fetch<Done(UniverseId)> ApiFetchPlayabilityStatus{"PlayabilityStatus", fetchPlayability};
const Fetch<Done(UniverseId)> FetchGamePlayabilityAndProductInfo{"PlayabilityAndProductInfo",
                                                                 fetchPlayabilityAndProduct};

const Fetch<Done(UniverseId)> FetchGameVotes{"GameVotes", fetch<actions::SetGameVotes, requests::GetGameVotes>};
const Fetch<Done(UniverseId)> FetchUserGameVotes{"UserGameVotes",
                                                 fetch<actions::SetUserGameVotes, requests::GetUserGameVotes>};
const Fetch<Done(UniverseId)> GameFavorites{"GameFavorites", fetchFavorite};
const Fetch<Done(UniverseId)> GameFollowings{"GameFollowings", fetchFollowing};

const Fetch<Done(Session&, UniverseId, VoteStatus)> PatchUserVotes{"PatchUserVotes", sendVote};

void GamePostFavorite(Session& session, const UniverseId& universeId, bool isFavorited) {
  const auto show = [&session, universeId](bool isOn) { session.dispatch(actions::SetGameFavorite{universeId, isOn}); };
  const auto send = [&session, universeId](bool isOn) {
    return requests::GamePostFavorite(session.networking, universeId, isOn);
  };
  const auto ask = [&session, universeId] { return requests::GameGetIsFavorite(session.networking, universeId); };
  const Switch favorite = {.key = favoriteKey(universeId), .show = show, .send = send, .ask = ask};
  (void)FetchDataWithErrorToasts(session.store, turn(session, favorite, isFavorited));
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
