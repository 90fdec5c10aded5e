#include <gtest/gtest.h>

#include "app/friends/AddFriendsButton.h"
#include "app/home/HomeHeaderUserInfo.h"
#include "app/home/IconCardList.h"
#include "app/home/MyFeedButton.h"
#include "app/home/MyTokkaArea.h"
#include "app/home/UnreadChatWidget.h"
#include "app/home/UserAvatar.h"
#include "chat/records/actions.h"
#include "common/account/actions.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using namespace vuxel;

struct Page : Component<NoState> {
  Element render() override {
    const auto user = share(User{.id = "1001", .name = "MiraStone", .membership = 4});
    const Element icons = Frame({Size = {WHOLE, 80}}, {{"List", app::IconCardList({.width = 300})}});
    return Column({Gap = 10, Padding = 12, Size = WHOLE, BackgroundColor = theme().BackgroundDefault},
                  {{"Wide", make<app::HomeHeaderUserInfo>({.localUserModel = user})},
                   {"Compact", make<app::HomeHeaderUserInfo>({user, FormFactor::COMPACT})},
                   {"Tokka", make<app::MyTokkaArea>({})},
                   {"Chat", make<app::UnreadChatWidget>({})},
                   {"Feed", make<app::MyFeedButton>({})},
                   {"Icons", icons},
                   {"Alone", make<app::AddFriendsButton>({.hasNoFriend = true})},
                   {"Beside", make<app::AddFriendsButton>({})},
                   {"Avatar", make<app::UserAvatar>({.attributes = {Size = {WHOLE, 260}}})}});
  }
};

class CardsTest : public testing::Test {
 protected:
  CardsTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    around.store.dispatch(actions::SetLocalUserId{site.world.userId});
    around.store.dispatch(actions::SetScreenSize{{600, 1300}});
  }
  void tap(const char* path) {
    rig.tap(rig.find(path));
    rig.advance(0.2);
  }
  std::string page() {
    thunks::SetNavigationLocked(around.store, false);
    return getCurrentPage(around.store.state()).key();
  }

  site::Site site;
  Rig rig{{.viewport = {600, 1300}, .site = site.responder()}};
  Surroundings around;
};

TEST_F(CardsTest, ShowWhatTheyFetchAndLeadToTheirPages) {
  rig.answer("GET", "https://*avatar*", {httpReply(400, "{}")}, 1);
  around.show(make<Page>({}));
  for (const char* id : {"1", "2"})
    around.store.dispatch(chat::actions::ReceivedConversation{{.id = id, .hasUnreadMessages = *id == '2'}});
  rig.advance(1);
  rig.picture("home-cards.png");
  EXPECT_TRUE(rig.findText("1 Unread"));
  tap("Chat/Card");
  EXPECT_EQ(page(), "Chat");
  tap("Feed/Button");
  EXPECT_EQ(page(), "MyFeed");
  tap("Wide/UserAvatar");
  EXPECT_EQ(page(), "ViewUserProfile:1001");
  tap("Beside");
  tap("Alone/Button");
  EXPECT_EQ(rig.broadcasts().size(), 2u);

  EXPECT_TRUE(rig.findText("Your avatar could not be loaded."));
  tap("Avatar/Content/Retry");
  rig.advance(2);
  EXPECT_FALSE(rig.findText("Your avatar could not be loaded."));
}

}  // namespace
