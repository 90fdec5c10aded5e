#pragma once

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
  ~Session() override = default;

  void begin(UserId user) { _userId = std::move(user); }
  void end() {
    endWork();
    _userId = {};
  }
  const UserId& userId() const { return _userId; }  // "" while nobody is signed in

  kelta::State state() const { return store.state(); }
  template <kelta::IsAction Action>
  void dispatch(const Action& action) const {
    store.dispatch(action);
  }

  const Networking& networking;
  kelta::Store& store;  // for thunks that work for nobody in particular

 private:
  UserId _userId;
};
