#include "app/games/VxrGameTile.h"

#include "common/games/slices.h"
#include "common/navigation/thunks.h"
#include "common/style/AppTheme.h"
#include "common/thumbnails/slices.h"
#include "widgets/grids/ItemTile.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double TEXT_SIZE = 22, NAME_HEIGHT = 2 * TEXT_SIZE, NAME_GAP = 10;

}  // namespace

double VxrGameTile::getHeight(double width) { return width + NAME_GAP + NAME_HEIGHT; }

void VxrGameTile::mapState(const kelta::State& store, Props& props) {
  props.game = store[slices::GameDetails].get(props.universeId);
  props.icon = iconOfGame(store, props.universeId);
}

Element VxrGameTile::render() {
  const AppTheme::TextStyle& look = appTheme().GameCard.Title;
  const Element name =
      widgets::ItemTileName(props.game ? std::optional(props.game->name) : std::nullopt,
                            {TextColor = look.Color, Font = look.Font, TextSize = TEXT_SIZE, TextWrap = true});
  const auto open = [this] {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, .detail = props.universeId});
  };
  return ImageButton(
      {Size = {props.width, getHeight(props.width)}, PressTint = false, Activated = open},
      {{"Icon", Frame({Size = props.width}, {{"Image", widgets::ItemTileIcon(props.icon)}})},
       {"Name", Frame({Position = {0, props.width + NAME_GAP}, Size = {WHOLE, NAME_HEIGHT}}, {{"Text", name}})}});
}

}  // namespace app
