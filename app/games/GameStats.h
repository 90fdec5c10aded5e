#pragma once

#include <cstdint>
#include <string>

#include "packages/vuxel/Element.h"

namespace app {

struct GameStatsProps {
  double width = 0;  // of the tile
  bool isSponsored = false;
  std::int64_t playerCount = 0, totalUpVotes = 0, totalDownVotes = 0;
};

std::string voteShare(std::int64_t upVotes, std::int64_t downVotes);  // "69%", and "--" without any votes

// The foot of a game's tile: what people think of it and how many play, or that it is an advertisement.
vuxel::Element GameStats(const GameStatsProps& props);

}  // namespace app
