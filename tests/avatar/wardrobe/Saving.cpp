#include <gmock/gmock.h>

#include "avatar/wardrobe/Saver.h"
#include "avatar/wardrobe/actions.h"
#include "common/events/ConnectionState.h"
#include "common/session/lastSaves.h"
#include "tests/avatar/wardrobe/WardrobeTest.h"

namespace avatar {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Saving : public WardrobeTest {
 protected:
  Saving() { rig.answer("POST", "*/v1/*", 200, R"({"success":true})"); }
  void load() {
    result(thunks::GetAvatarData(session));
    (void)asked();
  }
  std::vector<std::string> sent(double seconds) {  // in that time: "set-scales {...}"
    rig.advance(seconds);
    std::vector<std::string> calls;
    for (const std::string& call : asked()) {
      if (call.starts_with("POST")) calls.push_back(call.substr(call.find("/set-") + 1));
    }
    return calls;
  }
  void wear(const AssetId& shirt) { thunks::ToggleEquipAsset(store, AssetType::Shirt, shirt); }

  Saver saver{session};
};

TEST_F(Saving, ChangesGoOutTogetherAndFiveSecondsApart) {
  load();
  EXPECT_THAT(sent(10), ElementsAre());
  wear("1");
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"("1")")));
  wear("2");
  store.dispatch(actions::SetAvatarScales{{.height = 1.05}});
  wear("3");
  EXPECT_THAT(sent(3), ElementsAre());
  EXPECT_THAT(sent(3), ElementsAre(HasSubstr(R"("height":"1.0500")"),
                                   testing::AllOf(HasSubstr(R"("3")"), testing::Not(HasSubstr(R"("2")")))));
}

TEST_F(Saving, AnEmoteKeepsItsSlot) {
  load();
  store.dispatch(actions::ReceivedAvatarData{share(Avatar{.userId = me}), share(Avatar{.userId = me})});
  thunks::ToggleEquipAsset(store, AssetType::Emote, "7", 5);
  thunks::ToggleEquipAsset(store, AssetType::Emote, "8", 2);
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"([{"assetId":"8","position":2},{"assetId":"7","position":5}])")));
}

TEST_F(Saving, WhatWaitsForItsFiveSecondsGoesOutWhenTheProgramEnds) {
  load();
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  wear("2");
  store.dispatch(actions::SetAvatarScales{{.height = 1.05}});
  rig.advance(0.1);
  rig.engine().close();
  EXPECT_THAT(sent(0), ElementsAre(HasSubstr(R"("height":"1.0500")"), HasSubstr(R"("2")")));
}

TEST_F(Saving, WhatWaitsForAnEarlierReplyDoesSoToo) {
  load();
  const auto release = rig.hold("POST", "*/set-wearing-assets", httpReply(200, R"({"success":true})"));
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  wear("2");
  EXPECT_EQ(sent(10).size(), 0u);
  rig.engine().close();
  EXPECT_THAT(sent(0), ElementsAre(HasSubstr(R"("2")")));
}

TEST_F(Saving, WhatAPackageHasReplacedStaysWhenTheProgramEnds) {
  load();
  rig.fail("POST", "*/set-wearing-assets", HttpProblem::ConnectFail);
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  const auto release = rig.hold("POST", "*/set-wearing-assets", httpReply(200, R"({"success":true})"));
  const auto wearing = wearPackage({"7"});
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"(["7"])")));
  rig.engine().close();
  EXPECT_THAT(sent(0), ElementsAre());
}

TEST_F(Saving, WhoLeavesThePageDoesNotWait) {
  load();
  saver.setShown(true);
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  const auto release = rig.hold("POST", "*/set-wearing-assets", httpReply(200, R"({"success":true})"));
  int finished = 0;
  const Connection hearing = saver.finished.connect([&] { ++finished; });
  wear("2");
  saver.setShown(false);
  EXPECT_EQ(sent(1).size(), 1u);
  wear("3");
  (void)saver.saveNow();
  EXPECT_THAT(sent(1), ElementsAre()) << "one value follows the other";
  release();
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"("3")")));
  EXPECT_EQ(finished, 1);
}

TEST_F(Saving, WhatIsRefusedWaitsForTheNextChangeAndLeavesTheOthersGoing) {
  load();
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":false})");
  rig.answer("POST", "*/set-scales", 200, "{}");  // no refusal
  wear("1");
  store.dispatch(actions::SetAvatarScales{{.height = 1.05}});
  EXPECT_EQ(sent(60).size(), 2u);
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":true})");
  store.dispatch(actions::SetAvatarType{RigType::R6});
  EXPECT_THAT(sent(10), ElementsAre(HasSubstr("R6"), HasSubstr(R"("1")")));
}

