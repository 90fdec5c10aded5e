#include "chat/conversation/Icebreaker.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;

Promise<Done> Icebreaker::flash() {
  constexpr int TIMES = 3;
  constexpr double PAUSE = 0.6, DURATION = 0.6;
  for (int i = 0; i < TIMES; ++i) {
    co_await wait(PAUSE);
    for (double time = 0; time < DURATION; time += co_await nextFrame()) {
      _flash.set(std::sin(time / DURATION * std::numbers::pi / 2));
    }
    _flash.set(1);
  }
  co_return Done{};
}

Element Icebreaker::render() {
  const std::string greeting = "👋 " + text("Feature.Chat.Action.Hello");
  const Attributes pill = {Image = "kvrasset://textures/ui/UniChat/9-slice/hello-button.png",
                           SliceCenter = {16, 16, 16, 16}};
  const Element flash = ImageLabel({pill, Size = WHOLE, At = HALF, ImageColor = theme().TextEmphasis,
                                    ImageTransparency = _flash.map([](double way) { return 0.5 + way / 2; }),
                                    Scale = _flash.map([](double way) { return 1 + 0.2 * way; })});
  const Element label =
      TextLabel({textLook(font().Body, theme().TextEmphasis), Text = greeting, FitContent = Axis::XY});
  const auto send = [this, greeting] {
    if (!std::exchange(_isSent, true)) props.onSend(greeting);
  };
  const Element button = ImageButton(
      {pill, FitContent = Axis::XY, Padding = {18, 8}, ImageColor = theme().BackgroundUIDefault, Activated = send},
      {{"Text", label}});
  return Column({Padding = {0, 10, 0, 12}, HorizontalAlignment = Align::Center},
                {{"Greeting", Frame({FitContent = Axis::XY}, {{"Flash", flash}, {"Button", button}})}});
}

}  // namespace chat
