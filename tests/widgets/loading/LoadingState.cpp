#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/errors/mutedError.h"
#include "tests/widgets/Stage.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/loading/RetryButton.h"

namespace {

using namespace vuxel;
using testing::ElementsAre;
using widgets::StateMappingStyle;

constexpr RetrievalStatus NEW = RetrievalStatus::NotStarted, FETCHING = RetrievalStatus::Fetching,
                          DONE = RetrievalStatus::Done, FAILED = RetrievalStatus::Failed;

TEST(LoadingStateWrapper, FollowsTheFetch) {
  struct Case {
    StateMappingStyle style;
    std::vector<RetrievalStatus> statuses;
    std::string shown;  // after each: loading, failed, data
    int errors;
  };
  for (const Case& c :
       {Case{StateMappingStyle::LockStateAfterLoaded, {DONE, FETCHING, FAILED, NEW}, "dddd", 1},
        Case{StateMappingStyle::LockStateAfterLoaded, {NEW, FETCHING, FAILED, FETCHING, DONE}, "llffd", 0},
        Case{StateMappingStyle::AllowReloadAfterLoaded, {DONE, FETCHING, FAILED, FETCHING, DONE}, "dlffd", 0},
        Case{StateMappingStyle::LockStateAfterLoaded, {FAILED, NEW}, "ff", 1}}) {
    Stage stage;
    std::vector<std::string> errors;
    const Connection observed = mutedErrors().connect(
        [&](const std::string& message, const std::string&, const std::string&) { errors.push_back(message); });
    std::string shown;
    for (const RetrievalStatus status : c.statuses) {
      const auto word = [](const char* letter) { return [letter] { return TextLabel({Text = letter}); }; };
      stage.show([&] {
        return make<widgets::LoadingStateWrapper>({.dataStatus = status,
                                                   .renderOnLoaded = word("d"),
                                                   .renderOnLoading = word("l"),
                                                   .renderOnFailed = word("f"),
                                                   .stateMappingStyle = c.style,
                                                   .debugName = "HomePage"});
      });
      shown += stage.rig.find("Page").get(Text);
    }
    EXPECT_EQ(shown, c.shown);
    EXPECT_EQ(errors.size(), c.errors);
    if (c.shown == "dddd") {
      EXPECT_THAT(errors, ElementsAre("invalid state transition from component: HomePage! currentState: loaded, "
                                      "newDataStatus: NotStarted"));
    }
  }
}

TEST(LoadingStateWrapper, SaysAfterTenSecondsThatNothingCame) {
  Stage stage;
  const auto show = [&](RetrievalStatus status) {
    const auto word = [](const char* letter) { return [letter] { return TextLabel({Text = letter}); }; };
    stage.show([=] {
      return make<widgets::LoadingStateWrapper>({.dataStatus = status,
                                                 .renderOnLoaded = word("d"),
                                                 .renderOnLoading = word("l"),
                                                 .renderOnFailed = word("f")});
    });
    return stage.rig.find("Page").get(Text);
  };
  EXPECT_EQ(show(FETCHING), "l");
  stage.rig.advance(9);
  EXPECT_EQ(stage.rig.find("Page").get(Text), "l");
  stage.rig.advance(2);
  EXPECT_EQ(stage.rig.find("Page").get(Text), "f");
  EXPECT_EQ(show(DONE), "d");  // the repeats went on
}

class RetryButtonTest : public testing::Test {
 protected:
  void show(Callback<Promise<Done>()> onRetry) {
    stage.show([onRetry] { return make<widgets::RetryButton>({.onRetry = onRetry}); });
  }
  bool isWaiting() { return stage.rig.find("Page").findBelow("Shimmer") != nullptr; }
  void tap() {
    stage.rig.tap(stage.rig.find("Page"));
    stage.rig.step();
  }
  Stage stage;
  int retries = 0;
};

TEST_F(RetryButtonTest, WaitsForTheRetryAndAMoment) {
  for (const double seconds : {0.2, 4.0}) {
    retries = 0;
    show([this, seconds]() -> Promise<Done> {
      ++retries;
      return [](double time) -> Promise<Done> {
        co_await wait(time);
        throw Failure("Still no connection");
      }(seconds);
    });
    tap();
    const double last = std::max(seconds, 1.5);
    stage.rig.advance(last - 0.1);
    tap();
    EXPECT_TRUE(isWaiting());
    EXPECT_EQ(retries, 1);
    stage.rig.advance(0.2);
    EXPECT_FALSE(isWaiting());
    tap();
    EXPECT_EQ(retries, 2);
    stage.rig.advance(5);
  }
}

TEST_F(RetryButtonTest, OutlivesARetryThatThrowsAndNeedsOne) {
  show([]() -> Promise<Done> { throw Failure("At once"); });
  tap();
  EXPECT_TRUE(isWaiting());
  stage.rig.advance(1.6);
  EXPECT_FALSE(isWaiting());
  show({});
  tap();
  EXPECT_FALSE(isWaiting());
}

TEST(EmptyStatePage, ItsMessageFitsEveryScreen) {
  for (const auto& [screen, message] : {std::pair(300, 220), {1000, 400}}) {
    Stage stage({.viewport = {static_cast<double>(screen), 600}});
    stage.show([] { return widgets::EmptyStatePage({}); });
    const Object& label = stage.rig.find("Message");
    EXPECT_EQ(label.get(SizeOnScreen).x - 80, message);
    EXPECT_TRUE(label.get(TextFitsBox));
  }
}

TEST(EmptyStatePage, BelowAFigureOnAPhoneItCanStillBeRetried) {
  Stage stage({.viewport = {320, 170}});
  stage.show([] { return widgets::EmptyStatePage({}); });
  stage.rig.step();
  const Object& retry = stage.rig.find("Retry");
  EXPECT_GE(stage.rig.find("Message").get(PositionOnScreen).y, 0);
  EXPECT_LE(retry.get(PositionOnScreen).y + retry.get(SizeOnScreen).y, 170);
}

}  // namespace
