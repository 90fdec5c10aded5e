#include "common/users/joinGame.h"

#include <gtest/gtest.h>

#include "common/users/User.h"
#include "engine/Host.h"
#include "engine/Rig.h"

namespace {

TEST(JoinGame, AFriendsServerIsJoinedWhereItCanBeReached) {
  Rig rig;
  std::string payload;
  const Connection heard =
      rig.host().native.broadcasted.connect([&](const engine::NativeHost::Broadcast& said) { payload = said.payload; });
  User user{.id = "1002", .placeId = "7", .rootPlaceId = "7", .gameInstanceId = "server"};
  joinGame(user);
  EXPECT_EQ(payload, R"({"referralPage":"UniChat","placeId":"7","gameInstanceId":"server"})");
  user.placeId = "8";
  joinGame(user);
  EXPECT_EQ(payload, R"({"referralPage":"UniChat","userId":"1002"})");
}

}  // namespace
