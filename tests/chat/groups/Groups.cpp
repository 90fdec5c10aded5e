#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ChatScreens.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "engine/input/Input.h"
#include "site/Site.h"

namespace chat {
namespace {

using testing::ElementsAre;

class Groups : public testing::Test {
 protected:
  explicit Groups(std::map<std::string, std::string> settings = {})
      : rig({.settings = std::move(settings), .site = site.responder()}) {
    rig.step();
    store().dispatch(actions::SetScreenSize{{375, 667}});
    store().dispatch(actions::SetLocalUserId{"1"});
    thunks::UpdateUsers(store(), {{.id = "1", .name = "Me"},
                                  friendOf("2", "bob", PresenceType::ONLINE),
                                  friendOf("3", "Alice", PresenceType::OFFLINE),
                                  friendOf("4", "carl", PresenceType::IN_GAME),
                                  friendOf("5", "Dora"),
                                  friendOf("6", "Emil"),
                                  friendOf("7", "Fay")});
    rig.answer("GET", "*friends*", 500, "{}");
    for (const char* call : {"add-to", "remove-from", "rename-group"})
      rig.answer("POST", "*" + std::string(call) + "-conversation", 200, R"({"resultType":"Success"})");
  }
  static User friendOf(UserId id, std::string name, PresenceType presence = PresenceType::OFFLINE) {
    return {.id = std::move(id), .name = std::move(name), .isFriend = true, .presence = presence};
  }
  kelta::Store& store() { return around.store; }
  void open(Intent intent, RouteParameters parameters = {}) {
    store().dispatch(actions::SetRoute{intent, std::move(parameters)});
    rig.advance(0.5);
  }
  void have(std::vector<UserId> participants, const UserId& initiator = "1") {
    store().dispatch(actions::ReceivedConversation{{.id = "9",
                                                    .title = "Builders",
                                                    .isDefaultTitle = false,
                                                    .initiator = initiator,
                                                    .participants = std::move(participants),
                                                    .serverState = ServerState::CREATED}});
  }
  std::vector<std::string> names() const {  // of the listed people
    std::vector<std::string> all;
    for (const auto& one : rig.dump()) {
      if (one.path.ends_with("Words/Name")) all.push_back(one.text);
    }
    return all;
  }
  void tap(const std::string& text) {
    rig.tap(*rig.findText(text));
    rig.advance(0.5);
  }
  std::vector<std::string> sent(const std::string& address) const {
    std::vector<std::string> bodies;
    for (const auto& request : rig.requests()) {
      if (request.url.ends_with(address)) bodies.push_back(request.body);
    }
    return bodies;
  }
  Intent shown() { return store().state()[slices::Location].current()->intent; }

  site::Site site;
  Rig rig;
  Surroundings around{vuxel::make<ChatScreens>({.isVisible = true})};
};

TEST_F(Groups, FriendsAreFoundWithoutChangingPlaces) {
  open(Intent::CreateChat);
  EXPECT_THAT(names(), ElementsAre("carl", "bob", "Alice", "Dora", "Emil", "Fay"));
  thunks::UpdateUsers(store(), {friendOf("3", "Alice", PresenceType::IN_GAME)});
  rig.advance(0.1);
  EXPECT_EQ(names().front(), "carl") << "Nobody moves under the finger";
  rig.tap(rig.find("Search"));
  rig.advance(0.1);
  rig.type("L");
  rig.advance(0.1);
  EXPECT_THAT(names(), ElementsAre("Alice", "carl", "Emil"));
  tap("Emil");
  EXPECT_EQ(names().size(), 6u) << "A choice ends the search";
  EXPECT_TRUE(rig.findText("1/5"));
}

TEST_F(Groups, TwoTapsOfOneFrameChooseTwoFriends) {
  open(Intent::CreateChat);
  rig.tap(*rig.findText("carl"));
  rig.tap(*rig.findText("bob"));
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("2/5"));
}

TEST_F(Groups, FiveFriendsAreTheMost) {
  open(Intent::CreateChat);
  for (const char* name : {"carl", "bob", "Alice", "Dora", "Emil", "Fay"}) tap(name);
  EXPECT_TRUE(rig.findText("5/5"));
  ASSERT_EQ(store().state()[slices::Toast]->id, ToastIDs::TOO_MANY_PEOPLE);
  const Object& count = *rig.findText("5/5");
  EXPECT_GE(store().state()[slices::Toast]->top, count.get(PositionOnScreen).y + count.get(SizeOnScreen).y)
      << "The chosen ones stay in sight: one of them has to go";
}

TEST_F(Groups, OneGroupIsStartedAndOpened) {
  rig.answer("POST", "*start-group-conversation", 200,
             R"({"resultType":"Success","conversation":{"id":77,"conversationType":"MultiUserConversation"}})");
  open(Intent::NewChatGroup);
  tap("bob");
  tap("carl");
  rig.tap(*rig.findText("Create"));
  rig.step();
  rig.tap(*rig.findText("Create"));
  rig.advance(1);
  ASSERT_EQ(sent("start-group-conversation").size(), 1u);
  EXPECT_EQ(activeConversationId(store().state()), "77");
}

TEST_F(Groups, WhoLeavesWhileItIsStartedIsLedToItUnlessTheyReadAnother) {
  const auto leaveWhileStarting = [this](int id) {
    const std::string made = R"({"resultType":"Success","conversation":{"id":)" + std::to_string(id) + "}}";
    const auto answer = rig.hold("POST", "*start-group-conversation", httpReply(200, made));
    open(Intent::CreateChat);
    for (const char* const what : {"bob", "carl", "Chat"}) tap(what);
    store().dispatch(actions::PopRoute{});
    rig.advance(0.5);
    return answer;
  };
  leaveWhileStarting(77)();
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store().state()), "77");

  have({"1", "2", "3"});
  store().dispatch(actions::SetRoute{.popToIntent = Intent::ConversationHub});
  const auto answer = leaveWhileStarting(78);
  open(Intent::Conversation, {.conversationId = "9"});
  answer();
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store().state()), "9");
}

