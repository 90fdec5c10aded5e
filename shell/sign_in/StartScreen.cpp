#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/account/Account.h"
#include "shell/account/actions.h"
#include "shell/elements/ButtonHint.h"
#include "shell/look/Look.h"
#include "shell/panels/messages.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

struct StartScreenProps {
  bool isOnTop = false;
  bool operator==(const StartScreenProps&) const = default;
};

class StartScreen : public Component<StartScreenProps> {
  Promise<Done> pickAccount(int gamepad) {
    const auto& bridge = engine::current().host().console.bridge;
    const auto busy = _signingIn.enter();
    if (!bridge || !busy) co_return Done{};
    const int picked = co_await orFailed(bridge->pickAccount(gamepad));
    if (picked == FAILED) co_await tell(service<kelta::Store>(), registrationError(FAILED));
    if (picked == 0) co_await signIn(gamepad);
    co_return Done{};
  }
  Promise<Done> start(int gamepad) {
    const auto busy = _signingIn.enter();
    if (busy) co_await signIn(gamepad);
    co_return Done{};
  }

  void init() override {  // a late answer signs nobody in who has left meanwhile
    if (const auto& user = engine::current().host().console.user)
      listen(user->signedOut, [this](int) { _turns.drop(); });
  }

  Promise<Done> signIn(int gamepad) {
    constexpr int UNLINKED = 2, WITHOUT_PASSWORD = 15;
    kelta::Store& store = service<kelta::Store>();
    const engine::Host& host = engine::current().host();
    const auto [bridge, user, friends] = host.console;
    if (!bridge || !user) {  // no console: whoever is there already
      service<Account>().enter(host.players.local.get().value_or(engine::LocalPlayer()));
      co_return Done{};
    }
    const auto turn = _turns.begin();
    if (const int result = co_await orFailed(user->registerUser(gamepad)); result != 0) {
      co_await tell(store, registrationError(result));
      co_return Done{};
    }
    dispatch(actions::SetGamer{user->displayName(), user->platformId()});
    const int linked = co_await orFailed(bridge->hasLinked());
    if (!turn.isCurrent()) co_return Done{};
    if (linked == UNLINKED) {
      dispatch(actions::OpenScreen{{.screen = Screen::SignIn}});
      co_return Done{};
    }
    const engine::ConsoleLogIn logIn = linked == 0 ? co_await logInTo(*bridge) : engine::ConsoleLogIn{linked, {}};
    if (!turn.isCurrent()) co_return Done{};
    if (logIn.result == WITHOUT_PASSWORD) {
      dispatch(actions::OpenScreen{{.screen = Screen::SetCredentials}});
    } else if (logIn.result != 0) {
      co_await tell(store, accountError(logIn.result));
    } else {
      service<Account>().enter(logIn.player);
    }
    co_return Done{};
  }
  static Promise<engine::ConsoleLogIn> logInTo(engine::ConsoleBridge& bridge) {
    try {
      co_return co_await bridge.logInRecord();
    } catch (const Failure&) {
      co_return engine::ConsoleLogIn{};
    }
  }
  static constexpr int FAILED = -1;
  static Promise<int> orFailed(Promise<int> call) {
    try {
      co_return co_await call;
    } catch (const Failure&) {
      co_return FAILED;
    }
  }

  // "Press {Button_A} to Start", with the button's picture in its place.
  Children prompt() {
    const std::string words = text("Shell.EngagementHint");
    const std::size_t open = words.find('{'), close = words.find('}');
    const auto part = [](const std::string& piece) {
      return TextLabel({look(type::TEXT, colors::TEXT), Text = piece, Size = {0, 58}, FitContent = Axis::X});
    };
    return {{"Before", part(words.substr(0, open))},
            {"A", ImageLabel({Image = "kvrasset://textures/ui/Shell/ButtonIcons/AButton.png", Size = 58})},
            {"After", part(close == std::string::npos ? "" : words.substr(close + 1))}};
  }

  Element render() override {
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonA, [this](const Input& input) { run(start(input.gamepad)); }},
                  {KeyCode::ButtonX, [this](const Input& input) { run(pickAccount(input.gamepad)); }}},
         .children = {{"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/SplashLogo.png",
                                           Size = {720, 300}, At = {HALF, 0.4 * WHOLE}})},
                      {"Prompt", Row({FitContent = Axis::X, Size = {0, 58}, At = {HALF, 0.72 * WHOLE},
                                      VerticalAlignment = Align::Center},
                                     prompt())},
                      {"Switch", make<ButtonHint>({.key = KeyCode::ButtonX,
                                                   .text = text("Shell.SwitchAccountHint"),
                                                   .attributes = {At = {WHOLE - 100, WHOLE - 40}}})}}});
  }

  Busy _signingIn;
  Newest _turns;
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
