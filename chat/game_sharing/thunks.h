#pragma once

#include <string>

#include "chat/sync/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/games/PlaceInfoModel.h"

namespace chat::thunks {

// Whether the pictures of these games come from the newer service, which the app uses elsewhere.
bool isShareGameChatThumbnailMigrated();

// The games of a sort, and where they can be played.
extern const Fetch<Done(Session&, std::string sortName)> FetchSharedGames;
Promise<Done> FetchMissingPlaces(Session& session, std::string sortName);  // of games that have joined it since

// The game stands in the conversation once the service has taken it, and the person is back there. A toast tells of a
// failure.
extern const Fetch<Done(Session&, ConversationId, UniverseId)> ShareGame;

// What a game's page is shared with: the game, and the conversations unless they are here.
extern const Fetch<Done(Session&, PlaceId)> FetchGameToShare;

// The first message to a friend begins the conversation. A toast tells of a failure.
Promise<SendingResult> SendGame(Session& session, const Analytics& analytics, Shared<Conversation> conversation,
                                Shared<PlaceInfoModel> place);

}  // namespace chat::thunks
