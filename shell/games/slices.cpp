#include "shell/games/slices.h"

#include <algorithm>

#include "shell/games/actions.h"
#include "shell/screens/actions.h"

namespace shell {

namespace {

using Places = immo::Map<PlaceId, Shared<Place>>;

template <class Change>
Places changed(const Places& places, const PlaceId& id, const Change& change) {
  const Shared<Place> known = places.get(id);
  const Place before = known ? *known : Place{.id = id};
  Place place = before;
  change(place);
  return place == before ? places : places.set(id, share(std::move(place)));
}

void keepOr(std::string& known, const std::string& told) {
  if (!told.empty()) known = told;
}

// What a list tells of a place. Its picture stays, so that no tile changes it before one's eyes.
Place updated(Place place, const Place& told) {
  keepOr(place.name, told.name);
  keepOr(place.creatorName, told.creatorName);
  keepOr(place.creatorId, told.creatorId);
  if (place.universeId.empty()) place.universeId = told.universeId;
  if (place.imageToken.empty() && place.iconId.empty()) {
    place.imageToken = told.imageToken;
    place.iconId = told.iconId;
  }
  if (told.upVotes && (told.upVotes != place.upVotes || told.downVotes != place.downVotes)) {
    place.upVotes = told.upVotes;
    place.downVotes = told.downVotes;
    place.timeOf(PlacePart::Votes) = {};  // the user's own may be among them
  }
  return place;
}

void putPart(Place& place, const actions::SetPlacePart& action) {
  const Place& told = action.place;
  switch (action.part) {
    case PlacePart::Details:
      place.details = told.details;
      if (place.name.empty()) place.name = told.name;
      if (place.creatorName.empty()) place.creatorName = told.creatorName;
      keepOr(place.creatorId, told.creatorId);
      keepOr(place.universeId, told.universeId);
      break;
    case PlacePart::Votes:
      place.ownVote = told.ownVote;
      place.upVotes = told.upVotes;
      place.downVotes = told.downVotes;
      break;
    case PlacePart::Related: place.related = told.related; break;
    case PlacePart::Images: place.images = told.images; break;
    case PlacePart::Badges: place.badges = told.badges; break;
  }
  place.timeOf(action.part) = action.time;
}

void count(Place& place, std::optional<bool> vote, int change) {
  if (!vote) return;
  std::optional<std::int64_t>& votes = *vote ? place.upVotes : place.downVotes;
  if (votes) votes = std::max<std::int64_t>(0, *votes + change);
}

// A change to each sort that `concerns` picks out, wherever it is held.
template <class Concerns, class Change>
Sorts changed(Sorts sorts, const Concerns& concerns, const Change& change) {
  std::vector<std::pair<Shared<PlaceSort>, Shared<PlaceSort>>> done;  // one that is held twice stays one
  const auto update = [&](Shared<PlaceSort>& sort) {
    if (!concerns(*sort)) return;
    const auto earlier = std::ranges::find(done, sort, [](const auto& pair) { return pair.first; });
    if (earlier != done.end()) {
      sort = earlier->second;
      return;
    }
    PlaceSort next = *sort;
    change(next);
    done.emplace_back(sort, next == *sort ? sort : share(std::move(next)));
    sort = done.back().second;
  };
  if (sorts.latest) std::ranges::for_each(*sorts.latest, update);
  if (sorts.shown) std::ranges::for_each(*sorts.shown, update);
  std::ranges::for_each(sorts.searches, update);
  return sorts;
}

auto numbered(int number) {
  return [number](const PlaceSort& sort) { return sort.number == number; };
}

// The service has the same games in the same places, so that its next page goes on behind them.
bool take(PlaceSort& sort, const PlaceId& placeId) {
  const bool wasThere = std::erase_if(sort.entries, [&](const auto& entry) { return entry.placeId == placeId; }) > 0;
  if (wasThere) --sort.rows;
  return wasThere;
}
void putFirst(PlaceSort& sort, const PlaceId& placeId) {
  take(sort, placeId);
  sort.entries.insert(sort.entries.begin(), {.placeId = placeId});
  ++sort.rows;
}

// A list whose newer games aren't here, or can't be had, stays as it is.
Sorts showLatest(Sorts sorts) {
  if (!sorts.latest) return sorts;
  SortList next = *sorts.latest;
  for (Shared<PlaceSort>& sort : next) {
    if (const auto known = sorts.shownOf(sort->kind); known && sort->rows == 0) sort = known;
  }
  sorts.shown = std::move(next);
  return sorts;
}

Sorts patched(const Sorts& sorts, SortKind kind, const auto& change) {
  const auto concerns = [&](const PlaceSort& sort) { return sort.kind == kind && sort.rows > 0; };
  return changed(sorts, concerns, change);
}

}  // namespace

const kelta::Slice<Places> slices::Places{
    "Places",
    {},
    [](shell::Places places, const actions::AddPlaces& action) {
      for (const Place& told : action.places) {
        const Shared<Place> known = places.get(told.id);
        Place place = known ? updated(*known, told) : told;
        if (!known || place != *known) places = places.set(told.id, share(std::move(place)));
      }
      return places;
    },
    [](const shell::Places& places, const actions::SetPlacePart& action) {
      const Shared<Place> known = places.get(action.place.id);
      Place place = known ? *known : Place{.id = action.place.id};
      putPart(place, action);
      return places.set(action.place.id, share(std::move(place)));
    },
    [](const shell::Places& places, const actions::SetPlaceIcon& action) {
      return changed(places, action.placeId, [&](Place& place) { place.iconId = action.iconId; });
    },
    [](const shell::Places& places, const actions::SetPlaceFavorite& action) {
      return changed(places, action.placeId, [&](Place& place) {
        if (place.details) place.details->isFavorited = action.isFavorited;
      });
    },
    [](const shell::Places& places, const actions::SetPlaceVote& action) {
      return changed(places, action.placeId, [&](Place& place) {
        OwnVote own = place.ownVote.value_or(OwnVote{.canVote = true, .whyNot = {}});
        count(place, own.vote, -1);
        count(place, action.vote, 1);
        own.vote = action.vote;
        place.ownVote = own;
      });
    },
    [](const shell::Places& places, const actions::AllowPlaceVote& action) {
      return changed(places, action.placeId, [](Place& place) {
        if (!place.ownVote) return;
        place.ownVote->canVote = true;
        place.ownVote->whyNot.clear();
      });
    }};

const kelta::Slice<Sorts> slices::Sorts{
    "Sorts",
    {},
    [](shell::Sorts sorts, const actions::SetLatestSorts& action) {
      sorts.latest = action.sorts;
      if (!sorts.shown) sorts.shown = sorts.latest;
      return sorts;
    },
    [](const shell::Sorts& sorts, const actions::SelectTab&) { return showLatest(sorts); },
    [](const shell::Sorts& sorts, const actions::ShowLatestSorts&) { return showLatest(sorts); },
    [](const shell::Sorts& sorts, const actions::FailSort& action) {
      return changed(sorts, numbered(action.number), [](PlaceSort& sort) { sort.hasFailed = true; });
    },
    [](const shell::Sorts& sorts, const actions::AddSortPage& action) {
      return changed(sorts, numbered(action.number), [&](PlaceSort& sort) {
        addNew(sort.entries, action.entries);  // games move up meanwhile
        sort.rows += action.rows;
        sort.hasFailed = false;
        sort.isWhole = action.isLast || isFull(sort);
      });
    },
    [](const shell::Sorts& sorts, const actions::SetPlaceFavorite& action) {
      return patched(sorts, SortKind::MyFavorite, [&](PlaceSort& sort) {
        if (!action.isFavorited) {
          take(sort, action.placeId);
        } else if (!isAmong(sort.entries, action.placeId)) {
          putFirst(sort, action.placeId);
        }
      });
    },
    [](const shell::Sorts& sorts, const actions::PlayedPlace& action) {
      return patched(sorts, SortKind::MyRecent, [&](PlaceSort& sort) {
        putFirst(sort, action.placeId);
        if (isFull(sort)) sort.entries.resize(MOST_RECENT);
      });
    },
    [](shell::Sorts sorts, const actions::AddSearch& action) {
      sorts.searches.push_back(action.sort);
      return sorts;
    },
    [](shell::Sorts sorts, const actions::RemoveSearch& action) {
      std::erase_if(sorts.searches, [&](const auto& sort) { return sort->number == action.number; });
      return sorts;
    }};

}  // namespace shell
