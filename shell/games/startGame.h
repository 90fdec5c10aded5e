#pragma once

#include "common/Ids.h"

class Session;

namespace shell {

// The only ways into a game, for one press after the other. Who has never fitted the picture to their television does
// that first. What goes wrong is told, also later; `sessionSignals().joined` tells how it went.
void startGame(Session& session, const PlaceId& placeId);
void followIntoGame(Session& session, const UserId& userId);

}  // namespace shell
