#include "app/sign_up/ValidatedTextField.h"

#include "common/http/RetryPause.h"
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
    const bool isJudged = !issue.isForSite || isBroken || validation.validity == InputValidity::Valid;
    const Color color = isBroken && validation.validity == InputValidity::Invalid ? theme().Alert : theme().TextDefault;
    const char* const mark = isBroken ? "UniApp/icons/navigation/close" : "UniApp/icons/progress_small";
    const Element words = TextLabel({textLook(font().CaptionBody, color), Text = text(issue.textKey), TextWrap = true,
                                     TextXAlignment = Align::Start, Position = {ICON + GAP, 0},
                                     Size = {WHOLE - (ICON + GAP), 0}, FitContent = Axis::Y, MinSize = {0, LINE}});
    const Element sign = ImageLabel({Size = ICON, Position = {0, (LINE - ICON) / 2}, Image = mark, ImageColor = color});
    lines.push_back({issue.textKey, Frame({Size = {WHOLE, 0}, FitContent = Axis::Y},
                                          {{"Mark", isJudged ? sign : nothing}, {"Words", words}})});
  }
  return Column({Gap = 4, attributes}, std::move(lines));
}

Element AuthStatefulRoundCornerBorder(BorderState state) {
  const Color& color = state == BorderState::Error     ? theme().Alert
                       : state == BorderState::Focused ? theme().IconEmphasis
                                                       : theme().UIDefault;
  return ImageLabel({buttonStroke(color), Size = WHOLE});
}

void ValidatedTextField::init() {
  setState(&ValidatedTextFieldState::validation, props.check(""));
  // The return key of a desk. That of the on-screen keyboard has its own event.
  listen(engine::current().input().began, [this](const Input& key, bool) {
    const bool isReturn = key.kind == InputKind::Key && key.key == KeyCode::Return;
    if (isReturn && props.input && engine::current().input().focusedBox() == props.input) props.onReturn();
  });
}

void ValidatedTextField::didMount() {
  if (!props.initialText.empty()) run(validate(props.initialText));
  if (props.isFocusedAtOnce && props.input) engine::current().input().focus(*props.input);
}

void ValidatedTextField::didUpdate(const Props& previous, const ValidatedTextFieldState&) {
  if (props.context != previous.context && props.input) run(validate(props.input->get(Text)));
}

void ValidatedTextField::take(const InputValidation& validation) {
  setState(&ValidatedTextFieldState::validation, validation);
  props.onChanged(validation);
}

Promise<Done> ValidatedTextField::validate(std::string text) {
  constexpr double TYPING_PAUSE_TIME = 0.3;
  const Newest::Turn turn = _newest.begin();
  InputValidation waiting = props.check(text);
  waiting.validity = InputValidity::Unvalidated;  // nobody is told off while they type
  take(waiting);
  if (text.empty()) co_return Done{};
  co_await wait(TYPING_PAUSE_TIME);
  for (RetryPauses pauses; turn.isCurrent(); co_await pauses.next()) {
    std::optional<InputValidation> result;
    try {
      result = co_await props.validate(text);
    } catch (const Failure&) {
    }
    if (!turn.isCurrent()) break;
    take(result ? *result : withoutSite(waiting));
    if (result) break;
  }
  co_return Done{};
}

bool ValidatedTextField::isWrong() const {
  if (props.isWaiting) return state.isFocused || !state.validation.input.empty();
  return state.validation.validity == InputValidity::Invalid;
}

Element ValidatedTextField::renderFold() {
  const bool isListed = state.isFocused && !props.isWaiting, isOpen = isListed || isWrong();
  if (isOpen) _isListed = isListed;
  const Element summary =
      TextLabel({textLook(font().CaptionBody, theme().Alert), Text = text(props.summaryKey), TextWrap = true,
                 TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y});
  const auto measure = [this](Object& content) {
    setState(&ValidatedTextFieldState::foldedHeight, content.get(SizeOnScreen).y);
  };
  const auto size = _fold.to(isOpen ? state.foldedHeight : 0).map([](double height) { return Length2(WHOLE, height); });
  return Frame({Size = size, ClipsDescendants = true},
               {{"Content", Column({changed(SizeOnScreen) = measure, Padding = {12, 8, 12, 0}},
                                   {{"Rules", _isListed ? IssueList(state.validation) : summary}})}});
}

Element ValidatedTextField::render() {
  const auto focus = [this] {
    setState(&ValidatedTextFieldState::isFocused, true);
    props.onFocus();
  };
  const Attributes input = {
      Ref = props.input,
      Text = props.initialText,
      ManualFocusRelease = props.isFocusedAtOnce,  // else a desk's return key would end the typing before it leads on
      PlaceholderText = text(props.placeholderKey),
      ReturnKeyType = props.isPassword ? ReturnKey::Done : ReturnKey::Next,
      Padding = {10, 7},
      changed(Text) = [this](Object& box) { run(validate(box.get(Text))); },
      GainedFocus = focus,
      LostFocus =
          [this](bool isByReturn, const Input*) {
            setState(&ValidatedTextFieldState::isFocused, false);
            if (isByReturn) later([this] { props.onReturn(); });  // the next field must not hear this key, too
          },
      ReturnPressed = [this] { props.onReturn(); }};
  const Attributes whole = {Size = WHOLE};
  const BorderState border = isWrong()         ? BorderState::Error
                             : state.isFocused ? BorderState::Focused
                                               : BorderState::Default;
  const Element box =
      props.isPassword
          ? make<widgets::PasswordBox>({.fill = theme().BackgroundUIContrast, .input = input, .attributes = whole})
          : widgets::GenericTextBox(theme().BackgroundUIContrast, {input, TextInputType = TextInput::NoSuggestions},
                                    whole);
  const Element field =
      Frame({Size = {WHOLE, 36}}, {{"Field", box}, {"Border", AuthStatefulRoundCornerBorder(border)}});
  if (!props.summaryKey.empty()) return Column({}, {{"Input", field}, {"Issues", renderFold()}});
  return Column({Gap = 12}, {{"Input", field}, {"Issues", IssueList(state.validation)}});
}

}  // namespace app
