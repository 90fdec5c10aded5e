#include <gtest/gtest.h>

#include "common/screen/actions.h"
#include "engine/input/Input.h"
#include "tests/widgets/Stage.h"
#include "widgets/frames/AppPageWithNavigationBar.h"
#include "widgets/frames/AppPageWithSmallGrid.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"

namespace {

using namespace vuxel;

TEST(FullscreenPageWithSafeArea, CoversTheScreenAndKeepsItsChildrenFree) {
  const engine::Insets inset = {10, 5, 10, 5};
  for (const auto& [keepsOffStatusBar, top] : {std::pair(true, 20.0), {false, 0.0}}) {
    Stage stage({.viewport = {600, 300}});
    stage.rig.host().screen.inset.set(inset);
    stage.store.dispatch(actions::SetGlobalGuiInset{inset});
    stage.store.dispatch(actions::SetStatusBarHeight{20});
    stage.show([keepsOffStatusBar = keepsOffStatusBar] {
      return make<widgets::FullscreenPageWithSafeArea>(
          {.includeStatusBar = keepsOffStatusBar, .children = {{"Child", Frame({Size = WHOLE})}}});
    });
    const Object& page = stage.rig.find("Page");
    EXPECT_EQ(page.get(PositionOnScreen), (Vector2{-10, -5}));
    EXPECT_EQ(page.get(SizeOnScreen), (Vector2{600, 300}));
    const Object& child = stage.rig.find("Child");
    EXPECT_EQ(child.get(PositionOnScreen), (Vector2{0, top}));
    EXPECT_EQ(child.get(SizeOnScreen), (Vector2{580, 290 - top}));
  }
}

TEST(ScrollingFrameWithExternalScrollBar, ShowsItsBarToAMouse) {
  Stage stage;
  stage.show([] {
    return make<widgets::ScrollingFrameWithExternalScrollBar>(
        {.attributes = {Size = {200, 100}}, .children = {{"Content", Frame({Size = {WHOLE, 500}})}}});
  });
  const Object& frame = stage.rig.find("Page");
  EXPECT_EQ(frame.get(ScrollBarThickness), 0);
  stage.rig.hover({50, 50});
  stage.rig.step();
  EXPECT_GT(frame.get(ScrollBarThickness), 0);
  const auto press = [&](InputState state, Vector2 point) {
    stage.rig.engine().input().queue({.kind = InputKind::Mouse, .state = state, .position = point});
    stage.rig.step();
  };
  press(InputState::Begin, {198, 10});
  for (const double y : {20, 30}) {  // beside the frame it is still pulled: 80 points are 400 of the canvas
    stage.rig.hover({250, y});
    stage.rig.step();
    EXPECT_NEAR(frame.get(CanvasPosition).y, (y - 10) * 5, 0.01);
  }
  press(InputState::End, {250, 30});
  stage.rig.step();
  EXPECT_EQ(frame.get(ScrollBarThickness), 0);
}

TEST(AppPageWithNavigationBar, ShowsItsContentOrHowToGetIt) {
  for (const auto& [formFactor, padding, top] :
       {std::tuple(FormFactor::COMPACT, 20.0, 64.0), {FormFactor::WIDE, 40.0, 125.0}}) {
    Stage stage;
    stage.store.dispatch(actions::SetFormFactor{formFactor});
    int retries = 0;
    const auto show = [&](RetrievalStatus status) {
      stage.show([&, status] {
        const auto text = [](const char* what) {
          return [what](double) { return TextLabel({Size = {WHOLE, 50}, Text = what}); };
        };
        return make<widgets::AppPageWithNavigationBar>({.dataStatus = status,
                                                        .renderContentOnLoading = text("Soon"),
                                                        .renderContentOnLoaded = text("Here"),
                                                        .onRetry = [&]() -> Promise<Done> {
                                                          ++retries;
                                                          return Promise<Done>::resolve({});
                                                        }});
      });
    };
    show(RetrievalStatus::Fetching);
    EXPECT_TRUE(stage.rig.findText("Soon"));
    show(RetrievalStatus::Failed);
    stage.rig.tap(stage.rig.find("Retry"));
    stage.rig.step();
    EXPECT_EQ(retries, 1);
    show(RetrievalStatus::Done);
    EXPECT_EQ(stage.rig.findText("Here")->get(PositionOnScreen), (Vector2{padding, top}));
  }
}

TEST(AppPageWithSmallGrid, HoldsCardsOrSaysThatThereAreNone) {
  Stage stage;
  stage.store.dispatch(actions::SetFormFactor{FormFactor::COMPACT});
  stage.store.dispatch(actions::SetScreenSize{{375, 667}});
  const auto card = [](std::size_t) -> Child { return {"", Frame({Size = WHOLE})}; };
  for (const std::size_t count : {0, 5}) {
    stage.show([=] {
      return make<widgets::AppPageWithSmallGrid>({.count = count,
                                                  .renderItem = card,
                                                  .getHeight = [](double width) { return width + 20; },
                                                  .noItemText = "No badges"});
    });
    EXPECT_EQ(static_cast<bool>(stage.rig.findText("No badges")), count == 0);
  }
  EXPECT_EQ(stage.rig.find("Item").get(SizeOnScreen), (Vector2{105, 125}));
}

}  // namespace
