#pragma once

#include <string>

#include "common/Ids.h"

// What the host starts a game with. What is left empty is not sent.
struct GameParams {
  std::string referralPage = "UniChat";  // where it was started
  PlaceId placeId = {};
  std::string gameInstanceId = {};     // joins this server
  UserId userId = {};                  // follows this user, wherever they are
  ConversationId conversationId = {};  // whose game it is
};

void LaunchGame(const GameParams& params);
