#include "shell/games_pane/GamePreview.h"

#include "shell/games/GameSummary.h"
#include "shell/games/slices.h"
#include "shell/games_pane/Screenshots.h"

namespace shell {

using namespace vuxel;

void GamePreview::mapState(const kelta::State& store, Props& props) {
  const Shared<Place> place = store[slices::Places].get(props.game.placeId);
  props.images = place ? place->images.value_or(std::vector<AssetId>()) : std::vector<AssetId>();
}

Element GamePreview::render() {
  constexpr double LOCKED = 0.6;
  const Binding<double>& shown = _shown.to(props.isShown ? 1 : 0);
  return Frame({Size = {1690, 380}, Transparency = props.isLocked ? LOCKED : 0},
               {{"Words", Frame({Size = {900, 216}, Transparency = shown.map([](double now) { return 1 - now; }),
                                 Position = shown.map([](double now) { return Length2(0, 196 - 80 * now); })},
                                {{"Summary", make<GameSummary>({.placeId = props.game.placeId,
                                                                .isSponsored = props.game.isSponsored,
                                                                .isSeen = props.isShown,
                                                                .hasImages = true,
                                                                .titleWeight = FontWeight::Regular,
                                                                .attributes = {Size = WHOLE}})}})},
                {"Screenshots", props.isShown && props.images.size() > 1
                                    ? make<Screenshots>({.images = props.images,
                                                         .attributes = {Position = {990, 30}, Size = {700, 356}}})
                                    : nothing}});
}

}  // namespace shell
