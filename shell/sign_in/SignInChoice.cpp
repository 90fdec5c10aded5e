#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Section.h"
#include "shell/account/slices.h"
#include "shell/elements/Arriving.h"
#include "shell/elements/ShellButton.h"
#include "shell/look/sounds.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/backHint.h"

namespace shell {

using namespace vuxel;

namespace {

struct SignInChoiceProps {
  bool isOnTop = false;
  std::string gamertag = {};  // from the store
  bool operator==(const SignInChoiceProps&) const = default;
};

// For a gamertag that has no account of the site yet.
class SignInChoice : public Component<SignInChoiceProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.gamertag = store[slices::Gamer].gamertag; }

 private:
  Element button(const std::string& words, double width, Screen screen, double bottom, const ObjectRef& slot) {
    const auto open = [this, screen] {
      play(Sound::ButtonPress);
      dispatch(actions::OpenScreen{{.screen = screen}});
    };
    return make<ShellButton>({.text = words,
                              .size = {width, 72},
                              .onPress = open,
                              .attributes = {Padding = {32, 0}, At = {HALF, WHOLE - bottom}, Ref = slot}});
  }

  Element render() override {
    const auto leave = [] {
      if (const auto& user = engine::current().host().console.user) user->leave();
    };
    const std::string playAs = text("Shell.PlayAsPhrase", {{"gamertag", props.gamertag}});
    const Element buttons =
        Frame({Size = WHOLE}, {{"SignUp", button(playAs, 200, Screen::SetCredentials, 230, _first)},
                               {"SignIn", button(text("Shell.SignInPhrase"), 200, Screen::LinkAccount, 130, {})}});
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonB, leave}},
         .start = _first,
         .children = {{"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/SplashLogo.png",
                                           Size = {720, 300}, At = HALF})},
                      {"Back", backHint(text("Shell.BackWord"), {Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y}})},
                      {"Buttons", make<Arriving>({.isSeen = context<ScreenPlace>().isSeen,
                                                  .slides = false,
                                                  .children = {{"Inside", buttons}}})}}});
  }

  const ObjectRef _first = ObjectRef::slot();
};

const ScreenRegistration SIGN_IN{
    Screen::SignIn,
    {.make = [](const Route&, bool isOnTop) { return make<SignInChoice>({.isOnTop = isOnTop}); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "SignInScreen"}};
         }}};

}  // namespace

}  // namespace shell
