#include "app/sign_in/LoginView.h"

#include <cmath>

#include "app/frame/Pages.h"
#include "app/reports/counters.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "common/account/EventStreamConstants.h"
#include "common/account/actions.h"
#include "common/configuration/Features.h"
#include "common/events/StorageKeys.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Editing.h"
#include "engine/input/Input.h"
#include "engine/input/Selection.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/inputs/GenericTextBox.h"
#include "widgets/inputs/PasswordBox.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

const PageEntry LOGIN(AppPage::Login, [](const PageInfo&) {
  return flags::UniAppLoginUIEnabled() ? InTheme("dark", make<LoginView>({})) : nothing;
});

engine::Host& host() { return engine::current().host(); }
engine::InputService& input() { return engine::current().input(); }

const std::string CREDENTIAL(toText(LocalStorageKey::CredentialValue));

std::string typedIn(const ObjectRef& field) { return field ? field->get(Text) : ""; }

}  // namespace

void LoginView::mapState(const kelta::State& store, Props& props) { props.currentPage = getCurrentPage(store).name; }

void LoginView::init() {
  events::screenLoaded(service<Analytics>().EventStream, words::Context::LoginScreen);
  const auto hear = [this](const Input& pressed, bool) {
    if (props.currentPage != AppPage::Login) return;
    if (pressed.kind == InputKind::Key && pressed.state == InputState::Begin) press(pressed.key);
    steer(pressed);
  };
  listen(input().began, hear);
  listen(input().changed, hear);
  if (!flags::EnableCredentialManagerIntegration()) return;
  keep(host().memory.bind(std::string(toText(MemStorageKeys::AutoFillCredentials)),
                          [this](const std::string& value) { takeOver(value); }));
}

void LoginView::report(std::string_view button) const {
  events::buttonClick(service<Analytics>().EventStream, words::Context::LoginScreen, button);
}

void LoginView::releaseFocus() const {
  const ObjectRef focused = input().focusedBox();
  if (focused && (focused == _name || focused == _password)) input().release();
}

// In the ring of what can be selected, from where the person is.
ObjectRef LoginView::neighbour(bool isAbove) const {
  const ObjectRef focused = input().focusedBox(), now = focused ? focused : engine::current().selection().get();
  const ObjectRef next = now ? now->get(isAbove ? SelectUp : SelectDown) : ObjectRef();
  return next ? next : _name;
}

// The gamepad goes on from what is selected. Its first push finds nothing, and leads on from the field with the focus.
void LoginView::steer(const Input& push) {
  constexpr double FAR = 0.5;
  engine::Selection& selection = engine::current().selection();
  const double up = push.key == KeyCode::DPadUp        ? 1
                    : push.key == KeyCode::DPadDown    ? -1
                    : push.key == KeyCode::Thumbstick1 ? push.position.y
                                                       : 0;
  if (std::abs(up) <= FAR || selection.get()) return;
  const ObjectRef next = neighbour(up > 0);
  releaseFocus();
  selection.set(next);
}

// Tab goes down the page, with Shift up, and passes over the button while it can't be pressed.
void LoginView::press(KeyCode key) {
  engine::Selection& selection = engine::current().selection();
  const bool isOnForgot = selection.get() && selection.get() == _forgot;
  if (key == KeyCode::Return) {
    if (isOnForgot) return forgot();
    if (state.canLogIn) return logIn(true);
    if (_name && _password) input().focus(typedIn(_name).empty() ? *_name : *_password);  // what is still missing
    return;
  }
  if (key != KeyCode::Tab) return;
  const bool isBack = input().held(KeyCode::Shift);
  ObjectRef next = neighbour(isBack);
  if (next == _button && !state.canLogIn) next = isBack ? _password : _forgot;
  if (!next) return;
  releaseFocus();
  const bool isField = next == _name || next == _password;
  isField ? input().editing().beginSelected(*next) : selection.set(next);
}

