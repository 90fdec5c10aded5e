#include "shell/games/GameCarousel.h"

#include "common/session/Session.h"
#include "packages/gamepad/SelectionList.h"
#include "shell/games/GameTile.h"
#include "shell/games/thunks.h"

namespace shell {

using namespace vuxel;

Element GameCarousel::render() {
  const auto tile = [sort = props.sort, isFramed = props.isFramed, isLocked = props.isLocked](int index) -> Child {
    const GameSortEntry& game = sort->entries.at(static_cast<std::size_t>(index));
    return {game.placeId, make<GameTile>({.game = game, .isFramed = isFramed, .isLocked = isLocked})};
  };
  return make<gamepad::SelectionList>(
      {.count = static_cast<int>(props.sort->entries.size()),
       .item = tile,
       .cell = {props.tile, props.tile},
       .gap = {props.gap, 0},
       .direction = Axis::X,
       .across = 1,
       .follow = gamepad::Follow::Lead,
       .selectedCell = {props.frontTile, props.frontTile},
       .isGrown = props.isEntered,
       .remembers = true,
       .start = props.start,
       .selected = props.selected,
       .onSelect = props.onSelect,
       .loadNext = [this] { (void)thunks::FetchSortPage(service<Session>(), props.sort->number); },
       .ahead = props.ahead,
       .attributes = {Size = {WHOLE, props.frontTile}, ClipsDescendants = false}});
}

}  // namespace shell
