#include <gtest/gtest.h>

#include "app/reports/counters.h"
#include "app/sign_up/thunks.h"
#include "common/http/StatusCodes.h"
#include "common/program/Surroundings.h"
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

TEST(Counters, TellWhyASignUpFailed) {
  EXPECT_EQ(counterOfFailedSignUp(SignUpErrorCodes::BundleIdNotValid, 403), "AppSignup-Failure-403-BundleIdNotValid");
  EXPECT_EQ(counterOfFailedSignUp(SignUpErrorCodes::TokenValidationFailed, 400), "AppSignup-Failure-400-BadRequest");
  EXPECT_EQ(counterOfFailedSignUp(SignUpV2ErrorCodes::TooManyAttempts, 429), "AppSignup-Failure-429-Throttled");
  EXPECT_EQ(counterOfFailedSignUp(SignUpV2ErrorCodes::InvalidEmail, {}), "AppSignup-Failure-UnknownError");

  Rig rig;
  Surroundings around;
  rig.host().device.kind = engine::Platform::Mac;
  rig.answer("POST", "*signup*", 403, R"({"errors":[{"code":12}]})");  // another code on one page
  for (const auto& [road, reason] : {std::pair{app::thunks::SignUpRoad::InSteps, "403-UsernameTaken"},
                                     std::pair{app::thunks::SignUpRoad::OnOnePage, "UnknownError"}}) {
    (void)app::thunks::SignUp(around.store, *around.networking, {.road = road});
    rig.advance(1);
    EXPECT_EQ(rig.analytics().back().name, std::string("AppSignup-Failure-") + reason);
  }
}

}  // namespace
