#include "shell/account/accounts.h"

#include "common/configuration/Features.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "shell/account/actions.h"
#include "shell/look/isOnConsole.h"

namespace shell {

namespace {

using engine::ConsoleBridge;

const engine::Console& console() { return engine::current().host().console; }

template <class Call>
Promise<int> ask(Session&, Call call) {
  const auto bridge = console().bridge;
  if (!bridge) co_return accounts::FAILED;
  const Result<int> result = co_await call(*bridge).outcome();
  co_return result.isSuccess() ? result.unwrap() : accounts::FAILED;
}

// What a call that links the account has come to: its answer may have got lost.
Promise<int> linking(Session& session, Promise<int> call) {
  const int result = co_await call;
  const bool isLinked = result == accounts::FAILED && co_await accounts::hasLinked(session) == accounts::OK;
  co_return isLinked ? accounts::OK : result;
}

void count(const char* what) { engine::current().host().analytics.counter(what, 1); }

struct Maintenance {
  double until = 0;
};

}  // namespace

Promise<int> accounts::registerUser(Session& session, int gamepad) {
  const auto user = console().user;
  if (!user) {
    session.dispatch(actions::SetGamer{"InForgewellNoGamertag", "-1"});
    co_return OK;
  }
  const Result<int> result = co_await user->registerUser(gamepad).outcome();
  if (!result.isSuccess()) co_return FAILED;
  if (result.unwrap() == OK) session.dispatch(actions::SetGamer{user->displayName(), user->platformId()});
  co_return result.unwrap();
}

Promise<int> accounts::hasLinked(Session& session) {
  constexpr double REST = 15;
  if (!isOnConsole() || !console().bridge) co_return OK;
  auto& maintenance = engine::local<Maintenance>();
  if (engine::now() < maintenance.until) co_return IN_MAINTENANCE;
  const int result = co_await ask(session, [](ConsoleBridge& bridge) { return bridge.hasLinked(); });
  if (result == IN_MAINTENANCE) maintenance.until = engine::now() + REST;
  co_return result;
}

Promise<int> accounts::signUp(Session& session, std::string name, std::string password) {
  const int result = co_await linking(
      session, ask(session, [&](ConsoleBridge& bridge) { return bridge.signUp(name, std::move(password)); }));
  if (result == OK) {
    count("Xbox_SignUp_New_Account_Success");
    count("Xbox_SignUp_Success");
  }
  co_return result;
}

Promise<int> accounts::link(Session& session, std::string name, std::string password) {
  const int result = co_await linking(
      session, ask(session, [&](ConsoleBridge& bridge) { return bridge.link(name, std::move(password)); }));
  if (result == OK) {
    count("Xbox_SignUp_Account_Link_Success");
    count("Xbox_SignUp_Success");
  }
  co_return result;
}

Promise<int> accounts::setCredentials(Session& session, std::string name, std::string password) {
  return ask(session, [name = std::move(name), password = std::move(password)](ConsoleBridge& bridge) {
    return bridge.setCredentials(name, password);
  });
}

Promise<int> accounts::unlink(Session& session) {
  return ask(session, [](ConsoleBridge& bridge) { return bridge.unlink(); });
}

Promise<engine::ConsoleLogIn> accounts::logIn(Session& session) {
  auto& local = engine::current().host().players.local;
  const auto bridge = console().bridge;
  const bool isAsked = isOnConsole() && bridge;
  if (isAsked && flags::XboxAppBridgeRewrite3()) {
    const Result<engine::ConsoleLogIn> answer = co_await bridge->logInRecord().outcome();
    if (!answer.isSuccess()) co_return engine::ConsoleLogIn{FAILED};
    if (answer.unwrap().result == OK) local.set(answer.unwrap().player);
    co_return answer.unwrap();
  }
  const int result = isAsked ? co_await ask(session, [](ConsoleBridge& console) { return console.logIn(); }) : OK;
  co_return engine::ConsoleLogIn{result, local.get().value_or(engine::LocalPlayer())};
}

}  // namespace shell
