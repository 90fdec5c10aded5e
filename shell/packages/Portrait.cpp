#include "shell/packages/Portrait.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/elements/Spinner.h"

namespace shell {

using namespace vuxel;

Promise<Done> Portrait::load() {
  constexpr vello::Spring FADE{1.4};
  const auto turn = _pictures.begin();
  if (props.picture.empty()) co_return Done{};
  co_await engine::current().host().content.preload({props.picture});
  if (!turn.isCurrent()) co_return Done{};
  setState([&](PortraitState& next) {
    next.before = next.shown;
    next.shown = props.picture;
  });
  _motor.reset(0);
  _way.set(0);
  _motor.setGoal(1, FADE);
  co_return Done{};
}

Element Portrait::render() {
  const auto glow = [this](const char* image, double speed) {
    return ImageLabel({Image = std::string("kvrasset://textures/ui/Shell/Images/CharacterGlow/") + image, Size = WHOLE,
                       ImageTransparency = 0.8, Rotation = _seconds.map([speed](double now) { return speed * now; })});
  };
  const auto picture = [](const std::string& address, const Binding<double>& transparency) {
    return address.empty() ? nothing
                           : ImageLabel({Image = address, Size = WHOLE, ScaleType = PictureFit::Fit,
                                         ImageTransparency = transparency});
  };
  return Frame({_frames.follow(), props.attributes},
               {{"Base", glow("CharacterGlowBase.png", 12)},
                {"Top", glow("CharacterGlowTop.png", -3)},
                {"Before", picture(state.before, _way.map([](double way) { return way; }))},
                {"Shown", picture(state.shown, _way.map([](double way) { return 1 - way; }))},
                {"Spinner", props.isBeingDrawn ? make<Spinner>({}) : nothing}});
}

}  // namespace shell
