#include "shell/games/FavoriteButton.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/text/TextEngine.h"
#include "shell/elements/ShellButton.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/look/sounds.h"

namespace shell {

using namespace vuxel;

namespace {

std::optional<bool> isFavorite(const kelta::State& store, const PlaceId& placeId) {
  const Shared<Place> place = store[slices::Places].get(placeId);
  if (place && place->details) return place->details->isFavorited;
  const Shared<PlaceSort> favorites = store[slices::Sorts].shownOf(SortKind::MyFavorite);
  if (favorites && isAmong(favorites->entries, placeId)) return true;
  const bool hasFailed = thunks::FetchPlaceDetails.GetFetchingStatus(store, placeId) == RetrievalStatus::Failed;
  return hasFailed ? std::optional(false) : std::nullopt;
}

}  // namespace

void FavoriteButton::mapState(const kelta::State& store, Props& props) {
  props.isFavorited = isFavorite(store, props.placeId);
}

Element FavoriteButton::render() {
  constexpr double LEAST = 228, BESIDE = 43;  // with room for the star
  const bool isOn = props.isFavorited.value_or(false);
  const std::string on = text("Shell.FavoritedWord"), off = text("Shell.FavoriteWord");
  const auto widthOf = [](const std::string& words) {
    return engine::measure(words, {.weight = type::BUTTON.weight}, type::BUTTON.size).x + 2 * BESIDE;
  };
  return make<ShellButton>({.text = !props.isFavorited ? ""
                                    : isOn             ? on
                                                       : off,
                            .icon = isOn ? "kvrasset://textures/ui/UniApp/icons/ic-favorite-filled.png" : "",
                            .size = {std::max({LEAST, widthOf(on), widthOf(off)}), 72},  // whichever it says
                            .onPress =
                                [=, this] {
                                  play(Sound::ButtonPress);
                                  if (props.isFavorited)
                                    (void)thunks::SetFavorite(service<Session>(), props.placeId, !isOn);
                                },
                            .attributes = props.attributes});
}

}  // namespace shell
