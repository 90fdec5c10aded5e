#include "common/account/thunks.h"

#include "base/Text.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/toasts/actions.h"
#include "common/toasts/slices.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "tests/common/Client.h"

namespace {

class AccountThunks : public Client {
 protected:
  Promise<PurchaseProduct> pay(int price) {
    return thunks::PurchaseProduct(session, 63116, {.expectedPrice = price, .expectedSellerId = 1044},
                                   [this] { return Promise<bool>::resolve(site.world.user().tokka < before); });
  }
  PurchaseProduct buy(int price) { return result(pay(price)); }
  bool isFriend(const UserId& id) const { return valueOf(slices::Users).get(id)->isFriend.value(); }
  const int before = site.world.user().tokka;
};

TEST_F(AccountThunks, ABadgeThatDoesNotComeStaysAndTheOthersChange) {
  store.dispatch(actions::SetUnreadMessageCount{7});
  rig.answer("GET", "https://api.*/incoming-items/counts", {httpReply(400, "{}")});
  thunks::FetchNotificationCount(session);
  rig.advance(1);
  const BadgeCounts counts = valueOf(slices::NotificationBadgeCounts);
  EXPECT_EQ(counts.MorePageMessages, 7);
  EXPECT_GT(counts.TopBarNotificationIcon, 0);
  EXPECT_GT(counts.MorePageFriends, 0);
  EXPECT_EQ(counts.MorePageSettings, counts.MorePageEmailSettings + counts.MorePagePasswordSettings);
}

TEST_F(AccountThunks, OneServiceThatIsSilentHidesNoOthersNews) {
  const auto arrive = rig.hold("GET", "https://notifications.*", httpReply(200, R"({"unreadNotifications":7})"));
  for (const int count : {3, 0}) {
    rig.answer("GET", "https://api.*/incoming-items/counts",
               {httpReply(200, R"({"unreadMessageCount":)" + std::to_string(count) + "}")});
    thunks::FetchNotificationCount(session);
    rig.advance(1);
    EXPECT_EQ(valueOf(slices::NotificationBadgeCounts).MorePageMessages, count);
  }
  thunks::HearNotificationCount(store, 8);
  arrive();
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::NotificationBadgeCounts).TopBarNotificationIcon, 8);
}

TEST_F(AccountThunks, WhoeverAsksForBadgesAgainAndAgainLeavesNoOldRequestsBehind) {
  rig.answer("GET", "https://api.*/incoming-items/counts", {httpReply(503, "{}")});
  for (int i = 0; i < 5; ++i) thunks::FetchNotificationCount(session);
  rig.advance(1);
  const std::size_t before = rig.requests().size();
  rig.advance(2);
  EXPECT_EQ(rig.requests().size(), before + 1);
}

TEST_F(AccountThunks, AnAddressThatIsConfirmedStaysSoWhenAnOlderAnswerComes) {
  const auto arrive = rig.hold("GET", "*/v1/email", httpReply(200, R"({"verified":false})"));
  thunks::FetchNotificationCount(session);
  rig.answer("GET", "*/v1/email", 200, R"({"verified":true})");
  thunks::FetchNotificationCount(session);
  rig.advance(1);
  arrive();
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::NotificationBadgeCounts).MorePageEmailSettings, 0);
}

TEST_F(AccountThunks, APurchaseIsPaidOnceOrTellsWhyNot) {
  EXPECT_EQ(buy(20).error, PurchaseErrors::InvalidRequest);  // not what it costs
  EXPECT_TRUE(buy(25).purchased);
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::UserTokka).get(me), before - 25);
  EXPECT_EQ(buy(25).error, PurchaseErrors::AlreadyOwn);
  rig.advance(1);

  rig.answer("POST", "https://economy.*", {httpReply(503, "")});
  const std::size_t asked = rig.requests().size();
  (void)pay(25);
  rig.advance(60);
  EXPECT_EQ(rig.requests().size(), asked + 1);
  EXPECT_TRUE(valueOf(slices::CurrentToastMessage));
}

TEST_F(AccountThunks, PurchasesAskTogetherForABalanceThatIsRefused) {
  rig.answer("GET", "https://economy.*", 500, "");
  for (int i = 0; i < 5; ++i) EXPECT_EQ(buy(20).error, PurchaseErrors::InvalidRequest);
  rig.advance(60);
  const std::size_t asked = rig.requests().size();
  rig.advance(30);
  EXPECT_EQ(rig.requests().size(), asked + 1);
}

