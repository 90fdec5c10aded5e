#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "chat/discussions/DiscussionsEntrypoint.h"
#include "chat/discussions/slices.h"
#include "chat/discussions/thunks.h"
#include "common/account/thunks.h"
#include "common/http/Networking.h"
#include "common/program/Surroundings.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "engine/input/Input.h"
#include "site/Site.h"

namespace chat {
namespace {

class DiscussionsTest : public testing::Test {
 protected:
  DiscussionsTest() { rig.advance(1); }
  void tap(const std::string& text) { tap(*rig.findText(text)); }
  void tap(const Object& object) {
    rig.tap(object);
    rig.advance(1);
  }
  ChannelId channel() const {
    for (const auto& [id, channels] : around.store.state()[slices::Channels]) {
      for (const Channel& one : channels) {
        if (one.title == "duck-count") return one.id;
      }
    }
    return {};
  }
  long countOf(const std::string& text) const { return std::ranges::count(rig.dump(), text, &Rig::Shown::text); }
  void write(const std::string& text) {
    tap(rig.find("Field/Input"));
    rig.type(text);
    rig.key(KeyCode::Return);
    rig.advance(1);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around{vuxel::make<DiscussionsEntrypoint>({.isVisible = true})};
};

TEST_F(DiscussionsTest, AGroupFoldsItsChannelsAway) {
  EXPECT_TRUE(rig.findText("#duck-count"));
  tap("Tin Whistle Works");
  EXPECT_EQ(rig.find("Channels").get(SizeOnScreen).y, 0);
  tap("Tin Whistle Works");
  EXPECT_EQ(rig.find("Channels").get(SizeOnScreen).y, 3 * 52);
}

TEST_F(DiscussionsTest, AGroupWithoutOneCanBeginItsDiscussion) {
  std::vector<Role> roles;
  thunks::GetRolesByGroupId(around.session, "1508").andThen([&](const auto& found) { roles = found; });
  (void)thunks::CreateDiscussion(around.session, "1508");
  rig.advance(1);
  ASSERT_FALSE(roles.empty());
  EXPECT_GT(roles.front().memberCount, 0);
  const auto create = std::ranges::find(rig.requests(), "POST", &engine::WebRequest::method);
  ASSERT_NE(create, rig.requests().end());
  EXPECT_EQ(create->body, R"({"type":"Group","targetId":1508})");
  const auto& known = around.store.state()[slices::Discussions];
  EXPECT_TRUE(std::ranges::any_of(known, [](const auto& one) { return one->groupId == GroupId("1508"); }));
}

TEST_F(DiscussionsTest, PeopleReadAndWriteInAChannel) {
  tap("#duck-count");
  EXPECT_TRUE(rig.findText("We do not have duck hats."));
  write("Ahoy");
  EXPECT_TRUE(rig.findText("Ahoy"));
  rig.answer("POST", "*/messages", 400, "{}");
  write("Lost");
  write("Gone");
  EXPECT_EQ(rig.find("Field/Input").get(Text), "") << "One can write on";
  rig.answer("POST", "*/messages", 200, R"({"id":"9","created":"2027","messageChunks":[{"message":"Found"}]})");
  rig.tap(*rig.findText("Lost"));
  tap("Lost");  // twice is once
  EXPECT_FALSE(rig.findText("Lost"));
  EXPECT_TRUE(rig.findText("Found"));
  EXPECT_TRUE(rig.findText("Gone"));
}

TEST_F(DiscussionsTest, AMessageGoesOutAsTyped) {
  tap("#duck-count");
  for (const std::string text : {"  a  ", "   "}) {
    write(text);
    EXPECT_EQ(rig.requests().back().body, R"({"message":")" + text + R"("})");
  }
}

TEST_F(DiscussionsTest, WhatIsOnItsWayOrHalfWrittenWaitsInTheChannel) {
  const auto leaveAndReturn = [this] {
    rig.engine().input().release();
    rig.back();
    rig.advance(1);
    tap("#duck-count");
  };
  const std::string longText(400, 'x');
  tap("#duck-count");
  const auto answer = rig.hold("POST", "*/messages", httpReply(400, "{}"));
  write(longText);
  EXPECT_TRUE(rig.findText(longText)) << "It is seen at once";
  rig.type("I was about to");
  rig.advance(0.1);
  leaveAndReturn();
  EXPECT_TRUE(rig.findText(longText));
  EXPECT_THROW(rig.find("Alert"), Failure);
  EXPECT_EQ(rig.find("Field/Input").get(Text), "I was about to");
  answer();
  rig.advance(1);
  leaveAndReturn();
  EXPECT_TRUE(rig.findText(longText));
  EXPECT_NO_THROW(rig.find("Alert")) << "It has a mark";
}

TEST_F(DiscussionsTest, OnlyALostAnswerMayHaveArrived) {
  tap("#duck-count");
  write("Same words");
  rig.answer("POST", "*/messages", 400, "{}");
  write("Same words");
  (void)thunks::FetchChannelMessages(around.session, channel());
  rig.advance(1);
  EXPECT_EQ(countOf("Same words"), 2);
  EXPECT_NO_THROW(rig.find("Alert"));
}

TEST_F(DiscussionsTest, AnAnswerThatSaysNothingTakesNoWordsAway) {
  tap("#duck-count");
  rig.answer("POST", "*/messages", 200, "{}");
  write("Into the fog");
  rig.advance(10);
  EXPECT_EQ(countOf("Into the fog"), 1);
  EXPECT_NO_THROW(rig.find("Alert"));
}

TEST_F(DiscussionsTest, AMessageThatIsThereStandsThereOnce) {
  tap("#duck-count");
  const auto answer = rig.hold("POST", "*/messages", httpReply(HttpProblem::TimedOut));
  rig.answer("GET", "*/messages", 200,
             R"({"data":[{"id":"9","created":"2027-01-01","messageChunks":[{"message":"Two"},{"message":"lines"}]}]})");
  tap(rig.find("Field/Input"));
  rig.type("Two\n\nlines");
  rig.advance(0.1);
  tap(rig.find("Line/Send"));
  (void)thunks::FetchChannelMessages(around.session, channel());
  rig.advance(1);
  EXPECT_EQ(countOf("Two") + countOf("Two\n\nlines"), 1);
  answer();
  rig.advance(1);
  EXPECT_EQ(countOf("Two"), 1);
  EXPECT_EQ(countOf("Two\n\nlines"), 0);
}

TEST_F(DiscussionsTest, WhoComesBackFindsWhatWasWrittenMeanwhile) {
  tap("#duck-count");
  around.show(vuxel::make<DiscussionsEntrypoint>({.isVisible = false}));
  rig.advance(1);
  rig.answer("GET", "*/messages", 200,
             R"({"data":[{"id":"9","created":"2027","messageChunks":[{"message":"Ahoy"}]}]})");
  around.show(vuxel::make<DiscussionsEntrypoint>({.isVisible = true}));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Ahoy"));
}

TEST_F(DiscussionsTest, WhatAnotherRunCouldNotSendIsStillThere) {
  rig.answer("POST", "*/messages", 500, "{}");
  tap("#duck-count");
  write("Lost");
  write("Arrived after all");
  around.store.reset({});
  around.show(vuxel::Frame({}));
  rig.step();
  around.show(vuxel::make<DiscussionsEntrypoint>({.isVisible = true}));
  rig.advance(1);
  rig.answer("GET", "*/messages", 200,
             R"({"data":[{"id":"9","created":"2027-01-01","messageChunks":[{"message":"Arrived after all"}]}]})");
  tap("#duck-count");
  EXPECT_TRUE(rig.findText("Lost"));
  EXPECT_EQ(std::ranges::count(rig.dump(), "Arrived after all", &Rig::Shown::text), 1);
}

TEST_F(DiscussionsTest, AnOddEntryLeavesTheOthersAlone) {
  rig.answer(
      "GET", "*/v1/channels*", 200,
      R"([{"channels":[{"id":"1","title":"lost"}]},7,{"discussionId":7901,"channels":[{},{"id":"2","title":"x"}]}])");
  (void)thunks::FetchDiscussions(around.session);
  rig.advance(1);
  EXPECT_EQ(thunks::FetchDiscussions.GetFetchingStatus(around.store.state()), RetrievalStatus::Done);
  EXPECT_EQ(around.store.state()[slices::Channels].get("7901").size(), 1u);
}

TEST_F(DiscussionsTest, ATapOnTheMessagesEndsTheTypingAndScrollingDoesNot) {
  tap("#duck-count");
  tap(rig.find("Field/Input"));
  rig.drag({100, 200}, {0, 50}, 0.3);
  rig.advance(1);
  EXPECT_TRUE(rig.find("Field/Input").get(IsFocused));
  tap(*rig.findText("Seconded."));
  EXPECT_FALSE(rig.find("Field/Input").get(IsFocused));
}

TEST_F(DiscussionsTest, WhatDidNotComeIsAskedForAgain) {
  rig.answer("GET", "*/messages", 500, "{}");
  tap("#duck-count");
  EXPECT_FALSE(rig.findText("We do not have duck hats."));
  write("Quack");
  rig.answer("GET", "*/messages", 200,
             R"({"data":[{"id":"9","created":"2027","messageChunks":[{"message":"Ahoy"}]}]})");
  tap(rig.find("Missing/More"));
  EXPECT_TRUE(rig.findText("Ahoy"));
}

TEST_F(DiscussionsTest, TheDetailsLeadToTheMembersAndTheBackButtonBack) {
  thunks::UpdateUsers(around.store, {{.id = "1015", .name = "Ada"}, {.id = "1016", .name = "Bo"}});
  tap("#duck-count");
  tap(rig.find("Buttons/Details"));
  EXPECT_TRUE(rig.findText("Tin Whistle Works"));
  tap("Channel Members");
  EXPECT_TRUE(rig.findText("Builder"));
  tap(rig.find("Search/Box"));
  rig.type("bo");
  rig.advance(0.1);
  EXPECT_FALSE(rig.findText("Ada"));
  EXPECT_TRUE(rig.findText("Owner"));
  for (int i = 0; i < 4; ++i) {  // the first ends the typing
    rig.back();
    rig.advance(1);
  }
  EXPECT_TRUE(rig.findText("Discussions"));
}

TEST_F(DiscussionsTest, ARoleThatDidNotComeIsMissedAndStrangersCount) {
  thunks::UpdateUsers(around.store, {{.id = "1015", .name = "Ada"}});
  rig.answer("GET", "*/roles/1602/users", {httpReply(400, "{}")}, 1);
  rig.answer("GET", "*/roles/1604/users", 200, R"({"data":[]})");
  tap("#duck-count");
  tap(rig.find("Buttons/Details"));
  tap("Channel Members");
  EXPECT_TRUE(rig.findText("Owner"));
  EXPECT_TRUE(rig.findText("+1"));
  EXPECT_TRUE(rig.findText("Guest")) << "Nobody has it";
  EXPECT_FALSE(rig.findText("Builder"));
  tap(rig.find("Missing/Retry"));
  EXPECT_TRUE(rig.findText("Ada"));
}

TEST_F(DiscussionsTest, TheNextUserDoesNotGetTheGroupsOfTheLast) {
  (void)thunks::FetchDiscussions(around.session);
  endRequestSession(around.session);
  thunks::ClearUserSpecificData(around.store);
  rig.advance(1);
  EXPECT_TRUE(around.store.state()[slices::Discussions].empty());
}

TEST_F(DiscussionsTest, AChannelIsOpenToEverybody) {
  const Shared<Discussion> discussion = around.store.state()[slices::Discussions].front();
  (void)thunks::CreateChannel(around.session, discussion, "bridges");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("#bridges"));
  const auto& requests = rig.requests();
  EXPECT_TRUE(std::ranges::any_of(requests, [](const engine::WebRequest& request) {
    return request.url.ends_with("channels/create") && request.body.find(R"("id":1604)") != std::string::npos;
  }));
}

}  // namespace
}  // namespace chat
