#include "common/games/LaunchGame.h"

#include "base/Json.h"
#include "common/events/NotificationType.h"

void LaunchGame(const GameParams& params) {
  Json payload = Json::record();
  const auto add = [&](const char* name, const std::string& value) {
    if (!value.empty()) payload.set(name, value);
  };
  add("referralPage", params.referralPage);
  add("placeId", params.placeId);
  add("gameInstanceId", params.gameInstanceId);
  add("userId", params.userId);
  add("conversationId", params.conversationId);
  broadcast(NotificationType::LAUNCH_GAME, payload.dump());
}
