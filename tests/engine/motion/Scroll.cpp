#include "engine/motion/Scroll.h"

#include <cmath>
#include <optional>

#include "engine/input/Selection.h"
#include "engine/motion/Tween.h"
#include "tests/engine/Stage.h"

namespace {

class ScrollTest : public Stage {
 protected:
  ScrollTest() { engine.step(0); }

  double top() const { return list->get(CanvasPosition).y; }

  // A touch that has already become a scroll; from here on the content follows it.
  void grab(double y = 300) {
    finger = y;
    press({200, finger});
    finger += 10;
    move({200, finger + 1});
    move({200, finger});
    engine.step(0);
  }
  void drag(double way, double seconds = 0.5) {
    finger += way;
    move({200, finger});
    engine.step(seconds);
  }
  void letGo() {
    release({200, finger});
    engine.step(0);
  }

  ObjectRef list = add(Kind::ScrollingFrame, {0, 0, 400, 600}, {CanvasSize = Length2(0, 0, 0, 1000)});
  double finger = 0;
};

TEST_F(ScrollTest, AMouseMovesTheBarThatItTakes) {
  int presses = 0;
  add(Kind::ImageButton, {0, 0, 400, 2000}, {Activated = [&] { ++presses; }}, list);
  const auto click = [this](Vector2 from, std::initializer_list<std::pair<Vector2, double>> ways) {
    queue(InputKind::Mouse, InputState::Begin, from);
    for (const auto& [to, position] : ways) {
      queue(InputKind::PointerMove, InputState::Change, to);
      engine.step(0);
      EXPECT_NEAR(top(), position, 0.01);
    }
    queue(InputKind::Mouse, InputState::End, ways.size() > 0 ? std::prev(ways.end())->first : from);
    engine.step(0);
  };
  // 600 of 1000 points are seen: the bar has 240 to go for 400 of the canvas.
  click({395, 100}, {{{300, 220}, 200}, {{300, 400}, 400}, {{300, 280}, 300}, {{300, 160}, 100}});
  EXPECT_EQ(presses, 0);

  const Connection grown = list->on(changed(CanvasPosition), [&] {  // more comes above, once
    if (top() < 100) list->set({CanvasSize = Length2(0, 0, 0, 2000), CanvasPosition = Vector2{0, top() + 1000}});
  });
  click({395, 100}, {{{395, 70}, 1050}, {{395, 76}, 1070}});

  click({395, 20}, {});  // beside it
  EXPECT_EQ(presses, 1);
  list->set(ScrollBarTransparency = 1);
  click({395, 400}, {});
  EXPECT_EQ(presses, 2);
}

TEST_F(ScrollTest, AListThatShrinksAwayUnderAPulledBarKeepsItsPlace) {
  queue(InputKind::Mouse, InputState::Begin, {395, 100});
  for (const auto& [scale, y, position] : {std::tuple{1.0, 160.0, 100.0}, {0.0, 170.0, 100.0}, {1.0, 230.0, 200.0}}) {
    list->set(Scale = scale);
    queue(InputKind::PointerMove, InputState::Change, {395, y});
    engine.step(0);
    EXPECT_NEAR(top(), position, 0.01);
  }
}

TEST_F(ScrollTest, ThePullFollowsAtHalfTheWayAndIsBackInTime) {
  for (const auto& [start, way, pulled, edge] : {std::tuple{0.0, 60.0, -30.0, 0.0}, std::tuple{20.0, 60.0, -20.0, 0.0},
                                                 std::tuple{380.0, -80.0, 430.0, 400.0}}) {
    list->set(CanvasPosition = Vector2{0, start});
    grab();
    const Connection rounding = list->on(changed(CanvasPosition), [](Object& self) {
      const Vector2 at = self.get(CanvasPosition);
      self.set(CanvasPosition = Vector2{std::round(at.x), std::round(at.y)});
    });
    drag(way);
    EXPECT_EQ(top(), pulled);
    drag(-way);
    EXPECT_EQ(top(), start);  // the same way back
    drag(way);
    double atEnd = 0;
    const Connection end = list->on(InputEnd, [&] { atEnd = top(); });
    letGo();
    EXPECT_EQ(atEnd, pulled);
    engine.step(0.1);
    EXPECT_LT(std::abs(top() - edge), std::abs(pulled - edge) / 2);
    engine.step(0.1);
    EXPECT_NE(top(), edge);
    engine.step(0.1);
    EXPECT_EQ(top(), edge);
  }
}

TEST_F(ScrollTest, ElasticSaysWhatMayBePulled) {
  struct Case {
    Pull elastic;
    double canvas;
    double position;
  };
  for (const Case& test : {Case{Pull::Never, 1000, 0}, Case{Pull::WhenScrollable, 1000, -20},
                           Case{Pull::WhenScrollable, 500, 0}, Case{Pull::Always, 500, -20}}) {
    list->set(Elastic = test.elastic, CanvasSize = Length2(0, 0, 0, test.canvas));
    grab();
    drag(40);
    EXPECT_EQ(top(), test.position) << static_cast<int>(test.elastic) << " " << test.canvas;
    letGo();
    engine.step(1);
  }
  list->set(ScrollingEnabled = false, CanvasSize = Length2(0, 0, 0, 1000));
  grab();
  drag(-40);
  EXPECT_EQ(top(), 0);
}

TEST_F(ScrollTest, DragsAddUpWithWhatCodeWrites) {
  grab();
  drag(-50);
  list->set(CanvasPosition = Vector2{0, 200});
  drag(-10);
  EXPECT_EQ(top(), 210);
  list->set(CanvasPosition = Vector2{0, 900});  // cut, for nothing is pulled
  EXPECT_EQ(top(), 400);
}

TEST_F(ScrollTest, TheContentOfAScaledPageStaysUnderTheFinger) {
  list->set(Scale = 0.5);
  press({100, 200});
  move({100, 189});
  engine.step(0);
  move({100, 139});
  engine.step(0);
  EXPECT_EQ(top(), 102);  // a page of half the size moves twice as far
}

TEST_F(ScrollTest, SlowDragsAddUpThoughAHandlerRoundsThem) {
  const Connection rounding = list->on(changed(CanvasPosition), [](Object& self) {
    self.set(CanvasPosition = Vector2{0, std::floor(self.get(CanvasPosition).y + 0.5)});
  });
  grab();
  for (int i = 0; i < 80; ++i) drag(-0.25);
  EXPECT_EQ(top(), 20);
  for (int i = 0; i < 40; ++i) drag(0.25);
  EXPECT_EQ(top(), 10);
}

TEST_F(ScrollTest, ContentCoastsAfterAQuickDrag) {
  grab();
  for (int i = 0; i < 6; ++i) drag(-10, 0.02);
  release({200, finger});
  double atEnd = 0;
  const Connection end = list->on(InputEnd, [&] { atEnd = list->get(ScrollVelocity).y; });
  engine.step(0);
  EXPECT_NEAR(atEnd, -500, 1e-6);  // the content moves up
  const double from = top();
  engine.step(0.25);
  EXPECT_NEAR(list->get(ScrollVelocity).y, -250, 1e-6);
  EXPECT_NEAR(top() - from, 250 * 0.25 / std::numbers::ln2, 1e-6);
  for (int i = 0; i < 100; ++i) engine.step(0.02);  // the same course in any steps
  EXPECT_EQ(list->get(ScrollVelocity), Vector2{});
  EXPECT_NEAR(top() - from, 490 * 0.25 / std::numbers::ln2, 1);
}

TEST_F(ScrollTest, CoastingEndsAtTheEdgeAtATouchAndWhenStopped) {
  const auto fling = [&] {
    list->set(CanvasPosition = Vector2{0, 100});
    grab();
    for (int i = 0; i < 5; ++i) drag(-20, 0.02);
    letGo();
    engine.step(0.02);
    EXPECT_LT(list->get(ScrollVelocity).y, -500);
  };
  fling();
  engine.step(3);
  EXPECT_EQ(top(), 400);
  for (const bool isByTouch : {true, false}) {
    fling();
    isByTouch ? press({200, 100}) : engine.scrolling().stopInertia(*list);
    engine.step(0);
    const double stopped = top();
    engine.step(0.1);
    EXPECT_EQ(top(), stopped);
    release({200, 100});
    engine.step(0);
  }
}

TEST_F(ScrollTest, AFingerThatStopsTheContentPressesNothing) {
  int presses = 0;
  const ObjectRef button = add(Kind::ImageButton, {0, 0, 400, 1000}, {}, list);
  const Connection pressed = button->on(Activated, [&] { ++presses; });
  grab();
  for (int i = 0; i < 5; ++i) drag(-20, 0.02);
  letGo();
  engine.step(0.02);
  for (const int wanted : {0, 1}) {
    press({200, 100});
    release({200, 100});
    engine.step(0.1);
    EXPECT_EQ(presses, wanted);
  }
}

TEST_F(ScrollTest, ASwipeAcrossContentThatRollsIsTold) {
  std::optional<Direction> swiped;
  const ObjectRef page = add(Kind::Frame, {0, 0, 400, 600}, {Swiped = [&](Direction way, int) { swiped = way; }});
  add(Kind::ScrollingFrame, {0, 0, 400, 600}, {CanvasSize = Length2(0, 0, 0, 1000)}, page);
  grab();
  for (int i = 0; i < 5; ++i) drag(-20, 0.02);
  letGo();
  engine.step(0.02);
  press({200, 100});
  move({250, 100});
  engine.step(0.1);
  release({250, 100});
  engine.step(0);
  EXPECT_EQ(swiped, Direction::Right);
}

TEST_F(ScrollTest, AFingerThatRestsHasNoVelocity) {
  grab();
  drag(-100, 0.02);
  move({200, finger});
  engine.step(0.2);
  letGo();
  const double stopped = top();
  engine.step(0.1);
  EXPECT_EQ(top(), stopped);
}

TEST_F(ScrollTest, WritesByCodeAreCutToTheCanvas) {
  std::vector<double> told;
  const Connection listener =
      list->on(changed(CanvasPosition), [&](Object& self) { told.push_back(self.get(CanvasPosition).y); });
  list->set(CanvasPosition = Vector2{50, 700});
  list->set(CanvasPosition = Vector2{0, 800});
  list->set(CanvasSize = Length2(0, 0, 0, 700));
  engine.step(0);
  list->set(CanvasPosition = Vector2{0, -5});
  EXPECT_EQ(told, (std::vector<double>{400, 100, 0}));

  // Before the first layout nobody knows the range.
  const ObjectRef fresh = create(Kind::ScrollingFrame, {Size = Length2(1, 0, 1, 0), CanvasSize = Length2(0, 0, 2, 0),
                                                        CanvasPosition = Vector2{0, 900}});
  EXPECT_EQ(fresh->get(CanvasPosition).y, 900);
  fresh->setParent(layer.get());
  engine.step(0);
  EXPECT_EQ(fresh->get(CanvasPosition).y, 600);
}

// Messages come while the list springs back, or while a finger still pulls it.
TEST_F(ScrollTest, ContentMovesByWhatCodeWritesDuringAPull) {
  constexpr double ADDED = 600;
  constexpr double WHOLE = 1e6;  // code that wants to see the end may ask for more than there is
  struct Case {
    std::string what;
    double start, way;  // of the finger
    double write;       // on top of where the content stands
    double moved, rests;
  };
  const std::vector<Case> cases = {{"older ones above", 0, 80, ADDED, ADDED, 560},
                                   {"newer ones, to be followed", 400, -80, ADDED, ADDED, 1000},
                                   {"newer ones, left alone", 400, -80, 0, 0, 440},
                                   {"newer ones, to the end", 400, -80, WHOLE, ADDED, 1000}};
  for (const bool isHeld : {true, false}) {
    for (const Case& test : cases) {
      list->set(CanvasSize = Length2(0, 0, 0, 1000), CanvasPosition = Vector2{0, test.start});
      grab();
      drag(test.way);
      engine.step(0.2);  // the finger rests
      if (!isHeld) letGo();
      const double before = top();
      list->set(CanvasSize = Length2(0, 0, 0, 1000 + ADDED), CanvasPosition = Vector2{0, before + test.write});
      EXPECT_EQ(top(), before + test.moved) << test.what;
      if (isHeld) letGo();
      engine.step(0.1);
      engine.step(0.2);
      EXPECT_EQ(top(), test.rests) << test.what;
    }
  }
}

TEST_F(ScrollTest, GlidesToTheTop) {
  list->set(CanvasPosition = Vector2{0, 400});
  engine.scrolling().scrollToTop(*list);
  engine.step(0.15);
  EXPECT_NEAR(top(), 100, 1e-9);
  engine.step(0.15);
  EXPECT_EQ(top(), 0);
  tween(list, {CanvasPosition = Vector2{0, 100}}, 0.2, Easing::Linear);
  engine.step(0.1);
  EXPECT_DOUBLE_EQ(top(), 50);
}

}  // namespace
