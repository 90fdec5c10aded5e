#pragma once

#include <string>

#include "app/sign_up/ValidatedTextField.h"
#include "packages/vuxel/Component.h"

namespace app {

struct TextInputValidationWidgetProps {
  ValidatedTextFieldProps field = {};
  std::string continueButtonKey = "Authentication.SignUp.Label.Continue";
  Callback<void(const std::string& text)> onContinue = {};  // only with a text that is valid
  Callback<void()> onFirstFocus = {};
  bool isContinuing = false;
  bool operator==(const TextInputValidationWidgetProps&) const = default;
};

struct TextInputValidationWidgetState {
  InputValidation validation = {};
  bool operator==(const TextInputValidationWidgetState&) const = default;
};

// One answer of the sign-up, and the ways on and back.
class TextInputValidationWidget
    : public vuxel::Component<TextInputValidationWidgetProps, TextInputValidationWidgetState> {
  vuxel::Element render() override;
  void proceed();

  const ObjectRef _input = ObjectRef::slot();
  bool _hasReported = false;
};

}  // namespace app
