#include "widgets/sheets/PeekView.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"

namespace {

using namespace vuxel;
using enum PeekViewState;
using testing::ElementsAre;

constexpr double HEIGHT = 667, BRIEF = 359;  // half of it, and the header

class Sheet : public testing::Test {
 protected:
  void show(widgets::PeekViewProps props = {}) {
    props.viewStateChanged = changed;
    props.bottomDockedContainerHeight = 84;
    props.bottomDockedContainerContent = TextButton({Size = WHOLE, Text = "Play", BackgroundColor = rgb(0, 180, 100)});
    Children rows;
    for (int i = 0; i < 30; ++i)
      rows.push_back({std::to_string(i), TextLabel({Size = {WHOLE, 40}, Text = "Row " + std::to_string(i)})});
    if (props.children.empty()) props.children = std::move(rows);
    stage.show([this, props] {
      return Frame({Size = WHOLE, BackgroundColor = rgb(120, 160, 200)},
                   {{"Behind", TextButton({Size = {WHOLE, 100}, Text = "Behind", Activated = [this] { ++taps; }})},
                    {"Sheet", make<widgets::PeekView>(props)}});
    });
  }
  void rest() { stage.rig.advance(1); }
  void go(PeekViewState state) {
    for (int tap = 0; tap < 4 && states.back() != state; ++tap) tapHeader();
    ASSERT_EQ(states.back(), state);
  }
  void tapHeader() {
    stage.rig.tap(stage.rig.find("Header"));
    rest();
  }
  void drag(double way, double velocity = 0) {  // up above 0
    stage.rig.drag(surface(), {0, -way}, velocity);
    rest();
  }
  Object& surface() { return stage.rig.find("Surface"); }
  double offset() { return surface().get(CanvasPosition).y; }

  Stage stage{{.viewport = {375, HEIGHT}}};
  std::vector<PeekViewState> states = {Hidden};
  int taps = 0;
  const Callback<void(PeekViewState, PeekViewState)> changed = [this](PeekViewState now, PeekViewState before) {
    EXPECT_EQ(before, states.back());
    states.push_back(now);
  };
};

TEST_F(Sheet, RisesOnceAndRests) {
  show();
  EXPECT_EQ(offset(), 0);
  stage.rig.advance(0.2);
  EXPECT_GT(offset(), 100);
  EXPECT_THAT(states, ElementsAre(Hidden));
  rest();
  EXPECT_THAT(states, ElementsAre(Hidden, Brief));
  EXPECT_EQ(offset(), BRIEF);
  stage.rig.picture("sheet-brief.png");
  EXPECT_GT(stage.rig.engine().quietTime(), 0);
}

TEST_F(Sheet, StandsAtOnceWithoutAnimation) {
  show({.mountAsFullView = true, .mountAnimation = false});
  EXPECT_THAT(states, ElementsAre(Hidden, Full));
  EXPECT_EQ(offset(), HEIGHT);
  stage.rig.picture("sheet-full.png");
}

TEST_F(Sheet, GoesWhereItIsDrawnOrFlung) {
  constexpr double WAY = HEIGHT - BRIEF;
  const struct {
    PeekViewState from;
    double way, velocity;
    PeekViewState to;
    bool canDragFullViewToBrief = false;
  } CASES[] = {
      {Brief, 0.25 * WAY, 0, Full},           {Brief, 0.15 * WAY, 0, Brief},    {Brief, 0.1 * WAY, 400, Full},
      {Brief, -0.1 * BRIEF, 0, Brief},        {Brief, -0.3 * BRIEF, 0, Closed}, {Brief, -0.1 * BRIEF, 400, Closed},
      {Brief, -2 * HEIGHT, 0, Closed},        {Closed, 0.3 * BRIEF, 0, Brief},  {Closed, 0.1 * BRIEF, 0, Closed},
      {Full, -0.15 * WAY, 0, Full},           {Full, -0.25 * WAY, 0, Closed},   {Full, -0.25 * WAY, 0, Brief, true},
      {Full, -0.25 * WAY, 600, Closed, true}, {Full, 200, 0, Extended},
  };
  for (const auto& [from, way, velocity, to, canDragFullViewToBrief] : CASES) {
    SCOPED_TRACE(testing::Message() << toText(from) << " by " << way << " at " << velocity);
    show({.canDragFullViewToBrief = canDragFullViewToBrief});
    rest();
    go(from);
    drag(way, velocity);
    EXPECT_EQ(toText(states.back()), toText(to));
  }
}

TEST_F(Sheet, ScrollsItsContentOnceItIsFull) {
  show({.mountAsFullView = true});
  rest();
  drag(200);
  EXPECT_THAT(states, ElementsAre(Hidden, Full, Extended));
  EXPECT_EQ(offset(), HEIGHT + 200);
  drag(-250);
  EXPECT_THAT(states, ElementsAre(Hidden, Full, Extended, Full));
  EXPECT_EQ(offset(), HEIGHT);
}

TEST_F(Sheet, ScrollsItsContentAtOnceWhereBriefFillsThePage) {
  show({.briefViewContentHeight = HEIGHT});
  rest();
  drag(200, 1000);
  EXPECT_THAT(states, ElementsAre(Hidden, Brief, Extended));
  EXPECT_GE(offset(), HEIGHT + 200);
}

TEST_F(Sheet, AWheelTakesItFromStateToState) {
  show();
  rest();
  const auto wheel = [this](double notches) {
    stage.rig.wheel({100, HEIGHT - 120}, {0, notches});
    rest();
    return states.back();
  };
  EXPECT_EQ(wheel(-1), Full);
  EXPECT_EQ(wheel(-1), Extended);
  EXPECT_EQ(wheel(1), Full);
  EXPECT_EQ(wheel(1), Closed);
}

TEST_F(Sheet, KeepsItsStateWhenTheDeviceTurns) {
  const auto turn = [this](double width, double height) {
    stage.rig.set("screen.viewport", Json::List{width, height});
    stage.rig.step();
  };
  show({.briefViewContentHeight = 400});
  rest();
  turn(HEIGHT, 375);
  EXPECT_EQ(offset(), 375);  // its header stays in sight
  stage.rig.picture("sheet-turned.png");
  tapHeader();
  EXPECT_EQ(states.back(), Closed);
  tapHeader();
  turn(375, HEIGHT);
  EXPECT_EQ(offset(), 425);
  tapHeader();
  drag(100);
  turn(HEIGHT, 375);
  EXPECT_EQ(offset(), 375 + 100);
  rest();
  EXPECT_THAT(states, ElementsAre(Hidden, Brief, Closed, Brief, Full, Extended));
}

TEST_F(Sheet, LetsThroughWhatIsMeantForThePageAbove) {
  show();
  rest();
  stage.rig.tap(stage.rig.find("Behind"));
  rest();
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(states.back(), Brief);
}

TEST_F(Sheet, HidesAndComesBackEvenWhenAskedOnItsWay) {
  show({.hidden = true});
  rest();
  show();
  stage.rig.advance(0.1);
  show({.hidden = true});
  rest();
  EXPECT_THAT(states, ElementsAre(Hidden, Brief, Hidden));
  EXPECT_EQ(offset(), 0);
}

TEST_F(Sheet, AShortContentCanBeFullToo) {
  show({.mountAsFullView = true, .children = {{"Text", TextLabel({Size = {WHOLE, 40}, Text = "Short"})}}});
  rest();
  EXPECT_EQ(offset(), HEIGHT);
  drag(-30);
  EXPECT_EQ(offset(), HEIGHT);
}

}  // namespace
