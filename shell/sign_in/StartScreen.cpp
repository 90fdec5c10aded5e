#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Section.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/account/Account.h"
#include "shell/account/accounts.h"
#include "shell/elements/ButtonHint.h"
#include "shell/elements/Spinner.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"
#include "shell/panels/messages.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr int MOST_GAMEPADS = 4;

struct StartScreenProps {
  bool isOnTop = false;
  bool operator==(const StartScreenProps&) const = default;
};

struct StartScreenState {
  bool isHeld = false;  // the A button
  bool isSigningIn = false;
  bool operator==(const StartScreenState&) const = default;
};

class StartScreen : public Component<StartScreenProps, StartScreenState> {
  void init() override {
    auto& input = engine::current().input();
    const auto hold = [this](const Input& button, bool isHeld) {
      if (button.key == KeyCode::ButtonA && button.gamepad <= MOST_GAMEPADS)
        setState(&StartScreenState::isHeld, isHeld && props.isOnTop);
    };
    listen(input.began, [hold](const Input& button, bool) { hold(button, true); });
    listen(input.ended, [hold](const Input& button, bool) { hold(button, false); });
  }

  Promise<Done> start(int gamepad, bool withAnotherAccount) {
    const auto busy = _busy.enter();
    if (!busy || gamepad > MOST_GAMEPADS) co_return Done{};
    play(Sound::ButtonPress);
    if (withAnotherAccount) {
      const auto bridge = engine::current().host().console.bridge;
      if (!bridge) co_return Done{};
      const Result<int> picked = co_await bridge->pickAccount(gamepad).outcome();
      const int result = picked.isSuccess() ? picked.unwrap() : accounts::FAILED;
      if (result == accounts::FAILED) co_await tell(service<kelta::Store>(), registrationError(result));
      if (result != accounts::OK) co_return Done{};
    }
    setState(&StartScreenState::isSigningIn, true);
    const std::shared_ptr<void> signingIn(nullptr,  // also when whoever it is leaves meanwhile
                                          [this](void*) { setState(&StartScreenState::isSigningIn, false); });
    co_await signIn(gamepad);
    co_return Done{};
  }

  Promise<Done> signIn(int gamepad) {
    kelta::Store& store = service<kelta::Store>();
    Session& session = service<Session>();
    const int registered = co_await accounts::registerUser(session, gamepad);
    if (registered != accounts::OK) {
      co_await tell(store, registrationError(registered));
      co_return Done{};
    }
    const int linked = co_await accounts::hasLinked(session);
    if (linked == accounts::UNLINKED) {
      engine::current().host().analytics.counter("Xbox_SignUp_Start", 1);
      dispatch(actions::OpenScreen{{.screen = Screen::SignIn}});
      co_return Done{};
    }
    const int result = linked == accounts::OK ? co_await service<Account>().logIn() : linked;
    if (result == accounts::WITHOUT_PASSWORD) {
      dispatch(actions::OpenScreen{{.screen = Screen::SetCredentials, .error = result}});
    } else if (result != accounts::OK) {
      co_await tell(store, accountError(result));
    }
    co_return Done{};
  }

  // "Press {Button_A} to Start", with the button's picture in its place.
  Children prompt(const Binding<double>& clearness) const {
    const std::string words = text("Shell.EngagementHint");
    const std::size_t open = words.find('{'), close = words.find('}');
    const auto part = [&](const std::string& piece) {
      return TextLabel({look(type::TEXT, state.isHeld ? colors::OFF_TEXT : colors::TEXT), Text = piece, Size = {0, 58},
                        FitContent = Axis::X, TextTransparency = clearness});
    };
    return {{"Before", part(words.substr(0, open))},
            {"A", ImageLabel({Image = "kvrasset://textures/ui/Shell/ButtonIcons/AButton.png", Size = 58,
                              ImageTransparency = clearness})},
            {"After", part(close == std::string::npos ? "" : words.substr(close + 1))}};
  }

  Element render() override {
    constexpr double LOGO_TOP = 282, SPINNER_BELOW = 415;
    const Binding<double>& clearness = _clearness.to(state.isSigningIn ? 1 : 0);
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop && !state.isSigningIn,
         .keys = {{KeyCode::ButtonA, [this](const Input& input) { run(start(input.gamepad, false)); }},
                  {KeyCode::ButtonX, [this](const Input& input) { run(start(input.gamepad, true)); }}},
         .children = {
             {"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/SplashLogo.png", Size = {720, 300},
                                  Position = {HALF - 360, LOGO_TOP}})},
             {"Prompt",
              Row({FitContent = Axis::X, Size = {0, 58}, At = {HALF, 0.72 * WHOLE}, VerticalAlignment = Align::Center},
                  prompt(clearness))},
             {"Spinner",
              state.isSigningIn
                  ? make<Spinner>({.attributes = {At = {HALF, 0}, Position = {HALF, LOGO_TOP + SPINNER_BELOW - 50}}})
                  : nothing},
             {"Switch", Frame({Size = WHOLE, Transparency = clearness},
                              {{"Hint", make<ButtonHint>({.key = KeyCode::ButtonX,
                                                          .text = text("Shell.SwitchAccountHint"),
                                                          .attributes = {At = {WHOLE - 100, WHOLE - 40}}})}})}}});
  }

  Busy _busy;
  vello::Animated _clearness{motions::PANEL};  // of what stands there while nobody signs in
};

const ScreenRegistration START{
    Screen::Start,
    {.make = [](const Route&, bool isOnTop) { return make<StartScreen>({.isOnTop = isOnTop}); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "EngagementScreen"}};
         }}};

}  // namespace

}  // namespace shell