TEST_F(AccountThunks, APurchaseWhoseAnswerIsLostEndsAsTheSiteSays) {
  for (const HttpReply& loss : {httpReply(HttpProblem::TimedOut), httpReply(200, "{}")}) {
    for (const bool isDone : {true, false}) {
      site.world.user().tokka = before;
      store.dispatch(actions::SetCurrentToastMessage{});
      rig.answer("POST", "https://economy.*", {loss}, 1);
      const auto purchase = pay(25);
      rig.advance(1);
      EXPECT_FALSE(purchase.isSettled());  // a busy site may carry it out late
      if (isDone) site.world.user().tokka -= 25;
      rig.advance(6);
      EXPECT_EQ(valueOf(slices::CurrentToastMessage) == nullptr, isDone);
      EXPECT_EQ(result(purchase.outcome()).isSuccess(), isDone);
    }
  }
}

TEST_F(AccountThunks, AThingIsBoughtFromWhomItSays) {
  const site::Copy& copy = *site.world.offers(site.world.items.at("10042")).front();
  site.world.user().tokka = copy.price;
  const PurchaseDetail detail = {.expectedPrice = copy.price,
                                 .expectedSellerId = toNumber<std::int64_t>(copy.owner).value(),
                                 .isOfCatalog = true,
                                 .userAssetId = copy.id};
  EXPECT_TRUE(result(thunks::PurchaseProduct(session, 610042, detail, {})).purchased);
  EXPECT_EQ(copy.owner, me);
  const auto sent = std::ranges::find(rig.requests(), "POST", &engine::WebRequest::method);
  EXPECT_TRUE(Json::parse(sent->body)["expectedPrice"].isText());
}

TEST_F(AccountThunks, FriendsComeAndGoAsTheHostTells) {
  result(thunks::FriendshipCreated(session));
  const int count = valueOf(slices::FriendCount);
  const UserId someone = site.world.user().friends.front();
  EXPECT_TRUE(isFriend(someone));
  thunks::FriendshipDestroyed(session, someone);
  thunks::FriendshipDestroyed(session, "99");  // who is not known
  EXPECT_FALSE(isFriend(someone));
  EXPECT_EQ(valueOf(slices::FriendCount), count - 1);
  EXPECT_FALSE(valueOf(slices::Users).contains("99"));
}

TEST_F(AccountThunks, ASecondStepCountsAlsoWithoutAWord) {
  rig.answer("POST", "*/v1/twostepverification/*", {httpReply(200, "")});
  EXPECT_TRUE(result(requests::VerifyTwoStep(networking, {}, "123456", false).outcome()).isSuccess());
  EXPECT_TRUE(result(requests::ResendTwoStep(networking, {}).outcome()).isSuccess());
}

TEST_F(AccountThunks, ALogOutDoesNotWaitLongForTheSite) {
  const auto release = rig.hold("POST", "*/v1/logout", httpReply(200, "{}"));
  const auto logout = requests::Logout(networking).outcome();
  rig.advance(5);
  EXPECT_TRUE(logout.isSettled());
}

TEST_F(AccountThunks, WhatTheSiteKnowsOfAnAccount) {
  EXPECT_EQ(result(requests::GetAccountInfo(networking)).username, "MiraStone");
  rig.host().locale.system = "de-de";
  EXPECT_EQ(result(requests::GetLocale(networking)).signupAndLogin, "de_de");
}

TEST_F(AccountThunks, TheAvatarsToChooseFromComeWithTheirLooks) {
  rig.host().settings.set("PrefetchCharacterInfoForSignUp", "true");
  result(thunks::FetchSignUpBundles(store, networking));
  const SignUpInfo info = valueOf(slices::SignUpInfo);
  ASSERT_EQ(info.SignUpBundles.size(), 3u);
  for (const SignUpBundle& bundle : info.SignUpBundles)
    EXPECT_FALSE(info.HumanoidDescriptionProperties.at(bundle.userOutfitId)->assets.empty());
}

TEST_F(AccountThunks, TheAvatarsToChooseFromDoNotWaitLongForALook) {
  const auto release = rig.hold("GET", "*/outfits/*", httpReply(200, "{}"));
  (void)thunks::FetchSignUpBundles(store, networking);
  rig.advance(3);
  EXPECT_EQ(valueOf(slices::SignUpInfo).SignUpBundles.size(), 3u);
}

TEST_F(AccountThunks, TheOwnPictureTellsHowFarItIs) {
  const auto status = [&] { return thunks::FetchLocalUserAvatar.GetFetchingStatus(store.state()); };
  rig.answer("GET", "https://thumbnails.*", {httpReply(400, "{}")}, 1);
  EXPECT_THROW(result(thunks::FetchLocalUserAvatar(session)), Failure);
  EXPECT_EQ(status(), RetrievalStatus::Failed);
  (void)thunks::FetchLocalUserAvatar(session);
  EXPECT_EQ(status(), RetrievalStatus::Fetching);
  rig.advance(1);
  EXPECT_EQ(status(), RetrievalStatus::Done);
}

}  // namespace
