#include "widgets/frames/Shade.h"

#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

Element Shade(Vector2 screenSize, const engine::Insets& deviceInset, const Element& content) {
  const double right = deviceInset.left + deviceInset.right, bottom = deviceInset.top + deviceInset.bottom;
  const Element area = Frame({Position = {deviceInset.left, deviceInset.top}, Size = {WHOLE - right, WHOLE - bottom}},
                             {{"Content", content}});
  return Frame({Position = {-deviceInset.left, -deviceInset.top}, Size = {screenSize.x, screenSize.y},
                BackgroundColor = theme().Overlay, Active = true},
               {{"SafeArea", area}});
}

}  // namespace widgets
