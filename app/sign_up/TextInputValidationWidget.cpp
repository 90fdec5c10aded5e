#include "app/sign_up/TextInputValidationWidget.h"

#include "app/sign_up/SignUpLayout.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/inputs/GenericTextBox.h"
#include "widgets/inputs/PasswordBox.h"

namespace app {

using namespace vuxel;

Element IssueList(const InputValidation& validation, const Attributes& attributes) {
  constexpr double LINE = 18, ICON = 14, GAP = 8;
  Children lines;
  for (const InputIssue& issue : validation.issues) {
    if (issue.condition == IssueCondition::Hidden) continue;
    const bool isBroken = issue.condition == IssueCondition::Problematic;
    const Color color = isBroken && validation.validity == InputValidity::Invalid ? theme().Alert : theme().TextDefault;
    const char* const mark = isBroken ? "UniApp/icons/navigation/close" : "UniApp/icons/progress_small";
    const Element words = TextLabel({textLook(font().CaptionBody, color), Text = text(issue.textKey), FitText = true,
                                     MinTextSize = 8, MaxTextSize = 14, TextXAlignment = Align::Start,
                                     Position = {ICON + GAP, 0}, Size = {WHOLE - (ICON + GAP), WHOLE}});
    lines.push_back(
        {issue.textKey, Frame({Size = {WHOLE, LINE}},
                              {{"Mark", ImageLabel({Size = ICON, At = {0, HALF}, Image = mark, ImageColor = color})},
                               {"Words", words}})});
  }
  return Column({Gap = 4, attributes}, std::move(lines));
}

void TextInputValidationWidget::didMount() {
  if (_input) engine::current().input().focus(*_input);
}

Promise<Done> TextInputValidationWidget::validate(std::string text) {
  constexpr double TYPING_PAUSE_TIME = 0.3;
  const Newest::Turn turn = _newest.begin();
  setState([&](TextInputValidationWidgetState& now) {
    if (text.empty()) now.validation = props.unvalidated;
    now.validation.validity = InputValidity::Unvalidated;  // until it has been looked at
  });
  if (text.empty()) co_return Done{};
  co_await wait(TYPING_PAUSE_TIME);
  if (!turn.isCurrent()) co_return Done{};
  const InputValidation result = co_await props.validate(text);
  if (turn.isCurrent()) setState(&TextInputValidationWidgetState::validation, result);
  co_return Done{};
}

void TextInputValidationWidget::proceed() {
  if (state.validation.validity == InputValidity::Valid && !props.isContinuing)
    props.onContinue(state.validation.input);
}

Element TextInputValidationWidget::renderField() {
  const auto focus = [this] {
    setState(&TextInputValidationWidgetState::isFocused, true);
    if (!std::exchange(_hasReported, true)) props.onFirstFocus();
  };
  const Attributes input = {Ref = _input,
                            ClearTextOnFocus = false,
                            PlaceholderText = text(props.placeholderKey),
                            ReturnKeyType = props.isPassword ? ReturnKey::Done : ReturnKey::Next,
                            Padding = {10, 7},
                            changed(Text) = [this](Object& box) { run(validate(box.get(Text))); },
                            GainedFocus = focus,
                            LostFocus = [this] { setState(&TextInputValidationWidgetState::isFocused, false); },
                            ReturnPressed = [this] { proceed(); }};
  const Attributes whole = {Size = WHOLE};
  const Color border = state.validation.validity == InputValidity::Invalid ? theme().Alert
                       : state.isFocused                                   ? theme().TextEmphasis
                                                                           : theme().SecondaryDefault;
  const Element box =
      props.isPassword
          ? make<widgets::PasswordBox>({.fill = theme().BackgroundUIContrast, .input = input, .attributes = whole})
          : widgets::GenericTextBox(theme().BackgroundUIContrast, {input, TextInputType = TextInput::NoSuggestions},
                                    whole);
  return Frame({Size = {WHOLE, 36}}, {{"Field", box}, {"Border", ImageLabel({buttonStroke(border), Size = WHOLE})}});
}

Element TextInputValidationWidget::render() {
  const Element buttons =
      make<AuthBackAndNextButton>({.nextButtonText = text(props.continueButtonKey),
                                   .isNextDisabled = state.validation.validity != InputValidity::Valid,
                                   .isNextLoading = props.isContinuing,
                                   .isBackDisabled = props.isContinuing,
                                   .onNext = [this] { proceed(); }});
  return SignUpPanel({{"Input", renderField()}, {"Issues", IssueList(state.validation)}, {"Buttons", buttons}});
}

}  // namespace app
