#include <gtest/gtest.h>

#include "app/reports/counters.h"
#include "common/http/StatusCodes.h"
#include "engine/Rig.h"

namespace {

using namespace app;

TEST(Counters, AreMarkedWithThePhonePlatform) {
  Rig rig;
  for (const auto& [platform, name] : {std::pair{engine::Platform::Android, "Android-AppLogin-Success"},
                                       std::pair{engine::Platform::IOS, "iOS-AppLogin-Success"},
                                       std::pair{engine::Platform::Mac, "AppLogin-Success"}}) {
    rig.host().device.kind = platform;
    reportEphemeralCounter(AppLoginCounterNames::Success);
    EXPECT_EQ(rig.analytics().back(), (engine::AnalyticsService::Entry{.call = "counter", .name = name, .value = 1}));
  }
  rig.host().refusals.refuse("device.platform");
  reportEphemeralCounter(AppLoginCounterNames::Failure);
  EXPECT_EQ(rig.analytics().size(), 3u);
}

TEST(Counters, TellWhyALogInFailed) {
  constexpr auto NONE = static_cast<LoginErrorCodes>(-1);
  // The service's own reason says more than the status.
  EXPECT_EQ(counterOfFailedLogin(LoginErrorCodes::Captcha, 403), "AppLogin-Failure-403-Captcha");
  EXPECT_EQ(counterOfFailedLogin(LoginErrorCodes::CTypeNotSupported, 500), "AppLogin-Failure-400-BadRequest");
  EXPECT_EQ(counterOfFailedLogin(LoginErrorCodes::TooManyAttempts, 429), "AppLogin-Failure-429-Throttled");
  EXPECT_EQ(counterOfFailedLogin(NONE, StatusCodes::REQUEST_TIMEOUT), "AppLogin-Failure-0-Timeout");
  EXPECT_EQ(counterOfFailedLogin(NONE, 403), "AppLogin-Failure-UnknownError");
  EXPECT_EQ(counterOfFailedLogin(NONE, {}), "AppLogin-Failure-UnknownError");
}

}  // namespace