TEST_F(Saving, OfWhatIsRefusedByNameTheRestIsWorn) {
  load();
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":false,"invalidAssetIds":[1]})");
  wear("1");
  thunks::ToggleEquipAsset(store, AssetType::Pants, "2");
  EXPECT_EQ(sent(60).size(), 1u);
  const Shared<Avatar> avatar = valueOf(slices::Avatar);
  EXPECT_FALSE(isWorn(*avatar->worn, AssetType::Shirt, "1"));
  EXPECT_TRUE(isWorn(*avatar->worn, AssetType::Pants, "2"));
  saver.setShown(true);
  EXPECT_THAT(sent(60), ElementsAre()) << "another device may have changed it since";
}

TEST_F(Saving, AServiceThatCannotBeReachedIsAskedLessAndLess) {
  load();
  rig.fail("POST", "*/set-wearing-assets");
  wear("1");
  EXPECT_EQ(sent(9).size(), 1u);
  EXPECT_EQ(sent(2).size(), 1u);
  EXPECT_EQ(sent(300).size(), 3u);
  store.dispatch(actions::SetConnectionState{false});
  rig.advance(1);
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":true})");
  store.dispatch(actions::SetConnectionState{true});
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"("1")")));
}

TEST_F(Saving, WhatIsTakenBackAfterALostAnswerGoesOutAgain) {
  load();
  rig.fail("POST", "*/set-player-avatar-type", HttpProblem::TimedOut);  // though the service may have done it
  store.dispatch(actions::SetAvatarType{RigType::R6});
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr("R6")));
  rig.answer("POST", "*/set-player-avatar-type", 200, R"({"success":true})");
  store.dispatch(actions::SetAvatarType{RigType::R15});
  EXPECT_THAT(sent(20), ElementsAre(HasSubstr("R15")));
}

TEST_F(Saving, AnAvatarThatArrivesInItsEditorIsSentBackOnce) {
  rig.answer("GET", "*/v1/avatar", 200, R"({"assets":[{"id":7,"assetType":{"id":99}}],"playerAvatarType":"R15",
                                            "bodyColors":{"headColorId":1}})");
  saver.setShown(true);
  result(thunks::GetAvatarData(session));
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"("headColorId":1)"), HasSubstr("R15"), HasSubstr(R"(["7"])")))
      << "but not what it did not tell";
  load();
  EXPECT_THAT(sent(60), ElementsAre());
}

TEST_F(Saving, AnAnswerThatComesLateTakesNothingBack) {
  load();
  const auto release = rig.hold("GET", "*/v1/avatar", httpReply(200, R"({"assets":[],"playerAvatarType":"R6"})"));
  (void)thunks::GetAvatarData(session);
  rig.advance(1);
  wear("1");
  rig.fail("POST", "*/set-wearing-assets");
  EXPECT_EQ(sent(1).size(), 1u);
  release();
  rig.advance(1);
  EXPECT_EQ(*valueOf(slices::Avatar)->type, RigType::R6) << "what had not been touched is as the service has it";
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "1"));
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":true})");
  EXPECT_THAT(sent(20), ElementsAre(HasSubstr(R"("1")")));

  const auto releaseAgain = rig.hold("GET", "*/v1/avatar", httpReply(200, R"({"assets":[]})"));
  (void)thunks::GetAvatarData(session);
  rig.advance(1);
  wear("2");
  EXPECT_EQ(sent(10).size(), 1u);
  releaseAgain();
  rig.advance(1);
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "2")) << "it has been saved since";
}

// A package from a list, chosen while older clothes wait to be saved.
TEST_F(Saving, OfTwoWishesTheLastOneWins) {
  load();
  rig.fail("POST", "*/set-wearing-assets", HttpProblem::ConnectFail);
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":true})");
  rig.answer("GET", "*/v1/avatar", 200, R"({"assets":[{"id":7,"assetType":{"id":11}}]})");
  result(wearPackage({"7"}));
  EXPECT_THAT(sent(300), ElementsAre(HasSubstr(R"(["7"])")));
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "7"));

  const auto release = rig.hold("POST", "*/set-wearing-assets", httpReply(200, R"({"success":true})"));
  const auto wearing = wearPackage({"7"});
  rig.advance(1);
  wear("2");
  EXPECT_THAT(sent(10), ElementsAre(HasSubstr(R"(["7"])"))) << "one follows the other";
  release();
  EXPECT_THAT(sent(10), ElementsAre(HasSubstr(R"(["2"])")));
}

TEST_F(Saving, ACostumeTakesThePlaceOfAPackageThatWaitsForItsTurn) {
  load();
  rig.answer("GET", "*/outfits/7001/details", 200, R"({"assets":[{"id":8,"assetType":{"id":11}}]})");
  const auto release = rig.hold("POST", "*/set-body-colors", httpReply(200, R"({"success":true})"));
  store.dispatch(actions::SetBodyColors{{.head = 1}});
  rig.advance(1);
  (void)wearPackage({"7"});
  result(thunks::EquipOutfit(session, "7001"));
  release();
  const std::vector<std::string> calls = sent(20);
  EXPECT_THAT(calls, testing::Contains(HasSubstr(R"(["8"])")));
  EXPECT_THAT(calls, testing::Not(testing::Contains(HasSubstr(R"(["7"])"))));
}

