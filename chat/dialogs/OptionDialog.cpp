#include "chat/dialogs/OptionDialog.h"

#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/Line.h"
#include "widgets/menus/FramePopup.h"

namespace chat {

using namespace vuxel;

void OptionDialog::mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

Element OptionDialog::render() {
  constexpr double WIDEST = 400, TITLE = 48, MARGIN = 20;
  const auto close = [this] { _closing.close(); };
  std::vector<widgets::PickerItem> options = props.options;
  for (widgets::PickerItem& option : options) {
    option.onSelect = [this, select = option.onSelect] {
      if (_closing.close()) select();
    };
  }
  const Length width = props.formFactor == FormFactor::WIDE ? Length(WIDEST) : WHOLE;
  const Element title = TextLabel({fittingLook(font().Header2, theme().TextEmphasis), Text = props.titleText,
                                   Size = {WHOLE, TITLE}, Padding = {MARGIN, 0}, TextXAlignment = Align::Start});
  const Element content =
      Column({BackgroundColor = theme().BackgroundUIDefault},
             {{"Title", title}, {"Line", widgets::Line()}, {"Options", widgets::ListPicker(options)}});
  const Element sheet = make<widgets::FramePopup>({.content = content, .onCancel = close});
  return DialogBackdrop(close, Frame({Size = {width, WHOLE}, At = {HALF, 0}}, {{"Sheet", sheet}}));
}

}  // namespace chat
