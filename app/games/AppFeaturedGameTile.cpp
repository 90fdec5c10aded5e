#include "app/games/AppFeaturedGameTile.h"

#include <algorithm>

#include "app/games/GameStats.h"
#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/thumbnails/slices.h"
#include "widgets/grids/ItemTile.h"

namespace app {

using namespace vuxel;

void AppFeaturedGameTile::mapState(const kelta::State& store, Props& props) {
  props.game = store[slices::Games].get(props.entry.universeId);
  props.icon = iconOfGame(store, props.entry.universeId);
}

void AppFeaturedGameTile::open() {
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, .detail = props.entry.universeId});
  props.reportGameDetailOpened(props.index);
  if (props.entry.isSponsored) (void)requests::SponsoredGamesRecordClick(service<Networking>(), props.entry.adId);
}

Element AppFeaturedGameTile::renderPhoto(double width) const {
  constexpr int PHOTO_WIDTH = 768, PHOTO_HEIGHT = 432;
  const PlaceId placeId = props.game ? props.game->placeId : props.entry.placeId;
  const Element photo = widgets::ItemTileIcon(Url().getPlaceDefaultThumbnailUrl(placeId, PHOTO_WIDTH, PHOTO_HEIGHT));
  const Element shade = Frame({Size = {WHOLE, HALF}, At = {0, WHOLE}, BackgroundColor = Color(),
                               BackgroundFade = Fade{.top = 1, .bottom = 0.3}});
  return Frame({Size = {WHOLE, props.size.x}, ClipsDescendants = true},
               {{"Photo", Frame({Size = {WHOLE, width * PHOTO_HEIGHT / PHOTO_WIDTH}}, {{"Image", photo}})},
                {"Shade", flags::UIGradientEnabled() ? shade : nothing}});
}

Element AppFeaturedGameTile::render() {
  constexpr double GAP = 10;
  const auto& [cell, height] = props.size;
  const double width = 2 * cell + Constants::GAME_GRID_CHILD_PADDING, icon = std::max(cell - 2 * GAP, 0.0);
  const double nameHeight = 2 * font().BaseSize * font().Header2.RelativeSize;
  const double nameTop = cell + GAP, statsTop = nameTop + nameHeight + GAP;
  const Element name =
      widgets::ItemTileName(props.game ? std::optional(props.game->name) : std::nullopt, {TextWrap = true});
  const Element stats = GameStats({.width = width - cell - GAP,
                                   .playerCount = props.entry.playerCount,
                                   .totalUpVotes = props.game ? props.game->totalUpVotes : 0,
                                   .totalDownVotes = props.game ? props.game->totalDownVotes : 0});
  const Element button = ImageButton(
      {Size = {width, height}, PressTint = false, Activated = [this] { open(); }},
      {{"Photo", renderPhoto(width)},
       {"Icon", Frame({Position = {GAP, height - icon}, Size = icon}, {{"Image", widgets::ItemTileIcon(props.icon)}})},
       {"Name", Frame({Position = {cell, nameTop}, Size = {WHOLE - cell, nameHeight}}, {{"Text", name}})},
       {"Stats", Frame({Position = {cell, statsTop}, Size = {WHOLE - (cell + GAP), std::max(height - statsTop, 0.0)}},
                       {{"Content", stats}})}});
  return Frame({Size = {cell, height}}, {{"Button", button}});
}

}  // namespace app
