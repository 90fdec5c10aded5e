#pragma once

#include <string>

#include "app/sign_up/validators.h"
#include "packages/vuxel/Component.h"

namespace app {

struct TextInputValidationWidgetProps {
  bool isPassword = false;
  std::string placeholderKey = {}, continueButtonKey = "Authentication.SignUp.Label.Continue";
  InputValidation unvalidated = {};  // of nothing yet
  Callback<Promise<InputValidation>(const std::string& text)> validate = {};
  Callback<void(const std::string& text)> onContinue = {};  // only with a text that is valid
  Callback<void()> onFirstFocus = {};
  bool isContinuing = false;
  bool operator==(const TextInputValidationWidgetProps&) const = default;
};

struct TextInputValidationWidgetState {
  InputValidation validation = {};
  bool isFocused = false;
  bool operator==(const TextInputValidationWidgetState&) const = default;
};

// A field with the rules for what stands in it. They are checked whenever the typing pauses.
class TextInputValidationWidget
    : public vuxel::Component<TextInputValidationWidgetProps, TextInputValidationWidgetState> {
  void init() override { setState(&TextInputValidationWidgetState::validation, props.unvalidated); }
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderField();

  Promise<Done> validate(std::string text);
  void proceed();

  const ObjectRef _input = ObjectRef::slot();
  Newest _newest;
  bool _hasReported = false;
};

// The rules one below the other, each with a mark whether it is kept.
vuxel::Element IssueList(const InputValidation& validation, const Attributes& attributes = {});

}  // namespace app
