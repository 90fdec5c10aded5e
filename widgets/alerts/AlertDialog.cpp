#include "widgets/alerts/AlertDialog.h"

#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/inputs/CheckBox.h"

namespace widgets {

using namespace vuxel;

namespace {

Element words(const std::string& words, const Attributes& look) {
  return words.empty() ? nothing
                       : TextLabel({textLook(font().Body, theme().TextDefault), Text = words, TextWrap = true,
                                    Size = {WHOLE, 0}, FitContent = Axis::Y, TextXAlignment = Align::Start, look});
}

}  // namespace

void AlertDialog::press(const AlertDialogProps::Button& button) {
  if (button.isLoading || button.isDisabled) return;
  AlertDialogProps::Texts texts;
  for (const auto& [key, box] : _boxes) texts[key] = box->get(Text);
  AlertDialogProps::Checks checks = state.checks;
  for (const AlertDialogProps::Check& check : props.checks) checks.try_emplace(check.key, false);
  if (button.onActivated(texts, checks)) return;
  for (const auto& [key, box] : _boxes) box->set(Text = "");
  setState(&AlertDialogState::checks, AlertDialogProps::Checks());
  props.onClose();
}

Element AlertDialog::renderCheck(const AlertDialogProps::Check& check) {
  constexpr double BOX = 20, GAP = 8;
  const auto turn = [this, key = check.key] {
    setState([&](AlertDialogState& now) { now.checks[key] = !now.checks[key]; });
  };
  const auto found = state.checks.find(check.key);
  const bool isChecked = found != state.checks.end() && found->second;
  return ImageButton(
      {Size = {WHOLE, 32}, PressTint = false, Activated = turn},
      {{"Box",
        make<CheckBox>(
            {.selected = isChecked, .enabled = true, .onActivated = turn, .attributes = {Size = BOX, At = {0, HALF}}})},
       {"Text", TextLabel({fittingLook(font().Body, theme().TextDefault), Position = {BOX + GAP, 0}, Text = check.text,
                           MinTextSize = 10, Size = {WHOLE - (BOX + GAP), WHOLE}, TextXAlignment = Align::Start})}});
}

Element AlertDialog::renderButtons(const std::vector<AlertDialogProps::Button>& row) {
  constexpr double GAP = 24;
  const double count = static_cast<double>(row.size());
  const Length width = (1 / count) * (WHOLE - GAP * (count - 1));
  Children buttons;
  for (const AlertDialogProps::Button& button : row) {
    buttons.push_back({button.text, make<GenericTextButton>(
                                        {.themeSettings = button.isSecondary ? appTheme().SecondaryButton
                                                                             : appTheme().SystemPrimaryButton,
                                         .text = button.text,
                                         .isDisabled = button.isDisabled,
                                         .isLoading = button.isLoading,
                                         .onActivated = [this, button] { press(button); },
                                         .textAttributes = {Font = appTheme().AlertWindow.ButtonFont, TextSize = 22},
                                         .attributes = {Size = {width, WHOLE}}})});
  }
  return Row({Size = {WHOLE, 36}, Gap = GAP}, std::move(buttons));
}

Element AlertDialog::render() {
  constexpr double WIDTH = 400, HIGHEST = 10000, MARGIN = 12;
  Children parts = {{"Head", AlertTitle(props.title)},
                    {"Body", words(props.bodyText, {Padding = {0, 6}})},
                    {"Content", props.content}};
  for (const AlertDialogProps::Field& field : props.fields) {
    const ObjectRef& box = _boxes.try_emplace(field.key, ObjectRef::slot()).first->second;
    const Element input = TextBox({Ref = box, textLook(font().Body, theme().TextEmphasis), Size = WHOLE,
                                   Padding = {10, 0}, TextXAlignment = Align::Start});
    parts.push_back(
        {"Field " + field.key, ImageLabel({Size = {WHOLE, 36}, buttonStroke(theme().UIDefault)}, {{"Input", input}})});
    parts.push_back({"Below " + field.key, words(field.belowText, {TextColor = theme().TextMuted})});
    parts.push_back({"Warning " + field.key, words(field.warningText, {TextColor = theme().Alert})});
  }
  for (const AlertDialogProps::Check& check : props.checks) parts.push_back({"Check " + check.key, renderCheck(check)});
  for (const std::vector<AlertDialogProps::Button>& row : props.buttons)
    parts.push_back({"Buttons " + row.front().text, renderButtons(row)});
  return Column({Size = {WHOLE - 2 * MARGIN, 0}, FitContent = Axis::Y, MaxSize = {WIDTH, HIGHEST}, At = HALF,
                 Padding = {MARGIN, 0, MARGIN, MARGIN}, Gap = 6, Active = true,
                 BackgroundColor = Color(theme().BackgroundUIDefault, 0)},
                std::move(parts));
}

}  // namespace widgets
