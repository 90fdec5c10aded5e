#include "chat/sync/reports.h"

#include <utility>

#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/http/NetworkProfiler.h"
#include "engine/Local.h"

namespace chat {

void reports::fetchedOlderConversations() {
  struct Counter {
    bool isReported = false;
  };
  if (!flags::isUniChatAnalyticsEnabled()) return;
  if (std::exchange(engine::local<Counter>().isReported, true)) return;
  Analytics().Diag.reportCounter(flags::UniChatFetchedOlderConversationCounter(), 1);
}

void reports::sentMessage(double seconds) {
  ReportToDiagByCountryCode("UniChatSendMessage", "RoundTripTime", seconds, 100);
}

void reports::receivedMessage(double seconds) {
  ReportToDiagByCountryCode("UniChatReceiveMessage", "MessageReceivedTime", 1000 * seconds,
                            flags::PercentReportingByCountryCode());
}

}  // namespace chat
