#include "localization_tools/controls/IconButton.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element IconButton::render() {
  const Element image = Picture(props.ButtonImage, {30, 30}, Length2(0.5, 0, 0, 15));
  const Element caption =
      Label(props.ButtonText,
            {Size = Length2(1, 0, 0, 20), Position = Length2(0, 0, 1, -10), AnchorPoint = Vector2{0, 0.5},
             TextXAlignment = Align::Center, FitText = true,
             MinTextSize = static_cast<int>(theme().ButtonTextLabelSize), MaxTextSize = 9, TextWrap = true});
  return vuxel::ImageButton(
      {
          Size = pixels(50, 50),
          BackgroundColor = props.Activated ? theme().Pressed
                            : state.Hovered ? theme().Hover
                                            : theme().MainBackground,
          BorderSizePixel = 0,
          followPointer(),
          Activated = [this] { props.OnActivated(); },
      },
      {{"Image", image}, {"Caption", caption}});
}

Element LabeledImageButton(std::string labelText, IconButtonProps button) {
  return Row(0, {Size = Length2(1, 0, 0, 50)},
             {{"Label", Label(std::move(labelText), {Size = Length2(0, 250, 1, 0), TextWrap = true})},
              {"Button", vuxel::make<IconButton>(std::move(button))}});
}

}  // namespace localization_tools
