#include "chat/sync/reports.h"

#include <utility>

#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/http/NetworkProfiler.h"
#include "engine/Local.h"

namespace chat {

namespace {

void count(const std::string& counter) {
  if (flags::isUniChatAnalyticsEnabled()) Analytics().Diag.reportCounter(counter, 1);
}

}  // namespace

void reports::userLoadedChatAsFrequentUser() { count(flags::UniChatFrequentUserLoadedCounter()); }
void reports::userLoadedChatAsInfrequentUser() { count(flags::UniChatInfrequentUserLoadedCounter()); }

void reports::fetchedOlderConversations() {
  struct Counter {
    bool isReported = false;
  };
  if (std::exchange(engine::local<Counter>().isReported, true)) return;
  count(flags::UniChatFetchedOlderConversationCounter());
}

void reports::sentMessage(double seconds) {
  ReportToDiagByCountryCode("UniChatSendMessage", "RoundTripTime", seconds, 100);
}

void reports::receivedMessage(double seconds) {
  ReportToDiagByCountryCode("UniChatReceiveMessage", "MessageReceivedTime", 1000 * seconds,
                            flags::PercentReportingByCountryCode());
}

}  // namespace chat
