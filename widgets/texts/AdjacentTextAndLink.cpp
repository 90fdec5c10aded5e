#include "widgets/texts/AdjacentTextAndLink.h"

#include "common/text/Text.h"

namespace widgets {

using namespace vuxel;

Element AdjacentTextAndLink(const AdjacentTextAndLinkProps& props) {
  const Attributes look = {TextSize = 12, FitContent = Axis::XY, props.textAttributes};
  const double space =
      TextUtility::GetTextWidth(" ", look.get(Font).value_or(FontFace()), look.get(TextSize).value_or(0));
  return Row({Gap = space, props.attributes},
             {{"Text", TextLabel({look, Text = props.textLabelText, TextColor = props.textLabelColor})},
              {"Link", TextButton({look, Text = props.textButtonText, TextColor = props.textButtonColor,
                                   Activated = props.onActivated})}});
}

}  // namespace widgets
