#pragma once

#include <cstdint>
#include <string>

#include "app/sign_up/validators.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace app {

struct ValidatedTextFieldProps {
  bool isPassword = false, isFocusedAtOnce = false;
  std::string initialText = {};
  std::string placeholderKey = {};
  // Says in one line that something is wrong: the rules are then listed only while one types.
  std::string summaryKey = {};
  bool isWaiting = false;                                         // for something else, which the summary asks for
  Callback<InputValidation(const std::string& text)> check = {};  // at once, as far as that can be done here
  Callback<Promise<InputValidation>(const std::string& text)> validate = {};  // in whole
  std::string context = {};  // what the check depends on besides the text: it is made anew when that changes
  Callback<void(const InputValidation&)> onChanged = {};  // also while the text has not been looked at yet
  Callback<void()> onFocus = {}, onReturn = {};
  ObjectRef input = {};  // a slot for the text box
  bool operator==(const ValidatedTextFieldProps&) const = default;
};

struct ValidatedTextFieldState {
  InputValidation validation = {};
  bool isFocused = false;
  double foldedHeight = 0;  // of what lies in the fold
  bool operator==(const ValidatedTextFieldState&) const = default;
};

// A field with the rules for what stands in it below. The site's are checked whenever the typing pauses, and again
// until it answers.
class ValidatedTextField : public vuxel::Component<ValidatedTextFieldProps, ValidatedTextFieldState> {
  void init() override;
  void didMount() override;
  void didUpdate(const Props& previous, const ValidatedTextFieldState&) override;
  vuxel::Element render() override;
  vuxel::Element renderFold();

  bool isWrong() const;
  Promise<Done> validate(std::string text);
  void take(const InputValidation& validation);

  Newest _newest;
  vello::Animated _fold{{.frequency = 3}};  // how far it is open
  bool _isListed = false;                   // what it showed last, and shows while it closes
};

// The line round a field, above all else in it.
enum class BorderState : std::uint8_t { Default, Focused, Error };
vuxel::Element AuthStatefulRoundCornerBorder(BorderState state);

// The rules one below the other, each with a mark whether it is kept.
vuxel::Element IssueList(const InputValidation& validation, const Attributes& attributes = {});

}  // namespace app
