#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/input/Selection.h"
#include "shell/account/Account.h"
#include "shell/account/accounts.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/sign_in/AccountForm.h"

namespace shell {

using namespace vuxel;

namespace {

struct LinkAccountProps {
  bool isOnTop = false;
  bool operator==(const LinkAccountProps&) const = default;
};

struct LinkAccountState {
  std::string name, password;
  bool operator==(const LinkAccountState&) const = default;
};

class LinkAccount : public Component<LinkAccountProps, LinkAccountState> {
  static void select(const ObjectRef& box) { engine::current().selection().set(box); }

  Promise<Done> submit() {
    const auto busy = _busy.enter();
    if (!busy) co_return Done{};
    play(Sound::ButtonPress);
    kelta::Store& store = service<kelta::Store>();
    if (state.name.empty() || state.password.empty()) {
      co_await tell(store, messages::NOTHING_ENTERED);
      co_return Done{};
    }
    std::shared_ptr<void> waiting = showWaiting(store);
    const bool isLinked = _linked == state.name;  // by an earlier try, whose log-in failed
    int result = isLinked ? accounts::OK : co_await accounts::link(service<Session>(), state.name, state.password);
    if (result == accounts::OK) {
      _linked = state.name;
      result = co_await service<Account>().logIn();
    }
    waiting = nullptr;
    if (result != accounts::OK) co_await tell(store, accountError(result));
    co_return Done{};
  }

  Element render() override {
    const auto named = [this](const std::string& name) {
      setState(&LinkAccountState::name, name);
      select(name.empty() ? _name : _password);
    };
    const auto typed = [this](const std::string& password) {
      setState(&LinkAccountState::password, password);
      select(password.empty() ? _password : _button);
    };
    return make<AccountForm>({.title = text("Shell.LinkAccountTitle"),
                              .description = text("Shell.LinkAccountPhrase"),
                              .button = text("Shell.SignInPhrase"),
                              .name = state.name,
                              .password = state.password,
                              .isOnTop = props.isOnTop,
                              .nameBox = _name,
                              .passwordBox = _password,
                              .buttonBox = _button,
                              .onName = named,
                              .onPassword = typed,
                              .onSubmit = [this] { run(submit()); }});
  }

  const ObjectRef _name = ObjectRef::slot(), _password = ObjectRef::slot(), _button = ObjectRef::slot();
  std::string _linked;  // the account's name
  Busy _busy;
};

const ScreenRegistration LINK_ACCOUNT{
    Screen::LinkAccount,
    {.make = [](const Route&, bool isOnTop) { return make<LinkAccount>({.isOnTop = isOnTop}); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "LinkAccountScreen"}};
         }}};

}  // namespace

}  // namespace shell
