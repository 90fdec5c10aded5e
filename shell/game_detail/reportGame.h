#pragma once

#include "base/Promise.h"
#include "common/Ids.h"

class Session;

namespace shell {

// Sends a game to the site's moderators, if the person means it.
Promise<Done> reportGame(Session& session, PlaceId placeId);

}  // namespace shell
