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

Promise<bool> holdsVote(const Networking& networking, PlaceId placeId, std::optional<bool> vote) {
  const Place place = co_await requests::GetPlaceVotes(networking, placeId);
  co_return place.ownVote&& place.ownVote->vote == vote;
}

Promise<Done> postVote(Session& session, PlaceId placeId, std::optional<bool> vote) {
  const auto posted = requests::PostVote(session.networking, placeId, vote);
  const auto isHeld = [&session, placeId, vote] { return holdsVote(session.networking, placeId, vote); };
  const Result<std::string> reason = co_await doOnce(session, posted, std::string(), isHeld).outcome();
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

const Fetch<Done(Session&, PlaceId)> thunks::FetchPlaceDetails{"PlaceDetails", fetchDetails},
    thunks::FetchPlaceVotes{"PlaceVotes", fetchPart<PlacePart::Votes, requests::GetPlaceVotes>},
    thunks::FetchRelatedPlaces{"RelatedPlaces", fetchRelated},
    thunks::FetchPlaceImages{"PlaceImages", fetchPart<PlacePart::Images, requests::GetPlaceImages>},
    thunks::FetchPlaceBadges{"PlaceBadges", fetchBadges}, thunks::FetchPlace{"Place", fetchPlace};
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
