#include "chat/sync/newest.h"

#include <map>

#include "common/http/Networking.h"
#include "common/http/StatusCodes.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace chat {

namespace {

struct Known {
  std::map<ConversationId, double> since;
  Newest unreadCounts;
};

// A "no" is an answer, too.
Promise<Done> unlessRefused(Session& /*session*/, Promise<Done> work) {
  try {
    co_await work;
  } catch (const RequestFailure& failure) {
    const bool isRefused = failure.StatusCode && *failure.StatusCode < StatusCodes::INTERNAL_SERVER_ERROR &&
                           *failure.StatusCode != StatusCodes::TOO_MANY_REQUESTS;
    if (!isRefused) throw;
  }
  co_return Done{};
}

}  // namespace

void hearOf(const ConversationId& id) { engine::local<Known>().since[id] = engine::now(); }

bool isNewestOf(const ConversationId& id, double asked) {
  double& since = engine::local<Known>().since[id];
  if (since > asked) return false;
  since = asked;
  return true;
}

Newest& unreadCounts() { return engine::local<Known>().unreadCounts; }

Promise<Done> insist(Session& session, std::function<Promise<Done>()> ask, Newest::Turn turn) {
  return askUntilAnswered<Done>(session, [&session, ask = std::move(ask), turn] {
    return turn.isCurrent() ? unlessRefused(session, ask()) : Promise<Done>();
  });
}

}  // namespace chat
