#pragma once

#include <string_view>
#include <vector>

#include "common/SharedNames.h"
#include "shell/games/Place.h"
#include "shell/games/Sorts.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct AddPlaces {  // as lists tell of them; what is known besides stays
  static constexpr std::string_view type = "AddPlaces";
  std::vector<Place> places;
};
struct SetPlacePart {  // of the place, this part, with all that came with it
  static constexpr std::string_view type = "SetPlacePart";
  Place place;
  PlacePart part = PlacePart::Details;
  double time = 0;
};
struct SetPlaceIcon {
  static constexpr std::string_view type = "SetPlaceIcon";
  PlaceId placeId;
  AssetId iconId;
};

// What the user does with a place.
struct SetPlaceFavorite {
  static constexpr std::string_view type = "SetPlaceFavorite";
  PlaceId placeId;
  bool isFavorited = false;
};
struct SetPlaceVote {  // counted
  static constexpr std::string_view type = "SetPlaceVote";
  PlaceId placeId;
  std::optional<bool> vote;
};
struct AllowPlaceVote {
  static constexpr std::string_view type = "AllowPlaceVote";
  PlaceId placeId;
};
struct PlayedPlace {
  static constexpr std::string_view type = "PlayedPlace";
  PlaceId placeId;
};

struct SetLatestSorts {
  static constexpr std::string_view type = "SetLatestSorts";
  SortList sorts;
};
struct ShowLatestSorts {  // as far as their games are here
  static constexpr std::string_view type = "ShowLatestSorts";
};
struct AddSortPage {  // to the sort with this number, if anybody still has it
  static constexpr std::string_view type = "AddSortPage";
  int number = 0;
  std::vector<GameSortEntry> entries = {};
  int rows = 0;
  bool isLast = false;
};
struct FailSort {  // its first games could not be had
  static constexpr std::string_view type = "FailSort";
  int number = 0;
};
struct AddSearch {
  static constexpr std::string_view type = "AddSearch";
  Shared<PlaceSort> sort;
};
struct RemoveSearch {
  static constexpr std::string_view type = "RemoveSearch";
  int number = 0;
};

}  // namespace shell::actions
