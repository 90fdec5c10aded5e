#pragma once

#include <optional>
#include <string>

#include "base/Promise.h"
#include "common/SharedNames.h"

class Networking;

SHARED_NAMES(shell)

namespace shell {

struct Verdict {                // of the site, on a name or a password that somebody would like to have
  std::optional<bool> isValid;  // nothing: it could not say
  std::string reason;           // in its own words
};

namespace requests {

Promise<Verdict> CheckUsername(const Networking& networking, std::string username);
Promise<Verdict> CheckPassword(const Networking& networking, std::string username, std::string password);

// In Tokka; nothing for one that does not come. What can be spent here, and all that they have.
Promise<std::optional<double>> GetConsoleBalance(const Networking& networking);
Promise<std::optional<double>> GetTotalBalance(const Networking& networking);
Promise<int> GetVoteCount(const Networking& networking);

}  // namespace requests

}  // namespace shell
