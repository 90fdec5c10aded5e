#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "common/Ids.h"
#include "common/http/Networking.h"
#include "engine/Owner.h"
#include "packages/kelta/Store.h"

namespace shell {

// One user's time in the shell, from the sign-in until somebody signs out: what belongs to it ends with it.
class Session : public Owner {
 public:
  Session(kelta::Store& programStore, const Networking& webClient, UserId user);
  ~Session() override;

  kelta::Store& store;
  const Networking& networking;
  const UserId userId;

  // What others of the session want to hear of.
  Signal<const PlaceId&, bool> joined;  // whether it succeeded
  Signal<const PlaceId&> voted;
  Signal<const AssetId&> worn, bought;

 private:
  std::vector<std::shared_ptr<void>> _works;
};

// What works while somebody is signed in registers itself in its own source:
//   const WhileSignedIn SORTS{[](Session& session) { return std::make_shared<SortKeeper>(session); }};
class WhileSignedIn {
 public:
  using Start = std::shared_ptr<void> (*)(Session& session);
  explicit WhileSignedIn(Start start);
};

// Who is signed in, and the ways in and out. Screens find it as `service<Account>()`.
class Account : public Owner {
 public:
  Account(kelta::Store& store, const Networking& networking);

  Session* session() const { return _session.get(); }
  void enter(const UserId& user, bool isUnder13);
  void leave(int reason);  // the console's number for it

 private:
  kelta::Store& _store;
  const Networking& _networking;
  std::unique_ptr<Session> _session;
};

}  // namespace shell
