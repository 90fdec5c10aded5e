#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/input/Selection.h"
#include "shell/account/Account.h"
#include "shell/account/accounts.h"
#include "shell/account/requests.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/sign_in/AccountForm.h"

namespace shell {

using namespace vuxel;

namespace {

struct SetCredentialsProps {
  bool isOnTop = false, isSignUp = true;
  bool operator==(const SetCredentialsProps&) const = default;
};

struct SetCredentialsState {
  std::string name, password;
  bool isWaiting = false;  // for what the site thinks of them
  bool operator==(const SetCredentialsState&) const = default;
};

// Makes an account, or gives one that the console has made its name and password. The site judges both as soon as they
// are typed.
class SetCredentials : public Component<SetCredentialsProps, SetCredentialsState> {
  struct Entry {
    ObjectRef box = ObjectRef::slot();
    std::optional<bool> isValid = false;  // nothing: the site has not answered
    Newest turns;                         // a verdict on an older text counts for nothing
  };

  void select(const ObjectRef& box) const {
    if (props.isOnTop) engine::current().selection().set(box);
  }

  void typed(Entry& entry, std::string SetCredentialsState::*field, const std::string& words) {
    setState(field, words);
    entry.isValid = false;
    if (words.empty()) {
      entry.turns.drop();
      select(entry.box);
    } else {
      run(judge(entry, false));
    }
  }

  Promise<Done> judge(Entry& entry, bool isQuiet) {
    const bool isName = &entry == &_name;
    const auto turn = entry.turns.begin();
    std::shared_ptr<void> judging(nullptr, [this](void*) { --_judged; });
    ++_judged;
    const Networking& networking = service<Networking>();
    const Result<Verdict> answer = co_await (isName ? requests::CheckUsername(networking, state.name)
                                                    : requests::CheckPassword(networking, state.name, state.password))
                                       .outcome();
    if (!turn.isCurrent()) co_return Done{};
    const Verdict verdict = answer.isSuccess() ? answer.unwrap() : Verdict();
    entry.isValid = verdict.isValid;
    if (entry.isValid == true) {
      if (isName && !state.password.empty()) {
        co_await judge(_password, false);
      } else {
        select(isName ? _password.box : state.name.empty() ? _name.box : _button);
      }
      co_return Done{};
    }
    judging = nullptr;
    if (entry.isValid == false && isQuiet) co_return Done{};
    const Message& message = isName ? messages::INVALID_USERNAME : messages::INVALID_PASSWORD;
    const bool hasReason = entry.isValid == false && !verdict.reason.empty();
    co_await tell(service<kelta::Store>(), hasReason ? message : messages::DEFAULT_ERROR, {}, verdict.reason);
    engine::current().selection().set(entry.box);
    co_return Done{};
  }

  Promise<Done> submit() {
    const auto busy = _busy.enter();
    if (!busy) co_return Done{};
    play(Sound::ButtonPress);
    if (_judged == 0) {
      for (Entry* const entry : {&_name, &_password})
        if (!entry->isValid) run(judge(*entry, true));
    }
    setState(&SetCredentialsState::isWaiting, _judged > 0);
    while (_judged > 0) co_await nextFrame();
    setState(&SetCredentialsState::isWaiting, false);

    kelta::Store& store = service<kelta::Store>();
    if (_name.isValid == true && _password.isValid == true) {
      std::shared_ptr<void> waiting = showWaiting(store);
      const int result = co_await send();
      waiting = nullptr;
      if (result != accounts::OK) co_await tell(store, accountError(result));
    } else {
      const bool isRefused = _name.isValid == false || _password.isValid == false;
      co_await tell(store, isRefused ? messages::NOTHING_ENTERED : messages::NO_CONNECTION);
    }
    co_return Done{};
  }

  Promise<int> send() {
    Session& session = service<Session>();
    int result = co_await accounts::hasLinked(session);
    if (result == accounts::OK) {
      result = co_await accounts::setCredentials(session, state.name, state.password);
      const bool mayBeSet = result == accounts::FAILED;  // then they have a password, and get in
      if (mayBeSet && co_await service<Account>().logIn() == accounts::OK) co_return accounts::OK;
    } else if (result == accounts::UNLINKED) {
      result = co_await accounts::signUp(session, state.name, state.password);
    }
    if (result == accounts::OK) result = co_await service<Account>().logIn();
    co_return result;
  }

  Element render() override {
    const auto words = [this](const char* signUp, const char* set) { return text(props.isSignUp ? signUp : set); };
    return make<AccountForm>(
        {.title = words("Shell.SignUpTitle", "Shell.SetCredentialsTitle"),
         .description = words("Shell.SignUpPhrase", "Shell.SetCredentialsPhrase"),
         .button = words("Shell.SignUpWord", "Shell.SetCredentialsWord"),
         .name = state.name,
         .password = state.password,
         .nameRule = text("Shell.UsernameRulePhrase"),
         .passwordRule = text("Shell.PasswordRulePhrase"),
         .isOnTop = props.isOnTop,
         .isWaiting = state.isWaiting,
         .nameBox = _name.box,
         .passwordBox = _password.box,
         .buttonBox = _button,
         .onName = [this](const std::string& name) { typed(_name, &SetCredentialsState::name, name); },
         .onPassword = [this](const std::string& it) { typed(_password, &SetCredentialsState::password, it); },
         .onSubmit = [this] { run(submit()); }});
  }

  Entry _name, _password;
  const ObjectRef _button = ObjectRef::slot();
  int _judged = 0;  // verdicts that are under way
  Busy _busy;
};

const ScreenRegistration SET_CREDENTIALS{
    Screen::SetCredentials,
    {.make =
         [](const Route& route, bool isOnTop) {
           return make<SetCredentials>({.isOnTop = isOnTop, .isSignUp = route.error != accounts::WITHOUT_PASSWORD});
         },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "SetAccountCredentialsScreen"}};
         }}};

}  // namespace

}  // namespace shell
