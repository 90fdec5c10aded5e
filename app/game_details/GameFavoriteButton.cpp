#include "app/game_details/GameFavoriteButton.h"

#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppTheme.h"

namespace app {

using namespace vuxel;

void GameFavoriteButton::mapState(const kelta::State& store, Props& props) {
  props.isFavorite = store[slices::GameFavorites].get(props.universeId);
}

Element GameFavoriteButton::render() {
  constexpr double MARGIN = 25, ICON = 26, GAP = 15, TEXT = 22;
  const auto& look = appTheme().ContextualMenu;
  const char* const icon = props.isFavorite ? "kvrasset://textures/ui/UniApp/icons/ic-favorite-filled.png"
                                            : "kvrasset://textures/ui/UniApp/icons/ic-favorite.png";
  const char* const label = props.isFavorite ? "Feature.Favorites.Label.Favorited" : "Feature.Favorites.Label.Favorite";
  const auto turn = [this] { thunks::GamePostFavorite(service<Session>(), props.universeId, !props.isFavorite); };
  return ImageButton({_pointer.follow(), Size = WHOLE, Padding = {MARGIN, 0}, Activated = turn,
                      BackgroundColor = _pointer.isPressed() ? look.OnPress : Color(Color(), 1)},
                     {{"Icon", ImageLabel({Size = {ICON, 25}, At = {0, HALF}, Image = icon})},
                      {"Text", TextLabel({Text = text(label), TextSize = TEXT, Font = look.Title.Font,
                                          TextColor = look.Content, Position = {ICON + GAP, 0},
                                          Size = {WHOLE - (ICON + GAP), WHOLE}, TextXAlignment = Align::Start})}});
}

}  // namespace app
