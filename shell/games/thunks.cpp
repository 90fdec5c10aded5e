#include "shell/games/thunks.h"

#include "common/games/requests.h"
#include "common/http/Networking.h"
#include "common/http/askAnew.h"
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

template <PlacePart part, auto request>
Promise<Done> fetchPart(Session& session, PlaceId placeId) {
  if (isFresh(session, placeId, part)) co_return Done{};
  Place place = co_await request(session.networking, placeId);
  session.dispatch(actions::SetPlacePart{std::move(place), part, engine::now()});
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

Promise<Done> askForFavorite(Session& session, PlaceId placeId) {
  const Place place = co_await requests::GetPlaceDetails(session.networking, placeId);
  session.dispatch(actions::SetPlaceFavorite{placeId, place.details->isFavorited});
  co_return Done{};
}

Promise<Done> toggleFavorite(Session& session, PlaceId placeId) {
  const auto isFavorite = [&session, placeId] { return placeIn(session, placeId)->details->isFavorited; };
  if (!placeIn(session, placeId) || !placeIn(session, placeId)->details) co_return Done{};  // what would it do?
  const bool wish = !isFavorite();
  std::string reason = "Failed";
  bool isUnknown = false;
  try {
    reason = co_await requests::ToggleFavorite(session.networking, placeId);
  } catch (const Failure& failure) {
    isUnknown = mayHaveBeenDone(failure);
  }
  if (reason.empty()) session.dispatch(actions::SetPlaceFavorite{placeId, wish});
  if (isUnknown)
    co_await askAnew(session, RetrievalStatus::NotStarted, [&] { return askForFavorite(session, placeId); });
  if (isFavorite() == wish) co_return Done{};
  (void)tell(session.store, reason == "FloodCheck" ? messages::FAVORITE_FLOOD : messages::FAVORITE_FAILED);
  throw Failure("The favourite was not taken");
}

Promise<Done> postVote(Session& session, PlaceId placeId, std::optional<bool> vote) {
  const Result<std::string> reason = co_await requests::PostVote(session.networking, placeId, vote).outcome();
  if (!reason.isSuccess() || !reason.unwrap().empty()) {
    (void)tell(session.store, voteError(reason.isSuccess() ? reason.unwrap() : ""));
    throw Failure("The vote was not taken");
  }
  const Shared<Place> place = placeIn(session, placeId);
  const bool hadVote = place && place->ownVote && place->ownVote->vote;
  session.dispatch(actions::CountVote{(vote ? 1 : 0) - (hadVote ? 1 : 0)});
  session.dispatch(actions::SetPlaceVote{placeId, vote});
  sessionSignals().voted.fire(placeId);
  co_return Done{};
}

Promise<Done> fetchSortPage(Session& session, int number) {
  constexpr int FIRST_PAGE = 100;
  constexpr int PAGE = 25;
  const Shared<PlaceSort> sort = session.state()[slices::Sorts].numbered(number);
  if (!sort || sort->isWhole) co_return Done{};
  const int rows = sort->rows > 0 ? PAGE : sort->kind == SortKind::MyRecent ? MOST_RECENT : FIRST_PAGE;
  const auto reply = co_await requests::GetSortPage(session.networking, *sort, rows).outcome();
  if (!reply.isSuccess() && sort->rows == 0) session.dispatch(actions::FailSort{number});
  const requests::PlaceList page = reply.unwrap();
  session.dispatch(actions::AddPlaces{page.places});
  session.dispatch(actions::AddSortPage{number, page.entries, rows});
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
  for (const auto& sort : sorts) {
    const auto ask = [&session, number = sort->number] { return thunks::FetchSortPage(session, number); };
    (void)askAnew(session, RetrievalStatus::NotStarted, ask);
  }
  co_return reply.secondsLeft - (engine::now() - begun);
}

}  // namespace

const Fetch<Done(Session&, PlaceId)> thunks::FetchPlaceDetails{
    "PlaceDetails", fetchPart<PlacePart::Details, requests::GetPlaceDetails>},
    thunks::FetchPlaceVotes{"PlaceVotes", fetchPart<PlacePart::Votes, requests::GetPlaceVotes>},
    thunks::FetchRelatedPlaces{"RelatedPlaces", fetchRelated},
    thunks::FetchPlaceImages{"PlaceImages", fetchPart<PlacePart::Images, requests::GetPlaceImages>},
    thunks::FetchPlaceBadges{"PlaceBadges", fetchBadges}, thunks::FetchPlace{"Place", fetchPlace},
    thunks::ToggleFavorite{"ToggleFavorite", toggleFavorite};
const Fetch<Done(Session&, PlaceId, std::optional<bool>)> thunks::PostVote{"PostVote", postVote};
const Fetch<double(Session&)> thunks::FetchSorts{"Sorts", fetchSorts};
const Fetch<Done(Session&, int)> thunks::FetchSortPage{"SortPage", fetchSortPage};

void thunks::fetchMissingGames(Session& session) {
  for (const auto& sort : session.state()[slices::Sorts].shown.value_or(SortList())) {
    if (sort->rows == 0) (void)FetchSortPage(session, sort->number);
  }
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
