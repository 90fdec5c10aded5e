#pragma once

#include <optional>

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/Game.h"
#include "common/games/GameStates.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GamePlaysAndRatingsProps {
  UniverseId universeId = {};
  double width = 0;
  Attributes attributes = {};
  // From the store.
  Shared<GameDetail> game = {};
  std::optional<GameVotes> votes = {};
  std::optional<UserGameVote> ownVote = {};
  RetrievalStatus votesStatus = RetrievalStatus::NotStarted;
  bool isLoading = false;
  bool operator==(const GamePlaysAndRatingsProps&) const = default;
};

// How many play a game and have been there, what people think of it, and the two buttons to say so, too.
class GamePlaysAndRatings : public vuxel::Component<GamePlaysAndRatingsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderRatings(double width);
  void vote(VoteStatus asked);
};

}  // namespace app
