#include "shell/games/thunks.h"

#include "common/games/requests.h"
#include "common/http/Networking.h"
#include "common/http/Switch.h"
#include "common/http/askAnew.h"
#include "common/http/doOnce.h"
#include "common/session/Session.h"
#include "engine/Tasks.h"
#include "shell/account/SessionSignals.h"
#include "shell/account/actions.h"
#include "shell/games/actions.h"
#include "shell/games/requests.h"
#include "shell/games/slices.h"
#include "shell/panels/messages.h"
#include "shell/screens/actions.h"
#include "shell/screens/reports.h"

namespace shell {

namespace {

Shared<Place> placeIn(const Session& session, const PlaceId& placeId) {
  return session.state()[slices::Places].get(placeId);
}
bool isFresh(const Session& session, const PlaceId& placeId, PlacePart part) {
  const Shared<Place> place = placeIn(session, placeId);
  return place && place->isFresh(part);
}

Promise<Done> fetchImages(Session& session, PlaceId placeId) {
  if (isFresh(session, placeId, PlacePart::Images)) co_return Done{};
  Place images = co_await requests::GetPlaceImages(session.networking, placeId);
  session.dispatch(actions::SetPlacePart{std::move(images), PlacePart::Images, engine::now()});
  co_return Done{};
}

Promise<Done> fetchRelated(Session& session, PlaceId placeId) {
  if (isFresh(session, placeId, PlacePart::Related)) co_return Done{};
  const std::vector<Place> places = co_await requests::GetRelatedPlaces(session.networking, placeId);
  std::vector<PlaceId> ids;
  for (const Place& place : places) ids.push_back(place.id);
  session.dispatch(actions::AddPlaces{places});
  session.dispatch(
      actions::SetPlacePart{{.id = placeId, .related = std::move(ids)}, PlacePart::Related, engine::now()});
  co_return Done{};
}

Promise<Done> fetchBadges(Session& session, PlaceId placeId) {
  if (isFresh(session, placeId, PlacePart::Badges)) co_return Done{};
  Shared<Place> place = placeIn(session, placeId);
  if (!place || place->universeId.empty()) {
    co_await thunks::FetchPlaceDetails(session, placeId);
    place = placeIn(session, placeId);
  }
  if (place->universeId.empty()) throw Failure("The game of the place " + placeId + " is unknown");
  Place badges = co_await requests::GetPlaceBadges(session.networking, placeId, place->universeId, session.userId());
  session.dispatch(actions::SetPlacePart{std::move(badges), PlacePart::Badges, engine::now()});
  co_return Done{};
}

Promise<Done> fetchPlace(Session& session, PlaceId placeId) {
  const Shared<Place> known = placeIn(session, placeId);
  if (!known || known->name.empty()) co_await thunks::FetchPlaceDetails(session, placeId);
  const Shared<Place> place = placeIn(session, placeId);
  if (!place->imageToken.empty() || !place->iconId.empty()) co_return Done{};
  session.dispatch(actions::SetPlaceIcon{placeId, co_await requests::GetPlaceIcon(session.networking, placeId)});
  co_return Done{};
}

Promise<bool> isFavorite(const Networking& networking, PlaceId placeId) {
  const Place place = co_await requests::GetPlaceDetails(networking, placeId);
  co_return place.details->isFavorited;
}

// The site only toggles, and what holds there may have been changed elsewhere.
Promise<Done> sendFavorite(const Networking& networking, PlaceId placeId, bool isOn) {
  if (co_await isFavorite(networking, placeId) == isOn) co_return Done{};
  const std::string reason = co_await requests::ToggleFavorite(networking, placeId);
  if (!reason.empty()) throw Refusal(reason);
  co_return Done{};
}

std::string favoriteKey(const PlaceId& placeId) { return "PlaceFavorite" + placeId; }

Promise<Done> fetchDetails(Session& session, PlaceId placeId) {
  if (isFresh(session, placeId, PlacePart::Details)) co_return Done{};
  const SwitchesBefore before;
  Place place = co_await requests::GetPlaceDetails(session.networking, placeId);
  place.details->isFavorited = before.isOn(favoriteKey(placeId), place.details->isFavorited);
  session.dispatch(actions::SetPlacePart{std::move(place), PlacePart::Details, engine::now()});
  co_return Done{};
}

std::optional<OwnVote> ownVoteIn(const Session& session, const PlaceId& placeId) {
  const Shared<Place> place = placeIn(session, placeId);
  return place ? place->ownVote : std::nullopt;
}

Promise<Done> fetchVotes(Session& session, PlaceId placeId) {
  if (isFresh(session, placeId, PlacePart::Votes)) co_return Done{};
  Place votes;
  std::optional<OwnVote> before;
  do {  // a reply may be older than a vote that was given meanwhile
    before = ownVoteIn(session, placeId);
    votes = co_await requests::GetPlaceVotes(session.networking, placeId);
  } while (ownVoteIn(session, placeId) != before);
  session.dispatch(actions::SetPlacePart{std::move(votes), PlacePart::Votes, engine::now()});
  co_return Done{};
}

Promise<bool> hasVoted(const Networking& networking, PlaceId placeId, std::optional<bool> vote) {
  co_return (co_await requests::GetPlaceVotes(networking, placeId)).ownVote->vote == vote;
}

Promise<Done> postVote(Session& session, PlaceId placeId, std::optional<bool> vote) {
  const bool hadVote = ownVoteIn(session, placeId).value_or(OwnVote()).vote.has_value();
  const auto reason = co_await doOnce(session, requests::PostVote(session.networking, placeId, vote), std::string(),
                                      [&session, placeId, vote] { return hasVoted(session.networking, placeId, vote); })
                          .outcome();
  if (!reason.isSuccess() || !reason.unwrap().empty()) {
    (void)tell(session.store, voteError(reason.isSuccess() ? reason.unwrap() : ""));
    throw Failure("The vote was not taken");
  }
  session.dispatch(actions::CountVote{(vote ? 1 : 0) - (hadVote ? 1 : 0)});
  session.dispatch(actions::SetPlaceVote{placeId, vote});
  sessionSignals().voted.fire(placeId);
  co_return Done{};
}

// One that has been shown for long goes on with a token that still holds.
PlaceSort renewed(const Sorts& sorts, PlaceSort sort) {
  const Shared<PlaceSort> latest = sorts.latestOf(sort.kind);
  if (!latest) return sort;
  sort.key = latest->key;
  sort.timeFilter = latest->timeFilter;
  return sort;
}

Promise<Done> fetchSortPage(Session& session, int number) {
  constexpr int FIRST_PAGE = 100;
  constexpr int PAGE = 25;
  const Sorts sorts = session.state()[slices::Sorts];
  const Shared<PlaceSort> sort = sorts.numbered(number);
  if (!sort || sort->isWhole) co_return Done{};
  const int rows = sort->rows > 0 ? PAGE : sort->kind == SortKind::MyRecent ? MOST_RECENT : FIRST_PAGE;
  const auto reply = co_await requests::GetSortPage(session.networking, renewed(sorts, *sort), rows).outcome();
  if (!reply.isSuccess() && sort->rows == 0) session.dispatch(actions::FailSort{number});
  const requests::PlaceList page = reply.unwrap();
  session.dispatch(actions::AddPlaces{page.places});
  session.dispatch(actions::AddSortPage{number, page.entries, rows, page.isLast});
  co_return Done{};
}

Promise<double> fetchSorts(Session& session) {
  const double begun = engine::now();
  requests::SortsReply reply = co_await requests::GetSorts(session.networking);
  reply.sorts.push_back({.kind = SortKind::MyGames, .key = session.userId()});
  SortList sorts;
  for (PlaceSort& sort : reply.sorts) {
    sort.number = newSortNumber();
    sorts.push_back(share(std::move(sort)));
  }
  session.dispatch(actions::SetLatestSorts{sorts});
  for (const auto& sort : sorts) thunks::fetchFirstGames(session, sort->number);
  co_return reply.secondsLeft - (engine::now() - begun);
}

}  // namespace

const Fetch<Done(Session&, PlaceId)> thunks::FetchPlaceDetails{"PlaceDetails", fetchDetails},
    thunks::FetchPlaceVotes{"PlaceVotes", fetchVotes}, thunks::FetchRelatedPlaces{"RelatedPlaces", fetchRelated},
    thunks::FetchPlaceImages{"PlaceImages", fetchImages}, thunks::FetchPlaceBadges{"PlaceBadges", fetchBadges},
    thunks::FetchPlace{"Place", fetchPlace};
const Fetch<Done(Session&, PlaceId, std::optional<bool>)> thunks::PostVote{"PostVote", postVote};
const Fetch<double(Session&)> thunks::FetchSorts{"Sorts", fetchSorts};
const Fetch<Done(Session&, int)> thunks::FetchSortPage{"SortPage", fetchSortPage};

Promise<Done> thunks::SetFavorite(Session& session, PlaceId placeId, bool isFavorite) {
  const Switch favorite = {
      .key = favoriteKey(placeId),
      .show =
          [&session, placeId](bool isOn) {
            session.dispatch(actions::SetPlaceFavorite{placeId, isOn});
          },
      .send = [&session, placeId](bool isOn) { return sendFavorite(session.networking, placeId, isOn); },
      .ask = [&session, placeId] { return shell::isFavorite(session.networking, placeId); }};
  try {
    co_return co_await turn(session, favorite, isFavorite);
  } catch (const Failure& failure) {
    const bool isFlood = failure.what() == std::string("FloodCheck");
    (void)tell(session.store, isFlood ? messages::FAVORITE_FLOOD : messages::FAVORITE_FAILED);
    throw;
  }
}

void thunks::fetchFirstGames(Session& session, int number) {
  (void)askUntilAnswered<Done>(session, [&session, number] { return FetchSortPage(session, number); });
}

void thunks::OpenGame(Session& session, const GameSortEntry& entry) {
  if (entry.isSponsored) (void)requests::SponsoredGamesRecordClick(session.networking, entry.adId);
  session.dispatch(actions::OpenScreen{{.screen = Screen::GameDetail, .placeId = entry.placeId}});
}

int thunks::beginSearch(Session& session, const Analytics& analytics, const std::string& words) {
  reportEvent(analytics, "GameSearch", {{"SearchWord", words}});
  const int number = newSortNumber();
  session.dispatch(actions::AddSearch{share(PlaceSort{.number = number, .kind = SortKind::Search, .key = words})});
  return number;
}

}  // namespace shell
