#include "common/account/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/account/accounts.h"
#include "shell/account/slices.h"
#include "shell/elements/ShellButton.h"
#include "shell/packages/slices.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/TitledScreen.h"
#include "shell/settings/GameplayPanel.h"

namespace shell {

using namespace vuxel;

namespace {

struct AccountScreenProps {
  bool isOnTop = false;
  int error = 0;             // of the error that led there
  Gamer gamer = {};          // from the store
  std::string picture = {};  // of how they look
  bool operator==(const AccountScreenProps&) const = default;
};

class AccountScreen : public Component<AccountScreenProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    if (store[slices::LocalUserId].empty()) return;  // it goes with the user
    props.gamer = store[slices::Gamer];
    props.picture = store[slices::Packages].picture;
  }

 private:
  Promise<Done> unlink() {
    const auto busy = _busy.enter();
    if (!busy) co_return Done{};
    play(Sound::ButtonPress);
    kelta::Store& store = service<kelta::Store>();
    const auto button =
        co_await ask(store, {.title = "Shell.UnlinkTitle",
                             .text = "Shell.UnlinkPhrase",
                             .buttons = {"Shell.ConfirmWord", "Shell.CancelWord"},
                             .firstButton = 1,
                             .picture = "kvrasset://textures/ui/Shell/Icons/ErrorIconLargeCopy@1080.png",
                             .pictureSize = {321, 264},
                             .sound = Sound::Error,
                             .report = {{"WidgetName", "UnlinkAccountOverlay"}, {"Title", "Shell.UnlinkTitle"}}});
    if (button != 0) co_return Done{};
    std::shared_ptr<void> waiting = showWaiting(store);
    const int result = co_await accounts::unlink(service<Session>());
    waiting = nullptr;
    if (result != accounts::OK) co_await tell(store, accountError(result));
    co_return Done{};
  }

  static Element person(const Element& picture, const std::string& name) {
    constexpr double SIZE = 300;
    return Column({Gap = 16, Size = {SIZE, 0}, FitContent = Axis::Y},
                  {{"Picture", Frame({Size = SIZE, BackgroundColor = colors::TILE}, {{"Inside", picture}})},
                   {"Name", TextLabel({fittingLook(type::DESCRIPTION, colors::TEXT), Text = name, TextEllipsis = true,
                                       Size = {WHOLE, 44}})}});
  }

  Element render() override {
    constexpr double TOP = 230, HALF_WIDTH = 800, RIGHT = 900;
    const Element people = Row(
        {Gap = 48, At = {HALF, 0}, VerticalAlignment = Align::Center},
        {{"Gamer", person(ImageLabel({Image = "kvrapp://xbox/localgamerpic", Size = WHOLE}), props.gamer.gamertag)},
         {"Link", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/AccountLinkIcon.png", Size = 64})},
         {"Account",
          person(make<Picture>({.picture = {PictureKind::Address, props.picture}, .isAwaited = true, .keepsOld = true}),
                 props.gamer.accountName)}});
    const std::string linked =
        text("Shell.LinkedAsPhrase", {{"gamertag", props.gamer.gamertag}, {"accountName", props.gamer.accountName}});
    const Element linking =
        Frame({Position = {16, TOP}, Size = {HALF_WIDTH, 720}},
              {{"People", people},
               {"Linked", TextLabel({fittingLook(type::DESCRIPTION, colors::TEXT), Text = linked, TextWrap = true,
                                     Position = {0, 400}, Size = {WHOLE, 120}})},
               {"Unlink", make<ShellButton>({.text = text("Shell.UnlinkGamerTagWord"),
                                             .size = {320, 80},
                                             .onPress = [this] { run(unlink()); },
                                             .attributes = {At = {HALF, 0}, Position = {HALF, 560},
                                                            SelectRight = _gameplay, Ref = _unlink}})}});
    return make<TitledScreen>(
        {.title = text("Shell.AccountSettingsTitle"),
         .isOnTop = props.isOnTop,
         .start = props.error == 0 ? _unlink : ObjectRef(),  // else at what caused it
         .children = {
             {"Linking", linking},
             {"Divider", Frame({Position = {RIGHT - 40, TOP}, Size = {2, 700}, BackgroundColor = colors::BUTTON})},
             {"Gameplay", make<GameplayPanel>({.isOnTop = props.isOnTop,
                                               .error = props.error,
                                               .first = _gameplay,
                                               .attributes = {Position = {RIGHT, TOP}, Size = {820, 800}}})}}});
  }

  const ObjectRef _unlink = ObjectRef::slot(), _gameplay = ObjectRef::slot();
  Busy _busy;
};

const ScreenRegistration ACCOUNT{
    Screen::Account,
    {.make = [](const Route& route,
                bool isOnTop) { return make<AccountScreen>({.isOnTop = isOnTop, .error = route.error}); },
     .name = [](const kelta::State&, const Route&) { return text("Shell.AccountSettingsTitle"); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "UnlinkAccountScreen"}};
         }}};

}  // namespace

}  // namespace shell
