#include <gtest/gtest.h>

#include <optional>

#include "base/Error.h"
#include "engine/Tasks.h"
#include "tests/widgets/Stage.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace {

using namespace vuxel;

class LoadMore : public testing::Test {
 protected:
  void show(double height, bool hasMoreRows = true) {
    stage.show([=, this] {
      return make<widgets::RefreshScrollingFrameWithLoadMore>(
          {.frame = {.refresh = refresh,
                     .children = {{"Rows", Frame({Size = {WHOLE, height}, BackgroundColor = rgb(200, 220, 240)})}}},
           .onLoadMore = load,
           .hasMoreRows = hasMoreRows});
    });
    stage.rig.advance(0.1);
  }
  void scrollTo(double position) {
    column().set(CanvasPosition = Vector2{0, position});
    stage.rig.step();
  }
  Object& column() { return stage.rig.find("Column"); }

  Stage stage{{.viewport = {375, 800}}};
  int loads = 0, refreshes = 0;
  const Callback<Promise<Done>()> refresh = [this]() -> Promise<Done> {
    ++refreshes;
    co_await wait(0.5);
    co_return Done{};
  };
  std::optional<Resolver<Done>> pending;
  const Callback<Promise<Done>()> load = [this] {
    ++loads;
    return Promise<Done>::create([this](Resolver<Done> resolver) { pending = std::move(resolver); });
  };
};

TEST_F(LoadMore, LoadsOnceNearItsEndAndAgainAfterAFailure) {
  show(5000);
  scrollTo(2200);
  EXPECT_EQ(loads, 0);
  scrollTo(2300);
  scrollTo(2400);
  EXPECT_EQ(loads, 1);
  scrollTo(4300);
  stage.rig.picture("load-more.png");
  pending->reject(std::make_exception_ptr(Failure("No network")));
  stage.rig.step();
  EXPECT_EQ(loads, 1);
  scrollTo(4100);
  EXPECT_EQ(loads, 1) << "Each step of a fling would ask";
  stage.rig.advance(3);
  scrollTo(4300);
  EXPECT_EQ(loads, 2);
}

TEST_F(LoadMore, OnlyARealPullRefreshes) {
  show(5000, false);
  const auto pull = [&](double way) {
    stage.rig.drag(column(), {0, way});
    stage.rig.advance(1);
    return refreshes;
  };
  EXPECT_EQ(pull(1), 0);
  EXPECT_EQ(pull(20), 0);
  EXPECT_EQ(pull(40), 1);
}

TEST_F(LoadMore, LoadsWithoutAScrollUntilItsWindowIsFull) {
  show(300);
  EXPECT_EQ(loads, 1);
  pending->reject(std::make_exception_ptr(Failure("No network")));
  stage.rig.advance(1);
  EXPECT_EQ(loads, 1);
  stage.rig.drag(column(), {0, 100});
  stage.rig.advance(1);
  EXPECT_EQ(loads, 1) << "Each step of the wheel that a pull opens would ask";
  show(600);
  EXPECT_EQ(loads, 2);
  pending->resolve({});
  show(900);
  EXPECT_EQ(loads, 2);
}

TEST_F(LoadMore, SaysThatALongListHasEnded) {
  show(500, false);
  EXPECT_FALSE(stage.rig.findText("Back to Top"));
  show(2000, false);
  scrollTo(2000);
  stage.rig.picture("end-of-scroll.png");
  stage.rig.tap(*stage.rig.findText("Back to Top"));
  stage.rig.advance(1);
  EXPECT_EQ(column().get(CanvasPosition).y, 0);
  EXPECT_EQ(loads, 0);
}

}  // namespace
