#pragma once

#include "base/Json.h"
#include "engine/Owner.h"

class Session;
namespace kelta {
class Store;
}

namespace app {

// Keeps the account true to what the host tells: who is signed in, the balance, what was played, badges, the theme, the
// end of a session.
class AccountEventReceiver : public Owner {
 public:
  explicit AccountEventReceiver(Session& session);

 private:
  void followPlayer();
  void fetchTracesOfGame();
  void followStorage();
  Promise<Done> signOut();

  Session& _session;
  kelta::Store& _store;
  Newest _games, _themes;  // played, and chosen
};

}  // namespace app
