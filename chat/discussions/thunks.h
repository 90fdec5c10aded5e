#pragma once

#include <string>

#include "chat/discussions/records.h"
#include "chat/records/Message.h"
#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(chat)

namespace chat::thunks {

// The discussions of the user's groups; then their channels, icons and roles, which come by themselves.
extern const Fetch<Done(Session&)> FetchDiscussions;
extern const Fetch<Done(Session&, ChannelId)> FetchChannelMessages;
extern const Fetch<Done(Session&, GroupId)> FetchGroupMembers;  // of each role
// As the discussions know them, with how many people each has.
Promise<std::vector<Role>> GetRolesByGroupId(Session& session, GroupId groupId);
Promise<Done> CreateDiscussion(Session& session, GroupId groupId);  // of a group that has none

// What a person writes stands in the channel at once, and stays there with a mark if it could not be sent: then it can
// be sent again. The messages of a channel leave in their order.
void PostChannelMessage(Session& session, const ChannelId& channelId, const std::string& message);
void PostChannelMessageAgain(Session& session, const ChannelId& channelId, const MessageId& messageId);
// All of the group can read and write in it.
Promise<Done> CreateChannel(Session& session, Shared<Discussion> discussion, std::string title);

}  // namespace chat::thunks
