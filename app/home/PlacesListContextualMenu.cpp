#include "app/home/PlacesListContextualMenu.h"

#include <algorithm>

#include "app/home/JoinableFriendsList.h"
#include "app/home/UserActiveGame.h"
#include "app/overlay/CentralOverlay.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/reports/events.h"
#include "common/screen/BarSizes.h"
#include "common/screen/slices.h"
#include "widgets/menus/FormBasedContextualMenu.h"
#include "widgets/menus/MenuSizes.h"

namespace app {

using namespace vuxel;

namespace {

const OverlayEntry ENTRY(OverlayType::PlacesList, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto given = as<PlacesListArguments>(arguments);
  return given ? make<PlacesListContextualMenu>({.arguments = given}) : nothing;
});

}  // namespace

void PlacesListContextualMenu::mapState(const kelta::State& store, Props& props) {
  props.isWide = store[slices::FormFactor] == FormFactor::WIDE;
  props.screenHeight = store[slices::ScreenSize].y;
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

void PlacesListContextualMenu::init() {
  const Game& game = *props.arguments->game;
  events::openModalFromGameTile(service<Analytics>().EventStream, game.placeId);
  (void)dispatch(thunks::ApiFetchGamesDataByPlaceIds, service<Networking>(), std::vector{game.placeId});
}

Element PlacesListContextualMenu::render() {
  constexpr double ABOVE = 50, BELOW = Constants::BOTTOM_BAR_SIZE + 10;
  const double room = props.isWide
                          ? props.screenHeight - props.topBarHeight - ABOVE - BELOW - UserActiveGame::WIDE_HEIGHT
                          : props.screenHeight / 2 - widgets::DEFAULT_CONTEXTUAL_MENU_CANCEL_HEIGHT;
  const PlacesListArguments& given = *props.arguments;
  const UniverseId& game = given.game->universeId;
  const Element friends = make<JoinableFriendsList>({.universeId = game, .maxHeight = std::max(room, 0.0)});
  return make<widgets::FormBasedContextualMenu>(
      {.content = Column({}, {{"Game", make<UserActiveGame>({.universeId = game})}, {"Friends", friends}}),
       .anchor = {given.anchorSpacePosition, given.anchorSpacePosition + given.anchorSpaceSize}});
}

}  // namespace app
