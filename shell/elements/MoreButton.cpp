#include "shell/elements/MoreButton.h"

#include "engine/Local.h"
#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double WIDTH = 108, HEIGHT = 50;

Attributes selectableAtRight() {  // wide enough to be reached from all that is above it, and framed only where it shows
  struct Frame {
    ObjectRef box = create(Kind::ImageLabel,
                           {selectionFrame(), Position = {WHOLE - WIDTH - 7, -7}, Size = {WIDTH + 14, HEIGHT + 14}});
  };
  return {Selectable = true, Highlight = engine::local<Frame>().box};
}

}  // namespace

Element MoreButton::render() {
  const std::string look = _selected ? "MoreButtonSelected" : "MoreButton";
  const Element dots = ImageLabel({Image = "kvrasset://textures/ui/Shell/Buttons/" + look + "@1080.png",
                                   Position = {WHOLE - WIDTH, 0}, Size = {WIDTH, HEIGHT}});
  return Frame({Size = {WHOLE, HEIGHT}, props.attributes},
               {{"Button", TextButton({Position = {0.2 * WHOLE, 0}, Size = {0.8 * WHOLE, WHOLE}, PressTint = false,
                                       selectableAtRight(), Activated = props.onPress, _selected.follow()},
                                      {{"Dots", dots}})}});
}

}  // namespace shell
