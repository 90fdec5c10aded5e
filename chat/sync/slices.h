#pragma once

#include <vector>

#include "common/Ids.h"
#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"

SHARED_NAMES(chat)

namespace chat {

struct MostRecentlyPlayedGames {     // of the local user
  std::vector<PlaceId> games = {};   // the latest first
  PlaceId playableGamePlaceId = {};  // the first of them that can be played; "" for none
  bool operator==(const MostRecentlyPlayedGames&) const = default;
};

namespace actions {
struct SetMostRecentlyPlayedGames {
  static constexpr std::string_view type = "SetMostRecentlyPlayedGames";
  MostRecentlyPlayedGames games;
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<chat::MostRecentlyPlayedGames> MostRecentlyPlayedGames;
}

}  // namespace chat
