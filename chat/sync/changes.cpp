#include "chat/sync/changes.h"

#include <map>

#include "chat/records/slices.h"
#include "chat/sync/thunks.h"
#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "engine/Local.h"

namespace chat {

namespace {

Promise<Done> carryOutAfter(Session& session, Change change, Promise<Done> before) {
  (void)co_await before.outcome();
  std::exception_ptr lost;
  try {
    co_return co_await change.send();
  } catch (const RequestFailure& failure) {
    if (!failure.mayHaveBeenDone()) throw;
    lost = std::current_exception();
  }
  const ConversationId id = change.conversationId;
  co_await askAnew(session, RetrievalStatus::NotStarted, [&session, id] { return thunks::CatchUp(session, id); });
  if (!change.isMade(session.state()[slices::Conversations].get(id).get())) std::rethrow_exception(lost);
  co_return Done{};
}

}  // namespace

Promise<Done> carryOut(Session& session, Change change) {
  Promise<Done>& last = engine::local<std::map<ConversationId, Promise<Done>>>()[change.conversationId];
  return last = carryOutAfter(session, std::move(change), last);
}

}  // namespace chat
