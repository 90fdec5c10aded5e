#include "app/sign_up/TextInputValidationWidget.h"

#include "app/sign_up/SignUpLayout.h"
#include "common/localization/LocalizationProvider.h"

namespace app {

using namespace vuxel;

void TextInputValidationWidget::proceed() {
  if (state.validation.validity == InputValidity::Valid && !props.isContinuing)
    props.onContinue(state.validation.input);
}

Element TextInputValidationWidget::render() {
  ValidatedTextFieldProps field = props.field;
  field.isFocusedAtOnce = true;
  field.onChanged = [this](const InputValidation& validation) {
    setState(&TextInputValidationWidgetState::validation, validation);
  };
  field.onFocus = [this] {
    if (!std::exchange(_hasReported, true)) props.onFirstFocus();
  };
  field.onReturn = [this] { proceed(); };
  field.input = _input;
  const Element buttons =
      make<AuthBackAndNextButton>({.nextButtonText = text(props.continueButtonKey),
                                   .isNextDisabled = state.validation.validity != InputValidity::Valid,
                                   .isNextLoading = props.isContinuing,
                                   .isBackDisabled = props.isContinuing,
                                   .onNext = [this] { proceed(); }});
  return SignUpPanel({{"Field", make<ValidatedTextField>(std::move(field))}, {"Buttons", buttons}});
}

}  // namespace app
