#pragma once

#include <string>
#include <string_view>

#include "base/Promise.h"
#include "common/Ids.h"

class Networking;

namespace requests {

Promise<Done> Logout(const Networking& networking);
Promise<std::string> FetchTheme(const Networking& networking, UserId userId);  // the name of the user's theme
Promise<Done> PostRegisterAppPresence(const Networking& networking, std::string_view location);

}  // namespace requests
