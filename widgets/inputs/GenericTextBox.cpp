#include "widgets/inputs/GenericTextBox.h"

#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

Element GenericTextBox(const Color& fill, const Attributes& input, const Attributes& attributes, Children children) {
  const Element box =
      TextBox({Size = WHOLE, textLook(font().Body, theme().TextEmphasis), TextXAlignment = Align::Start,
               PlaceholderColor = theme().TextMuted, ClearTextOnFocus = false, NativeOverlay = true, input});
  children.insert(children.begin(), {"Input", box});
  return ImageLabel({buttonFill(fill), attributes}, std::move(children));
}

}  // namespace widgets
