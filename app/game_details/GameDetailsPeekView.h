#pragma once

#include "common/games/GameDetailArguments.h"
#include "common/games/PeekViewState.h"
#include "common/games/slices.h"
#include "common/navigation/Page.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameDetailsPeekViewProps {
  UniverseId universeId = {};
  std::string source = {};
  int index = 0;
  Callback<void()> onClose = {};
  // From the store.
  Route route = {};
  std::optional<PeekViewState> viewState = {};  // of the sheets of all games
  RetrievalStatus status = RetrievalStatus::NotStarted;
  double topBarHeight = 0, width = 0;
  bool isNarrow = false;   // there is room beside it
  double bottomInset = 0;  // which the device keeps for itself
  bool operator==(const GameDetailsPeekViewProps&) const = default;
};

struct GameDetailsPeekViewState {
  double topBarOpacity = 0;
  bool operator==(const GameDetailsPeekViewState&) const = default;
};

// A game's page as a sheet over the page that it was opened from, where another game can be tapped. Drawn up it fills
// the screen.
class GameDetailsPeekView : public vuxel::Component<GameDetailsPeekViewProps, GameDetailsPeekViewState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(fetch()); }
  void willUnmount() override;
  vuxel::Element render() override;
  vuxel::Element renderTopBar();

  Promise<Done> fetch();
  void follow(PeekViewState now, PeekViewState before);
  void report(const char* event) const;
};

}  // namespace app
