#include "shell/elements/voteBar.h"

#include <cmath>

#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

Element voteBar(std::int64_t upVotes, std::int64_t downVotes, const Attributes& attributes) {
  constexpr Vector2 SIZE{203, 16};
  const auto part = [](double from, double to, const Color& color) {  // of the whole bar
    return Frame({Position = {from, 0}, Size = {to - from, WHOLE}, ClipsDescendants = true},
                 {{"Bar", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/RatingBar@1080.png",
                                      ImageColor = color, Position = {-from, 0}, Size = {SIZE.x, SIZE.y}})}});
  };
  const auto all = static_cast<double>(upVotes + downVotes);
  const double tenths = all > 0 ? std::floor((static_cast<double>(upVotes) / all + 0.05) / 0.1) : 0;
  const double up = SIZE.x * tenths / 10;
  Children parts;
  if (all <= 0) {
    parts = {{"None", part(0, SIZE.x, colors::OFF_TEXT)}};
  } else {
    parts = {{"Up", part(0, up, colors::GOOD)}, {"Down", part(up, SIZE.x, colors::BAD)}};
  }
  return Frame({Size = {SIZE.x, SIZE.y}, attributes}, std::move(parts));
}

}  // namespace shell
