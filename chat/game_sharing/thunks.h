#pragma once

#include <string>

#include "common/Ids.h"
#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(chat)

namespace chat::thunks {

// The games of a sort, and where they can be played.
extern const Fetch<Done(std::string sortName)> FetchSharedGames;

// The game stands in the conversation once the service has taken it, and the person is back there. A toast tells of a
// failure.
extern const Fetch<Done(ConversationId, UniverseId)> ShareGame;

}  // namespace chat::thunks
