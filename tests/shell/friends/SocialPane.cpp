#include "shell/friends/SocialPane.h"

#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "shell/friends/actions.h"

namespace {

TEST(SocialPane, ShowsAllFriendsInColumnsOfFive) {
  Rig rig({.viewport = {1720, 787}});
  Surroundings around(vuxel::make<shell::SocialPane>({.isFocused = true}));
  shell::FriendList friends;
  for (int i = 0; i < 7; ++i)
    friends.push_back({.consoleId = std::to_string(i),
                       .gamertag = "Friend " + std::to_string(i),
                       .status = i == 2 ? shell::FriendStatus::Offline : shell::FriendStatus::Online});
  around.store.dispatch(shell::actions::SetFriends{friends});
  rig.advance(0.5);
  EXPECT_TRUE(rig.findText("Friend 2")) << "who is offline";
  ASSERT_TRUE(rig.findText("Friend 0") && rig.findText("Friend 6"));
  EXPECT_GT(rig.findText("Friend 6")->get(PositionOnScreen).x, rig.findText("Friend 0")->get(PositionOnScreen).x + 400);
  around.store.dispatch(shell::actions::SetFriends{});
  rig.advance(0.5);
  EXPECT_TRUE(rig.findText("Play games and make friends to see them here."));
}

}  // namespace