TEST_F(Groups, AFailedStartKeepsWhoWasChosen) {
  rig.answer("POST", "*start-group-conversation", 400, "{}");
  open(Intent::CreateChat);
  tap("bob");
  tap("carl");
  tap("Chat");
  rig.advance(1);
  EXPECT_EQ(shown(), Intent::CreateChat);
  EXPECT_TRUE(rig.findText("2/5"));
  EXPECT_EQ(store().state()[slices::Toast]->id, ToastIDs::NETWORK_ERROR);
  tap("Chat");
  EXPECT_EQ(sent("start-group-conversation").size(), 2u);
}

TEST_F(Groups, FriendsJoinAGroup) {
  have({"1", "2", "3"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  tap("Add Friends");
  EXPECT_THAT(names(), ElementsAre("carl", "Dora", "Emil", "Fay")) << "Who is in it can't be added";
  tap("Dora");
  tap("Add");
  EXPECT_THAT(sent("add-to-conversation"), ElementsAre(R"({"participantUserIds":["5"],"conversationId":"9"})"));
  EXPECT_EQ(shown(), Intent::Conversation);
}

TEST_F(Groups, WithoutTheNewGroupNobodyIsLedToTheOldChat) {
  store().dispatch(
      actions::ReceivedConversation{{.id = "8",
                                     .title = "bob",
                                     .conversationType = std::string(Conversation::ONE_TO_ONE_CONVERSATION),
                                     .participants = {"1", "2"},
                                     .serverState = ServerState::CREATED}});
  rig.answer("POST", "*start-group-conversation", 400, "{}");
  open(Intent::Conversation, {.conversationId = "8"});
  open(Intent::EditChatGroup, {.conversationId = "8"});
  tap("Dora");
  tap("Add");
  EXPECT_EQ(shown(), Intent::EditChatGroup);
  EXPECT_EQ(store().state()[slices::Toast]->id, ToastIDs::NETWORK_ERROR);
}

TEST_F(Groups, AFullGroupTakesNobody) {
  have({"1", "2", "3", "4", "5", "6"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  EXPECT_EQ(names().size(), 3u);
  tap("Show More (3)");
  EXPECT_EQ(names().size(), 6u);
  tap("Add Friends");
  EXPECT_EQ(shown(), Intent::GroupDetail);
  EXPECT_TRUE(store().state()[slices::Toast]);
}

TEST_F(Groups, WithTheNewerDetailsAGroupIsFullOneFriendEarlier) {
  rig.host().settings.set("VuxelChatDetails_DEV", "true");
  have({"1", "2", "3", "4", "5"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  tap("Add Friends");
  EXPECT_EQ(shown(), Intent::GroupDetail);
  EXPECT_EQ(store().state()[slices::Toast]->messageArguments, (TextArguments{{"friendNum", "4"}}));
  store().dispatch(actions::RemovedConversation{"9"});
  have({"1", "2", "3", "4"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  tap("Add Friends");
  EXPECT_TRUE(rig.findText("0/1"));
}

class GroupsWhileTypingStays : public Groups {
 protected:
  GroupsWhileTypingStays() : Groups({{"TextBoxOverrideManualFocusRelease", "true"}}) {}
};

TEST_F(GroupsWhileTypingStays, OnlyTheButtonOfTheHeaderEndsIt) {
  open(Intent::CreateChat);
  tap("bob");
  rig.tap(rig.find("Search"));
  rig.advance(0.1);
  const auto isTyping = [this] { return static_cast<bool>(rig.engine().input().focusedBox()); };
  tap("1/5");
  EXPECT_TRUE(isTyping());
  tap("Chat");
  EXPECT_FALSE(isTyping());
}

TEST_F(Groups, OnlyTheOwnerRemovesMembers) {
  have({"1", "2", "3"}, "2");
  open(Intent::GroupDetail, {.conversationId = "9"});
  tap("Alice");
  EXPECT_TRUE(rig.findText("Report User"));
  EXPECT_FALSE(rig.findText("Remove from Group"));
  store().dispatch(actions::RemovedConversation{"9"});
  have({"1", "2", "3"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  tap("Alice");
  tap("Remove from Group");
  EXPECT_TRUE(rig.findText("Are you sure you want to remove Alice from this chat group?"));
  tap("Remove");
  EXPECT_THAT(sent("remove-from-conversation"), ElementsAre(R"({"participantUserId":"3","conversationId":"9"})"));
  EXPECT_EQ(shown(), Intent::GroupDetail);
}

TEST_F(Groups, ADoubleTapTouchesOneScreen) {
  have({"1", "2", "3"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  const auto tapTwice = [this](const std::string& text) {
    const Object& label = *rig.findText(text);
    const Vector2 place = label.get(PositionOnScreen) + label.get(SizeOnScreen) * 0.5;
    rig.tap(place);
    rig.advance(0.15);
    rig.tap(place);
    rig.advance(1);
  };
  tapTwice("Chat Group Name");
  EXPECT_TRUE(rig.findText("Save"));
  tap("Cancel");
  tapTwice("Add Friends");
  EXPECT_TRUE(rig.findText("0/3"));
}

TEST_F(Groups, TwoTapsOfOneFrameOpenAndLeaveOneScreen) {
  have({"1", "2", "3"});
  open(Intent::Conversation, {.conversationId = "9"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  const auto tapTwice = [this](Vector2 point) {
    rig.tap(point);
    rig.tap(point);
    rig.advance(0.5);
  };
  tapTwice(rig.findText("Leave Group")->get(PositionOnScreen) + Vector2{5, 5});
  tap("Stay");
  EXPECT_EQ(shown(), Intent::GroupDetail);
  EXPECT_FALSE(rig.findText("Stay"));
  tapTwice({27, 22});  // the way back
  EXPECT_EQ(shown(), Intent::Conversation);
}

TEST_F(Groups, FriendsWhoDidNotComeAreAskedForAgain) {
  store().dispatch(actions::SetLocalUserId{site.world.userId});
  for (const char* id : {"2", "3", "4", "5", "6", "7"}) thunks::FriendshipDestroyed(around.session, id);
  open(Intent::CreateChat);
  EXPECT_TRUE(names().empty());
  const std::string friends = R"({"data":[{"id":2,"name":"bob","isOnline":false}]})";
  rig.answer("GET", "*friends*", 200, friends);
  rig.tap(rig.find("Missing/Sign"));
  rig.advance(1);
  EXPECT_THAT(names(), ElementsAre("bob"));
}

TEST_F(Groups, WhoHasNobodyToAddIsToldSo) {
  store().dispatch(actions::SetLocalUserId{site.world.userId});
  for (const char* id : {"3", "4", "5", "6", "7"}) thunks::FriendshipDestroyed(around.session, id);
  rig.answer("GET", "*friends*", 200, R"({"data":[{"id":2,"name":"bob"}]})");
  have({site.world.userId, "2"});
  open(Intent::EditChatGroup, {.conversationId = "9"});
  EXPECT_TRUE(names().empty());
  EXPECT_TRUE(rig.findText("No results found."));
}

TEST_F(Groups, TheNameIsChangedAndTheGroupLeft) {
  have({"1", "2", "3"});
  open(Intent::GroupDetail, {.conversationId = "9"});
  tap("Chat Group Name");
  rig.type("!");
  rig.advance(0.1);
  store().dispatch(actions::RenamedGroupConversation{.conversationId = "9", .title = "Diggers"});  // by somebody else
  rig.advance(0.1);
  tap("Save");
  EXPECT_THAT(sent("rename-group-conversation"), ElementsAre(R"({"conversationId":"9","newTitle":"Builders!"})"));
  tap("Leave Group");
  tap("Leave");
  EXPECT_THAT(sent("remove-from-conversation"), ElementsAre(R"({"participantUserId":"1","conversationId":"9"})"));
}

}  // namespace
}  // namespace chat
