#pragma once

#include <string>

#include "base/Promise.h"
#include "common/games/PlaceInfoModel.h"

class Networking;
namespace kelta {
class Store;
}

struct GameInviteResult {
  std::string resultType;  // "Success", or why the game's link was not posted
  ConversationId conversationId;
  PlaceId placeId;  // the game's root place
};

namespace thunks {

// Writes an invitation in the player's language and a link to the game into the conversation with the user.
Promise<GameInviteResult> ApiSendGameInvite(kelta::Store& store, const Networking& networking, UserId userId,
                                            PlaceInfoModel placeInfo);

}  // namespace thunks
