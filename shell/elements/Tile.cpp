#include "shell/elements/Tile.h"

#include "shell/elements/Caption.h"
#include "shell/elements/shadow.h"

namespace shell {

using namespace vuxel;

void Tile::select(bool isSelected) {
  setState(&TileState::isSelected, isSelected);
  props.onSelect(isSelected);
}

Element Tile::render() {
  Children content = props.children;
  content.push_back({"Caption", make<Caption>({.text = props.caption, .isShown = state.isSelected})});
  return Frame(
      {Size = WHOLE},
      {{"Shadow", shadow()},
       {"Button", ImageButton({Size = WHOLE, BackgroundColor = props.color, ClipsDescendants = true, PressTint = false,
                               selectable(), Activated = props.onPress, GainedSelection = [this] { select(true); },
                               LostSelection = [this] { select(false); }, props.attributes},
                              std::move(content))}});
}

}  // namespace shell
