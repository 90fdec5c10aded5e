#include "widgets/buttons/RoundButton.h"

#include "packages/uikivo/Style.h"
#include "widgets/pictures/Shimmer.h"

namespace widgets {

using namespace vuxel;

Element RoundButton(const RoundButtonProps& props) {
  const Attributes through = {ImageTransparency = props.transparency};
  Children children = {{"Border", ImageLabel({uikivo::buttonStroke(props.border), Size = WHOLE, through})}};
  children.insert(children.end(), props.children.begin(), props.children.end());
  const Attributes inside = {Size = WHOLE - 2, At = HALF};
  if (props.isLoading) {
    children.push_back({"Shimmer", make<ShimmerAnimation>({.shimmerSpeed = 1.5, .attributes = inside})});
  }
  return ImageButton({uikivo::buttonFill(props.fill), through, PressTint = false, props.attributes},
                     std::move(children));
}

}  // namespace widgets
