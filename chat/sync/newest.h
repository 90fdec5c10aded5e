#pragma once

#include "base/Promise.h"
#include "common/Ids.h"

// Replies come in any order, and what the host tells comes between them. One that is older than what is known must not
// undo it.
namespace chat {

void hearOf(const ConversationId& id);  // the host has just told of it

// Whether nothing newer is known of it than a reply to what was asked then. If so, the reply is the newest.
bool isNewestOf(const ConversationId& id, double asked);

// Only the last count of unread conversations holds. Whatever changes the number begins a new one.
Newest& unreadCounts();

// What the host tells of the chat's settings is newer than a reply on its way.
Newest& settingsReplies();

}  // namespace chat
