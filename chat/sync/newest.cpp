#include "chat/sync/newest.h"

#include <map>

#include "engine/Local.h"
#include "engine/Tasks.h"

namespace chat {

namespace {

struct Known {
  std::map<ConversationId, double> since;
  Newest unreadCounts, settingsReplies;
};

}  // namespace

void hearOf(const ConversationId& id) { engine::local<Known>().since[id] = engine::now(); }

bool isNewestOf(const ConversationId& id, double asked) {
  double& since = engine::local<Known>().since[id];
  if (since > asked) return false;
  since = asked;
  return true;
}

Newest& unreadCounts() { return engine::local<Known>().unreadCounts; }

Newest& settingsReplies() { return engine::local<Known>().settingsReplies; }

}  // namespace chat
