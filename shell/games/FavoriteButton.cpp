#include "shell/games/FavoriteButton.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/elements/ShellButton.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/look/sounds.h"

namespace shell {

using namespace vuxel;

void FavoriteButton::mapState(const kelta::State& store, Props& props) {
  const Shared<Place> place = store[slices::Places].get(props.placeId);
  props.isFavorited = place && place->details && place->details->isFavorited;
}

Element FavoriteButton::render() {
  return make<ShellButton>(
      {.text = text(props.isFavorited ? "Shell.FavoritedWord" : "Shell.FavoriteWord"),
       .icon = props.isFavorited ? "kvrasset://textures/ui/UniApp/icons/ic-favorite-filled.png" : "",
       .size = {300, 72},
       .onPress =
           [this] {
             play(Sound::ButtonPress);
             (void)thunks::SetFavorite(service<Session>(), props.placeId, !props.isFavorited);
           },
       .attributes = props.attributes});
}

}  // namespace shell
