#pragma once

#include <string>

#include "base/Promise.h"
#include "engine/host/Console.h"

class Session;

// What the console does with its user, and with their account of the site. It answers a number: `accountError` has the
// words for all but OK. Whoever waits for one does so in vain once the user has gone.
namespace shell::accounts {

enum Answer : int { FAILED = -1, OK = 0, UNLINKED = 2, WITHOUT_PASSWORD = 15, IN_MAINTENANCE = 19 };

Promise<int> registerUser(Session& session, int gamepad);  // who plays with it is the shell's user, by name too
Promise<int> hasLinked(Session& session);  // not asked again for 15 s when the site is under maintenance
Promise<int> signUp(Session& session, std::string name, std::string password);
Promise<int> link(Session& session, std::string name, std::string password);
Promise<int> setCredentials(Session& session, std::string name, std::string password);
Promise<int> unlink(Session& session);
Promise<engine::ConsoleLogIn> logIn(Session& session);  // `Account::logIn` leads on to the hub

}  // namespace shell::accounts
