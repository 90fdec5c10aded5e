#include "common/users/joinGame.h"

#include "common/games/LaunchGame.h"
#include "common/users/User.h"

// A server can be joined in a game's first place only; into another one the host follows the user.
void joinGame(const User& user) {
  if (user.placeId && user.placeId == user.rootPlaceId) {
    LaunchGame({.placeId = *user.placeId, .gameInstanceId = user.gameInstanceId.value_or("")});
  } else {
    LaunchGame({.userId = user.id});
  }
}
