#pragma once

#include <string>
#include <vector>

#include "common/games/Game.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct SharedGameListProps {
  std::string sortName = {}, emptyText = {};
  bool isSharing = false;
  Callback<void(const Game&)> onShared = {};
  // From the store.
  RetrievalStatus status = RetrievalStatus::NotStarted;
  std::vector<UniverseId> games = {};
  bool operator==(const SharedGameListProps&) const = default;
};

// The games of a sort, each where it stood when the list came: a tap sends one. It begins at its top again with each
// game that is shared, and when that has failed.
class SharedGameList : public vuxel::Component<SharedGameListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { _games = props.games; }
  void willUpdate(const Props& next) override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderGames();

  std::vector<UniverseId> _games;
  const ObjectRef _rows = ObjectRef::slot();
};

}  // namespace chat
