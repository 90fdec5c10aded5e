#include "shell/account/Session.h"

#include "common/account/actions.h"
#include "common/http/PerformFetch.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/panels/messages.h"
#include "shell/screens/actions.h"

namespace shell {

namespace {

std::vector<WhileSignedIn::Start>& registered() {
  static std::vector<WhileSignedIn::Start> all;
  return all;
}

}  // namespace

WhileSignedIn::WhileSignedIn(Start start) { registered().push_back(start); }

Session::Session(kelta::Store& programStore, const Networking& webClient, UserId user)
    : store(programStore), networking(webClient), userId(std::move(user)) {
  for (const WhileSignedIn::Start start : registered()) _works.push_back(start(*this));
}

Session::~Session() {
  endWork();
  while (!_works.empty()) _works.pop_back();
}

Account::Account(kelta::Store& store, const Networking& networking) : _store(store), _networking(networking) {
  if (const auto& user = engine::current().host().console.user)
    listen(user->signedOut, [this](int reason) { leave(reason); });
}

void Account::enter(const UserId& user, bool isUnder13) {
  _store.dispatch(actions::SetLocalUserId{user});
  _store.dispatch(actions::SetLocalUserUnder13{isUnder13});
  _session = nullptr;
  _session = std::make_unique<Session>(_store, _networking, user);
  _store.dispatch(actions::CloseScreensAbove{Screen::Start});
  _store.dispatch(actions::OpenScreen{{.screen = Screen::Hub}});
}

void Account::leave(int reason) {
  _session = nullptr;
  endRequestSession(_store);
  _store.reset({});
  _store.dispatch(actions::OpenScreen{{.screen = Screen::Start}});
  if (const Message* const why = signedOut(reason)) (void)tell(_store, *why);
}

}  // namespace shell
