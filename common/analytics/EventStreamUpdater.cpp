#include "common/analytics/EventStreamUpdater.h"

#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"

namespace {

Promise<Done> releaseNowAndThen(const Analytics& analytics) {
  constexpr double USUAL = 10;
  const double period = flags::UniAnalyticsReleasePeriod();
  for (;;) {
    co_await wait(period > 0 ? period : USUAL);
    analytics.EventStream.releaseKVREventStream();
  }
}

}  // namespace

EventStreamUpdater::EventStreamUpdater(const Analytics& analytics) {
  run(releaseNowAndThen(analytics));
  listen(engine::current().closing, [&analytics] { analytics.EventStream.releaseKVREventStream(); });
}
