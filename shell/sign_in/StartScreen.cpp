#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/account/Session.h"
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
  Promise<Done> signIn(int gamepad) {
    constexpr int UNLINKED = 2, WITHOUT_PASSWORD = 15;
    const auto busy = _signingIn.enter();
    if (!busy) co_return Done{};
    const auto [bridge, user, friends] = engine::current().host().console;
    co_await user->registerUser(gamepad);
    const int linked = co_await bridge->hasLinked();
    if (linked == UNLINKED) {
      dispatch(actions::OpenScreen{{.screen = Screen::SignIn}});
      co_return Done{};
    }
    const engine::ConsoleLogIn logIn = co_await bridge->logIn();
    if (logIn.result == WITHOUT_PASSWORD) {
      dispatch(actions::OpenScreen{{.screen = Screen::SetCredentials}});
    } else if (logIn.result != 0) {
      co_await tell(service<kelta::Store>(), logInError(logIn.result));
    } else {
      service<Account>().enter(logIn.player.id, logIn.player.under13);
    }
    co_return Done{};
  }
  Element render() override {
    const auto start = [this] { run(signIn(1)); };
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonA, start}},
         .children = {
             {"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/SplashLogo.png", Size = {720, 300},
                                  At = {HALF, 0.4 * WHOLE}})},
             {"Prompt",
              Row({Gap = 14, FitContent = Axis::X, Size = {0, 58}, At = {HALF, 0.72 * WHOLE},
                   VerticalAlignment = Align::Center},
                  {{"Before",
                    TextLabel({look(type::TEXT, colors::TEXT), Text = "Press", Size = {0, 58}, FitContent = Axis::X})},
                   {"A", ImageLabel({Image = "kvrasset://textures/ui/Shell/ButtonIcons/AButton.png", Size = 58})},
                   {"After", TextLabel({look(type::TEXT, colors::TEXT), Text = "to Start", Size = {0, 58},
                                        FitContent = Axis::X})}})},
             {"Switch", Frame({At = {WHOLE - 100, WHOLE - 40}, Size = {500, 83}},
                              {{"Hint", make<ButtonHint>(
                                            {.key = KeyCode::ButtonX, .text = text("Shell.SwitchAccountHint")})}})}}});
  }

  Busy _signingIn;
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
