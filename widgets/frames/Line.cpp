#include "widgets/frames/Line.h"

#include "common/style/AppStyleProvider.h"

vuxel::Element widgets::Line(const Attributes& attributes) {
  return vuxel::Frame({Size = {WHOLE, 1}, BackgroundColor = theme().Divider, attributes});
}
