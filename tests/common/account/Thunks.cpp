#include "common/account/thunks.h"

#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/http/Networking.h"
#include "common/toasts/slices.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"
#include "site/Site.h"

namespace {

class AccountThunks : public testing::Test {
 protected:
  AccountThunks() {
    rig.host().players.local.set(engine::LocalPlayer{.id = me});
    store.dispatch(actions::SetLocalUserId{me});
  }
  PurchaseProduct buy(int price) {
    std::optional<PurchaseProduct> reply;
    thunks::PurchaseProduct(store, networking, 63116, {.expectedPrice = price, .expectedSellerId = 1044})
        .andThen([&](const PurchaseProduct& given) { reply = given; });
    rig.advance(1);
    return reply.value();
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Networking networking;
  kelta::Store store;
  const UserId me = site.world.userId;
};

TEST_F(AccountThunks, ABadgeThatDoesNotComeStaysAndTheOthersChange) {
  store.dispatch(actions::SetUnreadMessageCount{7});
  rig.answer("GET", "https://api.*/incoming-items/counts", {httpReply(400, "{}")});
  (void)thunks::FetchNotificationCount(store, networking);
  rig.advance(1);
  const BadgeCounts counts = store.state()[slices::NotificationBadgeCounts];
  EXPECT_EQ(counts.MorePageMessages, 7);
  EXPECT_GT(counts.TopBarNotificationIcon, 0);
  EXPECT_GT(counts.MorePageFriends, 0);
  EXPECT_EQ(counts.MorePageSettings, counts.MorePageEmailSettings + counts.MorePagePasswordSettings);
}

TEST_F(AccountThunks, APurchaseIsPaidOnceOrTellsWhyNot) {
  const int before = site.world.user().tokka;
  EXPECT_EQ(buy(20).error, PurchaseErrors::InvalidRequest);  // not what it costs
  EXPECT_TRUE(buy(25).purchased);
  EXPECT_EQ(buy(25).error, PurchaseErrors::AlreadyOwn);
  (void)thunks::ApiFetchEconomyCurrency(store, networking, me);
  rig.advance(1);
  EXPECT_EQ(store.state()[slices::UserTokka].get(me), before - 25);

  rig.answer("POST", "https://economy.*", {httpReply(503, "")});
  const std::size_t asked = rig.requests().size();
  (void)thunks::PurchaseProduct(store, networking, 63116, {});
  rig.advance(60);
  EXPECT_EQ(rig.requests().size(), asked + 1);
  EXPECT_TRUE(store.state()[slices::CurrentToastMessage]);
}

TEST_F(AccountThunks, FriendsComeAndGoAsTheHostTells) {
  (void)thunks::FriendshipCreated(store, networking);
  rig.advance(1);
  const int count = store.state()[slices::FriendCount];
  ASSERT_GT(count, 0);
  const UserId someone = site.world.user().friends.front();
  EXPECT_TRUE(store.state()[slices::Users].get(someone)->isFriend.value());
  thunks::FriendshipDestroyed(store, networking, someone);
  thunks::FriendshipDestroyed(store, networking, "99");  // who is not known
  EXPECT_FALSE(store.state()[slices::Users].get(someone)->isFriend.value());
  EXPECT_EQ(store.state()[slices::FriendCount], count - 1);
  EXPECT_FALSE(store.state()[slices::Users].contains("99"));
}

TEST_F(AccountThunks, TheOwnPictureTellsHowFarItIs) {
  (void)thunks::FetchLocalUserAvatar(store, networking);
  EXPECT_EQ(thunks::FetchLocalUserAvatar.GetFetchingStatus(store.state()), RetrievalStatus::Fetching);
  rig.answer("GET", "https://thumbnails.*", {httpReply(400, "{}")});
  rig.advance(1);
  (void)thunks::FetchLocalUserAvatar(store, networking);
  rig.advance(1);
  EXPECT_EQ(thunks::FetchLocalUserAvatar.GetFetchingStatus(store.state()), RetrievalStatus::Failed);
}

}  // namespace
