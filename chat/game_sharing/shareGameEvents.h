#pragma once

#include <vector>

#include "base/Enumeration.h"
#include "common/Ids.h"
#include "common/analytics/Analytics.h"

// How often games are shared, and from where. Each event also adds to a counter.
namespace chat::shareGameEvents {

ENUMERATION(ButtonName, uniChatInputBar, uniGameDetails);

// Sharing was offered: of this game, or of whichever the person chooses.
void entryPoint(const Analytics& analytics, ButtonName button, const PlaceId& placeId = {},
                const UniverseId& gameId = {});

struct Invite {
  PlaceId placeId = {};
  UniverseId gameId = {};
  UserId senderId = {};
  ConversationId conversationId = {};
  std::vector<UserId> participants = {};
};
void inviteSent(const Analytics& analytics, ButtonName button, const Invite& invite);

}  // namespace chat::shareGameEvents
