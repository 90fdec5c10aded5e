/*
 * Builds an image button with a caption, and a row that puts a longer text beside such a button.
 * The row makes the button as a component of its own, so tracking the pointer stays inside the
 * button.
 */
#include "localization_tools/controls/IconButton.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element IconButton::render() {
  const Element image = ImageLabel({Image = props.buttonImage, Size = 30, At = {HALF, 0}});
  // The anchor makes the position the caption's middle, 10 above the bottom edge: in a button 50
  // high, the 20 high caption reaches from 30 to 50.
  const Element caption = Label(
      props.buttonText,
      {Size = {WHOLE, 20}, Position = {0, WHOLE - 10}, AnchorPoint = {0, 0.5}, TextXAlignment = Align::Center,
       FitText = true, MinTextSize = static_cast<int>(theme().ButtonTextLabelSize), MaxTextSize = 9, TextWrap = true});
  // The pressed colour is tested first, so an activated button looks the same with the pointer
  // over it.
  return ImageButton(
      {
          Size = 50,
          BackgroundColor = props.activated     ? theme().Pressed
                            : _pointer.isOver() ? theme().Hover
                                                : theme().MainBackground,
          _pointer.follow(),
          Activated = [this] { props.onActivated(); },
      },
      {{"Image", image}, {"Caption", caption}});
}

Element LabeledImageButton(std::string labelText, IconButtonProps button) {
  return Row({Size = {WHOLE, 50}}, {{"Label", Label(std::move(labelText), {Size = {250, WHOLE}, TextWrap = true})},
                                    {"Button", make<IconButton>(std::move(button))}});
}

}  // namespace localization_tools