TEST_F(Saving, APackageThatIsWornDoesNotCostTheCostumeThatIsOnItsWay) {
  load();
  const auto release =
      rig.hold("GET", "*/outfits/7001/details", httpReply(200, R"({"assets":[{"id":8,"assetType":{"id":11}}]})"));
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":true})");
  rig.answer("GET", "*/v1/avatar", 200, R"({"assets":[{"id":7,"assetType":{"id":11}}]})");
  const auto wearing = wearPackage({"7"});
  (void)thunks::EquipOutfit(session, "7001");
  result(wearing);
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "7"));
  release();
  rig.advance(1);
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "8"));
}

TEST_F(Saving, ACostumeThatWaitedForAPackageIsWornThoughItIsDeletedMeanwhile) {
  load();
  rig.answer("GET", "*/outfits/7001/details", 200, R"({"assets":[{"id":8,"assetType":{"id":11}}]})");
  const auto refuse = rig.hold("POST", "*/set-wearing-assets", httpReply(400, "{}"));
  (void)thunks::EquipOutfit(session, "7001");
  (void)wearPackage({"7"});
  rig.advance(1);
  store.dispatch(actions::RevokeOutfit{"7001"});
  refuse();
  rig.advance(1);
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "8"));
}

TEST_F(Saving, ACostumeIsNotMixedWithThePackageBeforeIt) {
  load();
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  rig.answer("GET", "*/outfits/7001/details", 200, R"({"assets":[{"id":8,"assetType":{"id":11}}]})");
  const auto tell = rig.hold("GET", "*/v1/avatar", httpReply(200, R"({"assets":[{"id":7,"assetType":{"id":8}}]})"));
  const auto release = rig.hold("POST", "*/set-wearing-assets", httpReply(200, R"({"success":true})"));
  (void)thunks::GetAvatarData(session);
  (void)wearPackage({"7"});
  result(thunks::EquipOutfit(session, "7001"));
  release();
  rig.advance(1);
  tell();
  rig.advance(0.5);
  EXPECT_THAT(allOf(*valueOf(slices::Avatar)->worn), ElementsAre("8"));
  EXPECT_THAT(sent(10), testing::Contains(HasSubstr(R"(["8"])")));
}

TEST_F(Saving, WhatIsWornThoughTheAnswerIsLostCountsAsWorn) {
  load();
  rig.fail("POST", "*/set-wearing-assets", HttpProblem::TimedOut);
  rig.answer("GET", "*/v1/avatar", 200, R"({"assets":[{"id":7,"assetType":{"id":11}}]})");
  result(wearPackage({"7"}));
  EXPECT_THROW(result(wearPackage({"8"})), Failure);
}

TEST_F(Saving, WhatIsShownGoesOutAgainWhileNobodyKnowsWhatIsWorn) {
  load();
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  rig.fail("POST", "*/set-wearing-assets", HttpProblem::TimedOut);
  rig.fail("GET", "*/v1/avatar", HttpProblem::TimedOut);
  (void)wearPackage({"7"});
  rig.advance(33);
  (void)asked();
  rig.answer("POST", "*/set-wearing-assets", 200, R"({"success":true})");
  EXPECT_THAT(sent(100), ElementsAre(HasSubstr(R"("1")")));
}

TEST_F(Saving, ALogOutWaitsForWhatIsNotSavedYet) {
  load();
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  const auto release = rig.hold("POST", "*/set-wearing-assets", httpReply(200, R"({"success":true})"));
  int finished = 0;
  const Connection hearing = saver.finished.connect([&] { ++finished; });
  wear("2");
  bool mayGo = false;
  lastSaves(session).andThen([&](Done) { mayGo = true; });
  EXPECT_THAT(sent(0.5), ElementsAre(HasSubstr(R"("2")")));
  EXPECT_FALSE(mayGo);
  release();
  rig.advance(0.5);
  EXPECT_TRUE(mayGo);
}

TEST_F(Saving, NothingIsSentForAUserWhoHasGone) {
  load();
  wear("1");
  EXPECT_EQ(sent(1).size(), 1u);
  wear("2");
  endRequestSession(session);
  store.reset({});
  session.begin("1002");
  store.dispatch(actions::SetLocalUserId{"1002"});
  EXPECT_THAT(sent(60), ElementsAre());
  EXPECT_EQ(valueOf(slices::Avatar), nullptr);
  load();
  wear("3");
  EXPECT_THAT(sent(1), ElementsAre(HasSubstr(R"("3")")));
}

}  // namespace
}  // namespace avatar
