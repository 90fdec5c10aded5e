#include "app/games/AppGameTile.h"

#include <algorithm>
#include <cmath>

#include "app/friends/PlacesListContextualMenu.h"
#include "app/games/GameStats.h"
#include "common/account/slices.h"
#include "common/games/GameCards.h"
#include "common/games/GameDetailArguments.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/thumbnails/slices.h"
#include "common/users/friends.h"
#include "common/users/slices.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/ItemTile.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/people/UserIconList.h"

namespace app {

using namespace vuxel;

double heightOfGameTile(double width) {
  constexpr double STATS = 16;
  return widgets::heightOfItemTile(width, STATS);
}

Vector2 sizeInGameRow(double room) {
  constexpr double GAP = Constants::GAME_CAROUSEL_CHILD_PADDING, PEEK = 0.25;
  room = std::max(room, 0.0);
  const int whole = uikivo::makeCustomMetricsGetter(2, room >= 600 ? 150 : 100)(room, GAP).itemsPerRow;
  const double width = std::max(std::floor((room - GAP * whole) / (whole + PEEK)), 0.0);
  return {width, heightOfGameTile(width)};
}

void AppGameTile::mapState(const kelta::State& store, Props& props) {
  const UniverseId& id = props.entry.universeId;
  props.game = store[slices::Games].get(id);
  props.thumbnail = iconOfGame(store, id);
  if (props.friendFooterEnabled) props.friends = friendsInGame(store, id);
}

void AppGameTile::open() {
  GameDetailArguments arguments;
  arguments.source = props.source;
  arguments.index = props.index;
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail,
                                          .detail = props.entry.universeId,
                                          .extraProps = share(std::move(arguments))});
  props.reportGameDetailOpened(props.index);
  if (props.entry.isSponsored) (void)requests::SponsoredGamesRecordClick(service<Networking>(), props.entry.adId);
}

Element AppGameTile::renderFriends() {
  const auto show = [this] { dispatch(openPlacesList, props.entry, widgets::anchorAt(*_frame)); };
  constexpr double FACES = 24;  // which stand above the footer
  const Element icons = widgets::UserIconList({.width = props.size.x,
                                               .height = FACES,
                                               .users = props.friends,
                                               .maskColor = theme().BackgroundDefault,
                                               .attributes = {HorizontalAlignment = Align::Start}});
  return ImageButton({Size = {WHOLE, FACES}, At = {0, WHOLE}, PressTint = false, Activated = show},
                     {{"Friends", icons}});
}

Element AppGameTile::render() {
  const bool hasFriends = !props.friends.empty();
  const Element footer = hasFriends ? renderFriends()
                                    : GameStats({.width = props.size.x,
                                                 .isSponsored = props.entry.isSponsored,
                                                 .playerCount = props.entry.playerCount,
                                                 .totalUpVotes = props.game ? props.game->totalUpVotes : 0,
                                                 .totalDownVotes = props.game ? props.game->totalDownVotes : 0});
  const Element tile = make<widgets::ItemTile>({.thumbnail = props.thumbnail,
                                                .name = props.game ? std::optional(props.game->name) : std::nullopt,
                                                .titleTextLineCount = 2,
                                                .footer = footer,
                                                .onActivated = _open,
                                                .size = props.size});
  return Frame({Ref = _frame, Size = {props.size.x, props.size.y}}, {{"Tile", tile}});
}

}  // namespace app
