#include "app/friends/PlacesListContextualMenu.h"

#include <algorithm>

#include "app/friends/JoinableFriendEntry.h"
#include "app/friends/JoinableFriendsList.h"
#include "app/friends/UserActiveGame.h"
#include "app/overlay/CentralOverlay.h"
#include "common/overlay/actions.h"
#include "common/reports/events.h"
#include "common/screen/BarSizes.h"
#include "common/screen/slices.h"
#include "widgets/menus/FormBasedContextualMenu.h"
#include "widgets/menus/MenuSizes.h"

namespace app {

using namespace vuxel;

namespace {

struct PlacesListContextualMenuProps {
  Shared<PlacesListArguments> arguments = {};
  // From the store.
  bool isWide = false;
  double screenHeight = 0, topBarHeight = 0;
  bool operator==(const PlacesListContextualMenuProps&) const = default;
};

// A game and the friends who play it, each of whom can be joined.
class PlacesListContextualMenu : public Component<PlacesListContextualMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.isWide = store[slices::FormFactor] == FormFactor::WIDE;
    props.screenHeight = store[slices::ScreenSize].y;
    props.topBarHeight = store[slices::TopBar].topBarHeight;
  }

 private:
  void init() override {
    events::openModalFromGameTile(service<Analytics>().EventStream, props.arguments->game.placeId);
  }

  Element render() override {
    constexpr double ABOVE = 50, BELOW = Constants::BOTTOM_BAR_SIZE + 10;
    constexpr double LEAST = 1.5 * JoinableFriendEntry::HEIGHT;  // a turned phone has less, the more so below a message
    const double room = props.isWide
                            ? props.screenHeight - props.topBarHeight - ABOVE - BELOW - UserActiveGame::WIDE_HEIGHT
                            : props.screenHeight / 2 - widgets::DEFAULT_CONTEXTUAL_MENU_CANCEL_HEIGHT;
    const GameSortEntry& game = props.arguments->game;
    const Element head = make<UserActiveGame>({.universeId = game.universeId, .placeId = game.placeId});
    const Element friends =
        make<JoinableFriendsList>({.universeId = game.universeId, .maxHeight = std::max(room, LEAST)});
    return make<widgets::FormBasedContextualMenu>(
        {.content = Column({}, {{"Game", head}, {"Friends", friends}}), .anchor = props.arguments->anchor});
  }
};

const OverlayEntry PLACES_LIST(OverlayType::PlacesList, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto given = as<PlacesListArguments>(arguments);
  return given ? make<PlacesListContextualMenu>({.arguments = given}) : nothing;
});

}  // namespace

void openPlacesList(kelta::Store& store, GameSortEntry game, Rect anchor) {
  PlacesListArguments arguments;
  arguments.game = std::move(game);
  arguments.anchor = anchor;
  store.dispatch(actions::SetCentralOverlay{OverlayType::PlacesList, share(std::move(arguments))});
}

}  // namespace app