void LoginView::follow(Object& field) {
  std::string typed = field.get(Text);
  if (std::erase(typed, '\t') > 0) return field.set({Text = typed});  // comes back here without them
  setState([&](LoginViewState& now) {
    now.canLogIn = !typedIn(_name).empty() && !typedIn(_password).empty();
    if (!typed.empty()) now.errorKey = "";
  });
}

void LoginView::logIn(bool byButton) {
  if (!state.canLogIn || _isBusy) return;
  if (byButton) report(words::Button::LogIn);
  _isBusy = true;
  setState(&LoginViewState::isLoginInProgress, true);
  run(attempt({}));
}

Promise<Done> LoginView::attempt(std::optional<CaptchaData> captcha) {
  const std::string cvalue = typedIn(_name), password = typedIn(_password);
  releaseFocus();
  const auto onCaptcha = whileThere(*this, [this](bool success, const std::optional<CaptchaData>& solved) {
    if (success) return run(attempt(solved));
    _isBusy = false;
    setState(&LoginViewState::isLoginInProgress, false);
  });
  try {
    const BackNavigationLock locked(service<kelta::Store>());
    const LoginResult result =
        co_await dispatch(thunks::Login, service<Networking>(),
                          LoginAttempt{cvalue, password, state.forceLoginByUsername, captcha, onCaptcha});
    host().storage.set(CREDENTIAL, cvalue);
    guarded([] { host().storage.flush(); });  // a device that can't store it lets people in all the same
    handOver(cvalue, password);
    if (result.hasTwoStepData()) {
      reportEphemeralCounter(AppLoginCounterNames::FailureTwoStepVerification);
      dispatch(actions::SetLoginResult{result});
      _isBusy = false;
      setState(&LoginViewState::isLoginInProgress, false);
    } else {
      reportEphemeralCounter(AppLoginCounterNames::Success);
    }
    result.hasTwoStepData() ? dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::TwoStep}, true)
                            : (void)dispatch(thunks::LaunchAppParallel);
  } catch (const LoginFailure& failure) {
    fail(failure);
  }
  co_return Done{};
}

void LoginView::fail(const LoginFailure& failure) {
  using enum LoginErrorCodes;
  reportEphemeralCounter(AppLoginCounterNames::Failure);
  reportEphemeralCounter(
      counterOfFailedLogin(failure.errorCode.value_or(static_cast<LoginErrorCodes>(-1)), failure.status));
  const auto is = [&](auto... codes) { return ((failure.errorCode == codes) || ...); };
  const bool needsName = is(MoreThanOneUsername, AccountNotVerified);
  _isBusy = is(Captcha);  // its page calls back
  setState([&](LoginViewState& now) {
    now.isLoginInProgress = _isBusy;
    now.forceLoginByUsername |= needsName;
  });
  if (needsName && _name) _name->set({Text = ""});
  if ((needsName || is(IncorrectCValueOrPassword, CValueAndPasswordRequired, AccountLocked)) && _password) {
    _password->set({Text = ""});
    input().focus(needsName ? *_name : *_password);
  }
  setState(&LoginViewState::errorKey, failure.errorKey);
}

// The host keeps them, if the person wants that, and gives them back another time.
void LoginView::handOver(const std::string& cvalue, const std::string& password) const {
  if (!flags::EnableCredentialManagerIntegration()) return;
  const Json credentials = Json::record({{"cvalue", cvalue}, {"password", password}, {"authType", "login"}});
  host().memory.set(std::string(toText(MemStorageKeys::AuthenticatedCredentials)), credentials.dump());
}

void LoginView::takeOver(const std::string& credentials) {
  if (props.currentPage != AppPage::Login || _isBusy || !_name || !_password) return;
  try {
    const Json record = Json::parse(credentials);
    if (const auto cvalue = record["cvalue"].text()) _name->set({Text = *cvalue});
    if (const auto password = record["password"].text()) _password->set({Text = *password});
  } catch (const JsonError&) {
  }
}

void LoginView::forgot() {
  if (_isBusy) return;
  releaseFocus();
  report(words::Button::ForgotPassword);
  dispatch(thunks::NavigateDown,
           webPage(Url().BASE_URL + "login/forgot-password-or-username", "", TransitionAnimation::SlideInFromRight));
}

