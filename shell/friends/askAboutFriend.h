#pragma once

#include "base/Promise.h"
#include "shell/friends/Friend.h"

class Session;

namespace shell {

// A side bar with what can be done about a friend: join their game, look at it, see their profile.
Promise<Done> askAboutFriend(Session& session, Friend about);

}  // namespace shell
