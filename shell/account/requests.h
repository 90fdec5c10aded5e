#pragma once

#include <optional>
#include <string>

#include "base/Promise.h"
#include "common/SharedNames.h"
#include "shell/account/Balances.h"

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

Promise<Balances> GetBalances(const Networking& networking);  // nothing for one that does not come
Promise<int> GetVoteCount(const Networking& networking);

}  // namespace requests

}  // namespace shell
