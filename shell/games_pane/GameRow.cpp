#include "shell/games_pane/GameRow.h"

#include "common/localization/LocalizationProvider.h"
#include "shell/elements/Spinner.h"
#include "shell/games/GameCarousel.h"

namespace shell {

using namespace vuxel;

Element GameRow::render() {
  constexpr double SMALL = 0.86;
  constexpr double LOCKED = 0.6;
  const bool isBox = props.isLoading || props.isLocked;
  Children games;
  if (isBox) {
    games.push_back({"Box", ImageButton({Size = TILE, selectableByLook(), PressTint = false, Ref = props.front,
                                         SelectLeft = props.front, SelectRight = props.front,
                                         GainedSelection = [this] { _select(0); }})});
  }
  if (props.isLoading) {
    games.push_back({"Spinner", make<Spinner>({.attributes = {At = {TILE / 2, HALF}, Size = 80}})});
  } else {
    games.push_back(
        {"Games", Frame({Size = WHOLE, Transparency = props.isLocked ? LOCKED : 0, ClipsDescendants = props.isLocked},
                        {{"Carousel", make<GameCarousel>({.sort = props.sort,
                                                          .tile = TILE * SMALL,
                                                          .frontTile = TILE,
                                                          .ahead = 15,
                                                          .isEntered = props.isSelected,
                                                          .isFramed = false,
                                                          .isLocked = props.isLocked,
                                                          .selected = isBox ? ObjectRef() : props.front,
                                                          .onSelect = _select})}})});
  }
  return Frame({Size = {WHOLE, HEIGHT}, Transparency = _transparency.to(props.transparency).map([](double now) {
                  return std::clamp(now, 0.0, 1.0);
                })},
               {{"Name", TextLabel({look(type::BUTTON, colors::TEXT), TextXAlignment = Align::Start,
                                    TextEllipsis = true, Text = titleOf(*props.sort), Size = {WHOLE, 44}})},
                {"Row", Frame({Position = {0, TILE_TOP}, Size = {WHOLE, TILE}}, std::move(games))}});
}

}  // namespace shell
