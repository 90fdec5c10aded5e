/*
 * Checks spring motion from a single Motor through a GroupMotor of named values up to the bindings
 * and components built on them. The engine is stepped by hand, and callbacks record the places
 * passed and count the reported ends. Most cases then compare the last place with the goal and
 * make sure that an end is told once, and not in the call that caused it.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "engine/Engine.h"
#include "packages/vello/Animated.h"
#include "packages/vello/SimpleMotion.h"
#include "packages/vuxel/Tree.h"

namespace {

using testing::ElementsAre;
using vello::Motor;
using vello::Spring;
using vello::Values;

struct Course {
  Engine engine;
  std::vector<double> steps;
  int completions = 0;
  // Declared last, so that what its callbacks write to exists before it and outlives it.
  Motor motor{0, [this](double value) { steps.push_back(value); }, [this] { ++completions; }};
  void advance(double seconds, double dt) {
    // Rounded, because a quotient such as 40 / (1.0 / 60) may fall just below 2400, and cutting it
    // off would lose a step.
    for (int i = 0; i < std::lround(seconds / dt); ++i) engine.step(dt);
  }
};

TEST(Vello, PlacesFollowTheEquationOfTheSpring) {
  // Ratios below 1 swing past the goal and 3 creeps towards it. 1 + 1e-7 lies beside the critical
  // case, where a formula that divides by the root of ratio * ratio - 1 loses its precision.
  for (const Spring spring : {Spring{}, Spring{64, 0.15}, Spring{2, 0.3}, Spring{2, 1 + 1e-7}, Spring{1, 3}}) {
    const auto placeAfter = [&](double seconds, double dt) {
      Course run;
      run.motor.setGoal(100, spring);
      run.advance(seconds, dt);
      return run.motor.value();
    };
    // In small steps of the equation itself.
    const double omega = 2 * M_PI * spring.frequency;
    double place = 0, speed = 0;
    constexpr double STEP = 1e-7;
    // A million steps of 1e-7 make up the 0.1 seconds compared below. The speed is advanced first
    // and the place uses the new speed, which keeps the stiff springs stable.
    for (int i = 0; i < 1000000; ++i) {
      speed += STEP * (omega * omega * (100 - place) - 2 * spring.dampingRatio * omega * speed);
      place += STEP * speed;
    }
    // One step of 0.1 and ten of 0.01 must land on the same place, so the motion may not depend on
    // the frame rate.
    EXPECT_NEAR(placeAfter(0.1, 0.1), place, 0.05);
    EXPECT_NEAR(placeAfter(0.1, 0.01), place, 0.05);
  }
}

TEST(Vello, ArrivesExactlyAndTellsOnce) {
  // Spring{0, 1} has no pull at all and must still arrive. Spring{1, 3} closes its distance at a
  // rate of about 1.08 a second, so from 1e9 it needs a good part of the 40 seconds.
  for (const Spring spring : {Spring{}, Spring{64, 0.15}, Spring{2, 0.3}, Spring{1, 3}, Spring{0, 1}}) {
    for (const double target : {100.0, 0.1, 1e9, 0.0}) {
      Course run;
      run.motor.setGoal(target, spring);
      run.advance(40, 1.0 / 60);
      EXPECT_EQ(run.steps.back(), target);
      EXPECT_EQ(run.completions, 1);
    }
  }
}

TEST(Vello, ANewGoalStartsFromThePresentPlaceAndSpeed) {
  Course run;
  run.motor.setGoal(100);
  run.advance(0.1, 0.01);
  // The way made in one step of 0.01 stands for the speed. A motor that started again from rest
  // would show almost none in the next step.
  const double speed = run.steps.back() - *(run.steps.end() - 2);
  run.motor.setGoal(0);
  run.advance(0.01, 0.01);
  EXPECT_NEAR(run.steps.back() - *(run.steps.end() - 2), speed, speed / 2);
  run.advance(5, 0.01);
  // The goal of 100 was replaced on the way and reports no end.
  EXPECT_EQ(run.completions, 1);
}

TEST(Vello, JumpsAndIdleGoalsCompleteAFrameLater) {
  Course run;
  run.motor.jump(5);
  // A jump tells its place within the call, but its end waits for the next frame, even one of no
  // length.
  EXPECT_THAT(run.steps, ElementsAre(5));
  EXPECT_EQ(run.completions, 0);
  run.engine.step(0);
  EXPECT_EQ(run.completions, 1);

  // Set while a frame is running, so the end comes in the frame after that one and not in the
  // same.
  engine::later([&] { run.motor.setGoal(5); });
  run.engine.step(0.01);
  EXPECT_EQ(run.completions, 1);
  run.engine.step(0.01);
  EXPECT_EQ(run.completions, 2);
  EXPECT_EQ(run.steps.back(), 5);

  run.steps.clear();
  run.motor.setGoal(50);
  // Drops the goal and takes the place 1 without calling either callback.
  run.motor.reset(1);
  run.advance(1, 0.1);
  EXPECT_TRUE(run.steps.empty());
  EXPECT_EQ(run.motor.value(), 1);
  EXPECT_EQ(run.completions, 2);
}

TEST(Vello, AMotorMayEndInItsOwnStep) {
  Engine engine;
  int steps = 0;
  std::unique_ptr<Motor> motor;
  motor = std::make_unique<Motor>(
      0,
      [&](double) {
        ++steps;
        // This destroys the motor inside its own callback, so the motor may not touch its members
        // once the callback returns, nor report an end.
        motor.reset();
      },
      [&] { ADD_FAILURE(); });
  motor->setGoal(0);
  engine.step(0.1);
  engine.step(0.1);
  EXPECT_EQ(steps, 1);
}

TEST(Vello, AGroupMovesEachValueByItself) {
  Engine engine;
  std::vector<Values> steps;
  int completions = 0;
  vello::GroupMotor motor(
      {{"x", 0}, {"y", 0}}, [&](const Values& values) { steps.push_back(values); }, [&] { ++completions; });
  motor.setGoals({{"x", 10}});
  engine.step(0.05);
  // x is still on its way and keeps moving. The jump gets no end of its own: the group tells one
  // when all its values rest.
  motor.jump({{"y", 3}});
  EXPECT_EQ(steps.back().at("y"), 3);
  EXPECT_GT(steps.back().at("x"), 0);
  for (int i = 0; i < 100; ++i) engine.step(0.05);
  EXPECT_EQ(steps.back(), (Values{{"x", 10}, {"y", 3}}));
  EXPECT_EQ(completions, 1);
}

TEST(Vello, SpringsAreDescribedInTwoWays) {
  const Spring plain = *vello::spring(1).spring;
  EXPECT_EQ(plain, Spring());
  const Spring spring = *vello::spring(1, 100, 10).spring;
  // Stiffness 100 gives an angular frequency of sqrt(100) = 10, and damping 10 a ratio of 10 / (2
  // * 10) = 0.5.
  EXPECT_NEAR(spring.frequency, 10 / (2 * M_PI), 1e-9);
  EXPECT_NEAR(spring.dampingRatio, 0.5, 1e-9);
}

TEST(Vello, AnAnimatedValueSpringsToWhatIsRendered) {
  Engine engine;
  int rests = 0;
  vello::Animated scale({5, 0.8}, [&] { ++rests; });
  const auto after = [&](double goal, double seconds) {
    const vuxel::Binding<double>& value = scale.to(goal);
    for (int i = 0; i < std::lround(seconds * 60); ++i) engine.step(1.0 / 60);
    return value.get();
  };
  // The first goal is taken as the place itself, without motion, and so no rest is counted for it.
  EXPECT_EQ(after(0.9, 0.1), 0.9);
  const double onItsWay = after(1, 0.05);
  EXPECT_GT(onItsWay, 0.9);
  EXPECT_LT(onItsWay, 1);
  EXPECT_EQ(after(1, 1), 1);
  EXPECT_EQ(rests, 1);
}

TEST(Vello, SimpleMotionRendersItsWayAndRestsOncePerChange) {
  Engine engine;
  const ObjectRef layer = create(vuxel::ScreenLayer);
  layer->setParent(&engine.root());
  int rests = 0;
  const Callback<void()> onRested = [&] { ++rests; };
  const auto bar = [&](double width) {  // a callback made anew in each render starts nothing
    // The width follows a spring, while the height has none and is passed on as it is.
    return vuxel::make<vello::SimpleMotion>({.style = {{"width", vello::spring(width)}, {"height", {7}}},
                                             .defaultStyle = {{"width", 0}},
                                             .onRested = onRested,
                                             .render = [](const Values& values) {
                                               return vuxel::Frame(
                                                   {Size = Length2(0, values.at("width"), 0, values.at("height"))});
                                             }});
  };
  vuxel::Tree tree(bar(0), layer, "Bar");
  const auto width = [&] { return layer->find("Bar")->get(Size).x.offset; };
  const auto run = [&] {
    for (int i = 0; i < 100; ++i) engine.step(0.02);
  };
  run();
  // Nothing had to move from 0 to 0, yet the mount counts as a change and rests once.
  EXPECT_EQ(rests, 1);
  tree.update(bar(100));
  engine.step(0.02);
  EXPECT_GT(width(), 0);
  EXPECT_LT(width(), 100);
  tree.update(bar(100));
  run();
  EXPECT_EQ(width(), 100);
  EXPECT_EQ(rests, 2);
  tree.update(bar(0));  // opened and closed in one frame
  tree.update(bar(100));
  run();
  // The goal is back where it was before the frame, and still this makes one rest, not two or
  // none.
  EXPECT_EQ(rests, 3);
}

}  // namespace
