#include "shell/sign_in/AccountForm.h"

#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/elements/ScrollingText.h"
#include "shell/elements/ShellButton.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/TextEntry.h"
#include "shell/screens/TitledScreen.h"

namespace shell {

using namespace vuxel;

void AccountForm::showTerms() {
  constexpr double REST = 1;
  const auto bridge = engine::current().host().console.bridge;
  if (!bridge || (_termsShown >= 0 && engine::now() < _termsShown + REST)) return;
  _termsShown = engine::now();
  run(bridge->openAddress(StaticUrlPatterns::about::terms()));
}

Element AccountForm::entry(const std::string& label, const std::string& rule, bool isPassword) const {
  return make<TextEntry>(
      {.text = isPassword ? props.password : props.name,
       .placeholder = rule.empty() ? label : label + " (" + rule + ")",
       .title = label,
       .description = rule,
       .isPassword = isPassword,
       .onTyped = isPassword ? props.onPassword : props.onName,
       .attributes = {Size = {WHOLE, 90}, SelectDown = isPassword ? props.buttonBox : props.passwordBox,
                      Ref = isPassword ? props.passwordBox : props.nameBox}});
}

Element AccountForm::render() {
  constexpr double TOP = 250, LEFT_WIDTH = 780, RIGHT = 900;
  const Vector2 safe = TITLE_SAFE.size();
  const Element terms = TextLabel({look(type::CAPTION, colors::QUIET_TEXT), Text = text("Shell.ToSInfoLinkPhrase"),
                                   TextXAlignment = Align::Start, TextYAlignment = Align::Start, TextWrap = true,
                                   Position = {16, 760}, Size = {LEFT_WIDTH, 160}});
  const Element buttons = Row(
      {Gap = 10, Size = {WHOLE, 64}},
      {{"Submit", make<ShellButton>({.text = props.button,
                                     .size = {376, 64},
                                     .onPress = props.onSubmit,
                                     .attributes = {Ref = props.buttonBox}})},
       {"Terms",
        make<ShellButton>({.text = text("Shell.ToSPhrase"), .size = {270, 64}, .onPress = [this] { showTerms(); }})}});
  const Element fields = Column({Gap = 36, Position = {RIGHT, TOP}, Size = {safe.x - RIGHT, 400}},
                                {{"Name", entry(text("Shell.UsernameWord"), props.nameRule, false)},
                                 {"Password", entry(text("Shell.PasswordWord"), props.passwordRule, true)},
                                 {"Buttons", buttons}});
  const Element description = make<ScrollingText>(
      {.text = props.description, .type = type::TEXT, .attributes = {Position = {16, TOP}, Size = {LEFT_WIDTH, 440}}});
  const Element divider = Frame({Position = {RIGHT - 52, TOP}, Size = {2, 660}, BackgroundColor = colors::BUTTON});
  const Element waiting =
      Frame({Position = {-TITLE_SAFE.min.x, -TITLE_SAFE.min.y}, Size = {SCREEN_SIZE.x, SCREEN_SIZE.y}},
            {{"Shade", Frame({wholeScreen(), BackgroundColor = colors::SHADE})}, {"Spinner", make<Spinner>({})}});
  return make<TitledScreen>({.title = props.title,
                             .isOnTop = props.isOnTop,
                             .children = {{"Form", make<gamepad::Section>({.isFocused = !props.isWaiting,
                                                                           .start = props.nameBox,
                                                                           .children = {{"Description", description},
                                                                                        {"TermsInfo", terms},
                                                                                        {"Divider", divider},
                                                                                        {"Fields", fields}}})},
                                          {"Waiting", props.isWaiting ? waiting : nothing}}});
}

}  // namespace shell
