#include "chat/sync/changes.h"

#include <map>

#include "chat/records/slices.h"
#include "chat/sync/thunks.h"
#include "common/http/doOnce.h"
#include "engine/Local.h"

namespace chat {

namespace {

Promise<bool> isMade(Session& session, Change change) {
  co_await thunks::CatchUp(session, change.conversationId);
  co_return change.isMade(session.state()[slices::Conversations].get(change.conversationId).get());
}

Promise<Done> carryOutAfter(Session& session, Change change, Promise<Done> before) {
  (void)co_await before.outcome();
  co_return co_await doOnce(session, change.send(), Done(), [&session, change] { return isMade(session, change); });
}

}  // namespace

Promise<Done> carryOut(Session& session, Change change) {
  Promise<Done>& last = engine::local<std::map<ConversationId, Promise<Done>>>()[change.conversationId];
  return last = carryOutAfter(session, std::move(change), last);
}

}  // namespace chat
