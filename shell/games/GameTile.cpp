#include "shell/games/GameTile.h"

#include "common/session/Session.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/look/Look.h"
#include "shell/pictures/Picture.h"

namespace shell {

using namespace vuxel;

void GameTile::mapState(const kelta::State& store, Props& props) {
  const Shared<Place> place = store[slices::Places].get(props.game.placeId);
  props.picture = place ? place->icon() : PictureId();
}

Element GameTile::render() {
  return ImageButton({Size = WHOLE, BackgroundColor = colors::TILE, PressTint = false,
                      props.isFramed ? selectable() : selectableByLook(), Selectable = !props.isLocked,
                      Activated = [this] { thunks::OpenGame(service<Session>(), props.game); }},
                     {{"Picture", make<Picture>({.picture = props.picture})}});
}

}  // namespace shell
