#include "chat/conversation/TypingDots.h"

#include <cmath>
#include <numbers>
#include <string>

#include "common/style/AppStyleProvider.h"
#include "engine/Tasks.h"

namespace chat {

using namespace vuxel;

void TypingDots::swell() {
  constexpr double DOTS_A_SECOND = 1.75;
  const double phase = std::fmod(engine::now() * DOTS_A_SECOND, 3);
  for (std::size_t i = 0; i < _sizes.size(); ++i) {
    const double way = phase - static_cast<double>(i);  // from 0 to 1 while it is this dot's turn
    _sizes[i].set(way > 0 && way < 1 ? 0.5 + 0.5 * std::sin(std::numbers::pi * way) : 0.5);
  }
}

Element TypingDots::render() {
  Children dots;
  for (const Binding<double>& size : _sizes) {
    const double place = static_cast<double>(dots.size()) / 2;
    const Element dot =
        ImageLabel({Size = size.map([](double part) { return Length2(part * WHOLE); }), At = HALF,
                    Image = "kvrasset://textures/ui/UniChat/graphic/send-white.png", ImageColor = theme().TextMuted});
    dots.push_back(
        {std::to_string(dots.size() + 1), Frame({Size = props.size.y, At = {place * WHOLE, HALF}}, {{"Dot", dot}})});
  }
  return Frame({_frames.follow(), Size = {props.size.x, props.size.y}}, std::move(dots));
}

}  // namespace chat
