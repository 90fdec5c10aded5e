#pragma once

#include <functional>

#include "base/Promise.h"
#include "common/Ids.h"

class Session;

// Replies come in any order, and what the host tells comes between them. One that is older than what is known must not
// undo it.
namespace chat {

void hearOf(const ConversationId& id);  // the host has just told of it

// Whether nothing newer is known of it than a reply to what was asked then. If so, the reply is the newest.
bool isNewestOf(const ConversationId& id, double asked);

// Only the last count of unread conversations holds. Whatever changes the number begins a new one.
Newest& unreadCounts();

// For what nobody would ask for again: until the service gives an answer or says no, or something newer has taken the
// turn.
Promise<Done> insist(Session& session, std::function<Promise<Done>()> ask, Newest::Turn turn = Newest().begin());

}  // namespace chat
