#pragma once

#include <string>

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/Game.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameDetailsSectionsProps {
  UniverseId universeId = {};
  double width = 0, margin = 0;
  Shared<GameDetail> game = {};  // from the store
  bool operator==(const GameDetailsSectionsProps&) const = default;
};

// All that there is to tell of a game, one part below the other.
class GameDetailsSections : public vuxel::Component<GameDetailsSectionsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

struct GameDetailsProps {
  UniverseId universeId = {};
  Callback<void()> onClose = {};
  std::string referralSource = {};
  // From the store.
  RetrievalStatus status = RetrievalStatus::NotStarted;
  double topBarHeight = 0, statusBarHeight = 0, width = 0;
  bool isFirst = true;  // there is no other game's page below this one
  bool operator==(const GameDetailsProps&) const = default;
};

// A game's page.
class GameDetails : public vuxel::Component<GameDetailsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(fetch()); }
  void willUnmount() override { props.onClose(); }
  vuxel::Element render() override;
  vuxel::Element renderTopBar();
  vuxel::Element renderSections();

  Promise<Done> fetch();
  void leave();
  double margin() const { return props.width < 600 ? 20 : 40; }
};

}  // namespace app
