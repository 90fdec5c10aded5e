#include "common/analytics/Analytics.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"

namespace {

using engine::Platform;

TEST(Analytics, EventsNameTheKindOfDevice) {
  Rig rig;
  const Analytics analytics;
  const std::pair<Platform, const char*> cases[] = {{Platform::Windows, "client"}, {Platform::Mac, "client"},
                                                    {Platform::Android, "mobile"}, {Platform::IOS, "mobile"},
                                                    {Platform::UWP, "mobile"},     {Platform::XboxOne, "console"}};
  for (const auto& [platform, target] : cases) {
    rig.host().device.kind = platform;
    analytics.EventStream.setKVREvent("home", "screenLoaded", {{"page", "Home"}});
    EXPECT_EQ(rig.analytics().back(),
              (engine::AnalyticsService::Entry{"event", target, "home", "screenLoaded", {{"page", "Home"}}}));
  }
  analytics.Diag.reportCounter("Errors", 2);
  EXPECT_EQ(rig.analytics().back().name, "Xbox-Errors");
  analytics.Diag.reportStats("Time", 2);
  EXPECT_EQ(rig.analytics().back().name, "Time");
  rig.host().refusals.refuse("device.platform");
  EXPECT_TRUE(analytics::platformTarget().starts_with("unknownUni"));
}

TEST(Analytics, RefusesBadValuesAndWorkWhileDisabled) {
  Rig rig;
  Analytics analytics;
  EXPECT_THROW(analytics.GoogleAnalytics.trackEvent("a", "b", {}, -1), Error);
  EXPECT_THROW(analytics.InfluxDb.reportSeries("a", {}, -15), Error);
  EXPECT_THROW(analytics.InfluxDb.reportSeries("a", {}, 150000), Error);
  analytics.GoogleAnalytics.trackEvent("a", "b");
  EXPECT_TRUE(rig.analytics().back().fields.empty());
  analytics.Diag.setEnabled(false);
  EXPECT_THROW(analytics.Diag.reportCounter("a", 1), Error);
  analytics.InfluxDb.reportSeries("a", {}, 10000);
  EXPECT_EQ(rig.analytics().size(), 2u);

  const Analytics silent = Analytics::mock();
  silent.Diag.reportCounter("a", 1);
  silent.EventStream.releaseKVREventStream();
  EXPECT_EQ(rig.analytics().size(), 2u);
}

TEST(BatchedEventStream, ReleasesTenSecondsAfterTheFirstEvent) {
  Rig rig;
  BatchedEventStream stream("mobile");
  const auto sent = [&] { return rig.analytics().size(); };
  stream.setKVREventStream("a", "b");
  rig.step(4);
  stream.setKVREventStream("a", "c");
  rig.step(6);
  EXPECT_EQ(sent(), 0u);  // exactly ten seconds
  rig.step(0.1);
  EXPECT_EQ(sent(), 2u);
  stream.setKVREventStream("a", "d");
  stream.releaseKVREventStream();
  EXPECT_EQ(sent(), 3u);
  rig.step(5);
  stream.setKVREventStream("a", "e");
  rig.step(9);
  EXPECT_EQ(sent(), 3u);
}

}  // namespace
