#include "shell/account/Account.h"

#include "common/account/actions.h"
#include "common/events/ConnectionState.h"
#include "common/http/PerformFetch.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "common/session/lastSaves.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "shell/account/SessionSignals.h"
#include "shell/account/accounts.h"
#include "shell/account/actions.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/screens/actions.h"

namespace shell {

namespace {

Promise<Done> welcomeToCrossPlay(Session& session) {
  const auto bridge = engine::current().host().console.bridge;
  if (bridge && !co_await bridge->hasSeenCrossPlayWelcome()) co_await tell(session.store, messages::CROSS_PLAY_WELCOME);
  co_return Done{};
}

}  // namespace

SessionSignals& sessionSignals() { return engine::local<SessionSignals>(); }

Account::Account(Session& session) : _session(session) {
  const engine::Console& console = engine::current().host().console;
  if (console.user) listen(console.user->signedOut, [this](int reason) { run(leave(reason)); });
  if (!console.bridge) return;
  listen(console.bridge->gameJoined, [this](int result, const PlaceId&) {  // also before anybody is signed in
    if (result != 0) (void)tell(_session.store, joinError(result));
  });
}

Promise<int> Account::logIn() { return logIn(_session, *this); }

Promise<int> Account::logIn(Session& session, Account& account) {
  const engine::ConsoleLogIn answer = co_await accounts::logIn(session);
  if (answer.result == accounts::OK) account.enter(answer.player);
  co_return answer.result;
}

void Account::enter(const engine::LocalPlayer& user) {
  _session.dispatch(actions::SetLocalUserId{user.id});
  _session.dispatch(actions::SetLocalUserUnder13{user.under13});
  _session.dispatch(actions::SetAccountName{user.name});
  _session.begin(user.id);
  WhileSignedIn::startAll(Program::Shell, _session);
  _session.dispatch(actions::CloseScreensAbove{Screen::Start});
  _session.dispatch(actions::OpenScreen{{.screen = Screen::Hub}});
  (void)welcomeToCrossPlay(_session);
}

Promise<Done> Account::leave(int reason) {
  const auto turn = _leaving.enter();
  if (!turn) co_return Done{};
  {
    const auto shade = showWaiting(_session.store);
    co_await lastSaves(_session);
    co_await nextFrame();  // all presses of a frame come before: the next ones hear the start screen
  }
  endRequestSession(_session);
  _session.store.reset({&slices::ConnectionState});
  engine::current().host().players.local.set(engine::LocalPlayer());
  _session.dispatch(actions::OpenScreen{{.screen = Screen::Start}});
  if (const Message* const why = signedOut(reason)) (void)tell(_session.store, *why);
  co_return Done{};
}

}  // namespace shell
