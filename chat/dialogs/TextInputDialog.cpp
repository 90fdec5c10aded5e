#include "chat/dialogs/TextInputDialog.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/inputs/GenericTextBox.h"

namespace chat {

using namespace vuxel;

void TextInputDialog::init() {
  _start = props.startText;
  setState(&TextInputDialogState::text, _start);
}

void TextInputDialog::didMount() {
  later([this] { engine::current().input().focus(*_box); });
}

Element TextInputDialog::render() {
  const auto isValid = [this] { return state.text.size() <= props.maxBytes; };
  const auto cancel = [this] { _closing.close(); };
  const auto save = [this, isValid] {
    if (isValid() && _closing.close()) props.onSaved(state.text);
  };
  const auto leave = [save](bool isByReturn, const Input*) {
    if (isByReturn) save();
  };
  const Element box = widgets::GenericTextBox(
      theme().BackgroundDefault,
      {Ref = _box, Text = _start, PlaceholderText = props.placeholderText, Padding = {10, 0}, LostFocus = leave,
       changed(Text) = [this](Object& input) { setState(&TextInputDialogState::text, input.get(Text)); }},
      {Size = {WHOLE, 40}});
  const Element counter = TextLabel(
      {textLook(font().Footer, isValid() ? theme().TextMuted : theme().Alert), Size = {WHOLE, 20},
       Text = std::to_string(state.text.size()) + "/" + std::to_string(props.maxBytes), TextXAlignment = Align::End});
  return DialogBackdrop(
      cancel,
      make<widgets::AlertWindow>({.titleText = props.titleText,
                                  .content = Column({Padding = {0, 20}, Gap = 4}, {{"Box", box}, {"Counter", counter}}),
                                  .confirmButtonText = text("Feature.Chat.Action.Save"),
                                  .onConfirm = save,
                                  .canConfirm = isValid(),
                                  .hasCancelButton = true,
                                  .cancelButtonText = text("Feature.Chat.Action.Cancel"),
                                  .onCancel = cancel}));
}

}  // namespace chat
