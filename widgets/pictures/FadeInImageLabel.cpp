#include "widgets/pictures/FadeInImageLabel.h"

namespace widgets {

using namespace vuxel;

void FadeInImageLabel::didUpdate(const Props& previous, const FadeInImageLabelState&) {
  if (props.image == previous.image) return;
  setState([&](FadeInImageLabelState& now) {
    now.current = previous;
    now.isChanging = true;
  });
  _motor.setGoal(1);
}

void FadeInImageLabel::rest() {
  if (!state.isChanging) return;
  setState([this](FadeInImageLabelState& now) {
    now.current = props;
    now.isChanging = false;
  });
  _motor.reset(0);
  _faded.set(0);
}

Element FadeInImageLabel::render() {
  const auto tinted = [](const Color& tint, const Binding<double>& faded) {
    const auto transparency =
        faded.map([own = tint.transparency](double share) { return 1 - (1 - share) * (1 - own); });
    return tint.transparency == 1
               ? nothing
               : Frame({Size = WHOLE, BackgroundColor = tint, BackgroundTransparency = transparency});
  };
  const auto coming = _faded.map([](double faded) { return 1 - faded; });
  const Element next = ImageLabel({Size = WHOLE, Image = props.image, ImageTransparency = coming},
                                  {{"Tint", tinted(props.tint, coming)}});
  return ImageLabel({props.attributes, Image = state.current.image, ImageTransparency = _faded},
                    {{"Tint", tinted(state.current.tint, _faded)}, {"Next", state.isChanging ? next : nothing}});
}

}  // namespace widgets
