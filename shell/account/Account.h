#pragma once

#include "engine/Owner.h"
#include "engine/Tasks.h"
#include "engine/host/Players.h"

class Session;

namespace shell {

// The ways in and out of the shell's one session. Screens find it as `service<Account>()`.
class Account final : public Owner {
 public:
  explicit Account(Session& session);
  ~Account() override = default;

  Promise<int> logIn();  // of shell/account/accounts.h: OK has led to the hub

 private:
  static Promise<int> logIn(Session& session, Account& account);
  void enter(const engine::LocalPlayer& user);
  Promise<Done> leave(int reason);  // the console's number for it; leads to the start screen

  Session& _session;
  Busy _leaving;
};

}  // namespace shell
