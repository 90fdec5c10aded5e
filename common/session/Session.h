#pragma once

#include <memory>
#include <vector>

#include "common/Ids.h"
#include "engine/Owner.h"
#include "packages/kelta/Store.h"

class Networking;

// What works for the user who is signed in. A coroutine whose first argument it is ends with the log-out, whatever it
// waits for; so does what it runs, listens to or delays. It is one object for the whole run and serves one user after
// the other, so nobody holds one that has gone.
//
//   Promise<Done> thunks::PostChannelMessage(Session& session, ChannelId channelId, std::string message);
//   (void)thunks::PostChannelMessage(service<Session>(), id, text);  // in a component
//
// Logging out is no work of the session: it would end itself. It calls `endRequestSession` of
// common/http/PerformFetch.h.
class Session final : public Owner {
 public:
  Session(kelta::Store& programStore, const Networking& webClient) : networking(webClient), store(programStore) {}
  ~Session() override { end(); }

  void begin(UserId user) {
    dismiss();
    _userId = std::move(user);
    _wantedToLeave = false;
  }
  void employ(std::shared_ptr<void> worker) { _workers.push_back(std::move(worker)); }  // see WhileSignedIn.h
  void end() {
    endWork();
    dismiss();
    _userId = {};
  }
  const UserId& userId() const { return _userId; }  // "" while nobody is signed in
  void wantToLeave() { _wantedToLeave = true; }
  bool wantedToLeave() const { return _wantedToLeave; }  // who is out by their own wish isn't told why

  kelta::State state() const { return store.state(); }
  template <kelta::IsAction Action>
  void dispatch(const Action& action) const {
    store.dispatch(action);
  }

  const Networking& networking;
  kelta::Store& store;  // for thunks that work for nobody in particular

 private:
  void dismiss() {
    while (!_workers.empty()) _workers.pop_back();  // the last one may use the others
  }

  UserId _userId;
  bool _wantedToLeave = false;
  std::vector<std::shared_ptr<void>> _workers;
};