Element LoginView::renderForm() {
  constexpr double FIELD = 36;
  const Attributes field = {Size = {WHOLE, FIELD}};
  const Attributes change = {changed(Text) = [this](Object& box) { follow(box); }};
  const auto focused = [this](bool& hasReported, std::string_view name) {
    if (_isBusy) return input().release();
    engine::current().selection().set({});  // Return is meant for the field now
    later([] { showFocused(); });           // once the tap has ended where it began
    if (!std::exchange(hasReported, true)) {
      events::formInteraction(service<Analytics>().EventStream, words::Context::LoginScreen, name,
                              words::ActionType::Focus);
    }
  };
  const Element name = widgets::GenericTextBox(
      theme().BackgroundUIContrast,
      {Ref = _name, SelectUp = _forgot, SelectDown = _password, change, Text = host().storage.get(CREDENTIAL),
       Padding = {10, 7}, TextInputType = TextInput::NoSuggestions, ReturnKeyType = ReturnKey::Next,
       PlaceholderText = text(state.forceLoginByUsername ? "Authentication.Login.Label.Username"
                                                         : "Authentication.Login.Label.UsernameEmailPhone"),
       GainedFocus = [=, this] { focused(_hasReportedName, words::Field::Username); },
       ReturnPressed =
           [this] {
             if (_password) input().focus(*_password);
           },
       Attached =
           [this] {
             if (std::exchange(_hasFocused, true) || flags::UniLogInDisableAutoFocus()) return;
             later([this] {
               if (_name) input().focus(*_name);
             });
           }},
      field);
  const Element password = make<widgets::PasswordBox>(
      {.fill = theme().BackgroundUIContrast,
       .onToggleCallback =
           [this](bool wasHidden) { report(wasHidden ? words::Button::ShowPassword : words::Button::HidePassword); },
       .input = {Ref = _password, SelectUp = _name, SelectDown = _button, change,
                 PlaceholderText = text("CommonUI.Messages.Label.Password"), ReturnKeyType = ReturnKey::Done,
                 GainedFocus = [=, this] { focused(_hasReportedPassword, words::Field::Password); },
                 ReturnPressed =
                     [this] {
                       releaseFocus();
                       logIn(false);
                     }},
       .attributes = field});
  const Element error =
      TextLabel({textLook(font().Footer, theme().Alert), Text = state.errorKey.empty() ? "" : text(state.errorKey),
                 TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y, MinSize = {0, 30}});
  const Element button = make<widgets::GenericTextButton>(
      {.themeSettings = widgets::SystemPrimaryButtonRetheme(),
       .text = text("Authentication.Login.Action.LogInCapitalized"),
       .isDisabled = !state.canLogIn,
       .isLoading = state.isLoginInProgress,
       .onActivated = [this] { logIn(true); },
       .attributes = {Ref = _button, SelectUp = _password, SelectDown = _forgot, Size = {WHOLE, 48}}});
  return Column(
      {Size = {WHOLE - 40, 0}, FitContent = Axis::Y, MaxSize = {360, 10000}},
      {{"Name", name}, {"Gap", Frame({Size = {0, 30}})}, {"Password", password}, {"Error", error}, {"LogIn", button}});
}

Element LoginView::render() {
  const Element forgotten =
      TextButton({Ref = _forgot, SelectUp = _button, SelectDown = _name,
                  textLook(font().CaptionHeader, theme().TextEmphasis), FitContent = Axis::XY, Padding = {0, 12},
                  Text = text("Authentication.Login.Action.ForgotPasswordOrUsernameQuestionCapitalized"),
                  Activated = [this] { forgot(); }});
  return make<LogoWithContentsLayout>(
      {.contents = Column({HorizontalAlignment = Align::Center}, {{"Form", renderForm()}, {"Forgot", forgotten}}),
       .topButtonEnabled = !state.isLoginInProgress,
       .topButtonActivatedTracking = [this] { report(words::Button::DismissCornerX); }});
}

}  // namespace app
