#pragma once

#include <string>

#include "chat/discussions/records.h"
#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(chat)

namespace chat::thunks {

// The discussions of the user's groups; then their channels, icons and roles, which come by themselves.
extern const Fetch<Done(Session&)> FetchDiscussions;
extern const Fetch<Done(Session&, ChannelId)> FetchChannelMessages;
extern const Fetch<Done(Session&, GroupId)> FetchGroupMembers;  // of each role

Promise<Done> PostChannelMessage(Session& session, ChannelId channelId, std::string message);
// All of the group can read and write in it.
Promise<Done> CreateChannel(Session& session, Shared<Discussion> discussion, std::string title);

}  // namespace chat::thunks
