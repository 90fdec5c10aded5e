#include "app/games/reportQuickGameLaunch.h"

#include "common/reports/events.h"

namespace app {

void reportQuickGameLaunchEntry(const analytics::EventStream& stream) {
  events::quickGameLaunch(stream, "games", "entry");
}

void reportQuickGameLaunchSuccess(const analytics::EventStream& stream) {
  events::quickGameLaunch(stream, "games", "success");
}

void reportQuickGameLaunchFailed(const analytics::EventStream& stream, std::string_view reason) {
  events::quickGameLaunch(stream, "games", "failed", reason);
}

}  // namespace app
