#include "chat/dialogs/OptionDialog.h"

#include "common/screen/slices.h"
#include "widgets/menus/FramePopup.h"

namespace chat {

using namespace vuxel;

void OptionDialog::mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

Element OptionDialog::render() {
  constexpr double WIDEST = 400;
  const auto close = [this] { _closing.close(); };
  std::vector<widgets::PickerItem> options = props.options;
  for (widgets::PickerItem& option : options) {
    option.onSelect = [this, select = option.onSelect] {
      if (_closing.close()) select();
    };
  }
  const Length width = props.formFactor == FormFactor::WIDE ? Length(WIDEST) : WHOLE;
  const Element sheet = make<widgets::FramePopup>({.content = widgets::ListPicker(options), .onCancel = close});
  return DialogBackdrop(close, Frame({Size = {width, WHOLE}, At = {HALF, 0}}, {{"Sheet", sheet}}));
}

}  // namespace chat
