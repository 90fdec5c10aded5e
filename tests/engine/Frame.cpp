/*
 * Drives an engine by hand, with step(seconds) as its clock, and checks when timers, answers,
 * coroutines, listeners and object handlers run. The handlers append to a log or count into locals
 * they hold by reference, and the test compares these after its steps, so a missing, doubled or
 * misplaced call shows. Each test makes its Engine before anything that schedules work or creates
 * objects.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"

namespace {

using Log = std::vector<std::string>;

// The name is taken by value because the coroutine uses it after the caller's statement has ended;
// the log is held by reference and must outlive the wait.
Promise<Done> waitFor(double seconds, Log& log, std::string name) {
  co_await wait(seconds);
  log.push_back(name);
  co_return Done{};
}

Promise<Done> countFrames(Log& log) {
  while (true) log.push_back("frame " + std::to_string(co_await nextFrame()));
}

TEST(Frame, DueWorkRunsByTimeAndNewWorkWaitsForTheNextFrame) {
  Engine engine;
  Log log;
  // Registered before the 0.1 timer but expected after it, so due time decides and not the order
  // of the calls.
  engine::after(0.2, [&] { log.push_back("0.2"); });
  engine::after(0.1, [&] {
    log.push_back("0.1");
    engine::later([&] { log.push_back("later"); });
  });
  // Due together with the 0.1 timer, so without the cancel its entry would show up in the first
  // step.
  Timer cancelled = engine::after(0.1, [&] { log.push_back("never"); });
  cancelled.cancel();
  const auto waiting = waitFor(0.3, log, "0.3");
  for (int i = 0; i < 2; ++i) engine.step(0.1);
  EXPECT_EQ(log, (Log{"0.1", "later", "0.2"}));
  engine.step(0.1);  // three steps of 0.1 s are 0.3 s
  EXPECT_EQ(log.back(), "0.3");
}

TEST(Frame, AnAnswerWaitsForAWholeAnnouncement) {
  Engine engine;
  int frame = 0;
  std::map<std::string, int> arrived;
  // The name is copied because the answer comes in a later frame, while frame is read by reference
  // at that moment and so records the arrival.
  const auto ask = [&](const std::string& name) { engine.arrive(engine.ask(), [&, name] { arrived[name] = frame; }); };
  bool asked = false;
  const Connection announcing = engine.onAnnounce.connect([&] {
    if (!asked) ask("announcement");
  });
  // Setting asked here limits both questions to the first frame. The announcement still gets its
  // question in, so it must be told before the first update.
  engine.onUpdate = [&] {
    if (!asked) ask("update");
    asked = true;
    return false;
  };
  engine::later([&] { ask("due work"); });
  for (frame = 1; frame <= 4; ++frame) engine.step(0.1);
  // All three ask in frame 1. Due work has its answer in frame 2, the other two only in frame 3.
  EXPECT_EQ(arrived, (std::map<std::string, int>{{"due work", 2}, {"announcement", 3}, {"update", 3}}));
}

TEST(Frame, IsQuietWhileNothingMovesByItself) {
  Engine engine;
  const ObjectRef layer = create(Kind::ScreenLayer, {}, {create(Kind::TextBox, {Text = "text"})});
  layer->setParent(&engine.root());
  const ObjectRef box = layer->children().front()->ref();
  // Gives the quiet time right after the act and again after the given seconds. The steps of 0 let
  // queued work and input take effect without moving the clock.
  const auto quietAfter = [&](const std::function<void()>& act, double seconds) {
    engine.step(0);
    act();
    engine.step(0);
    const double busy = engine.quietTime();
    engine.step(seconds);
    return std::pair(busy, engine.quietTime());
  };
  const auto press = [&](InputState state) {
    engine.input().queue({.kind = InputKind::Key, .state = state, .key = KeyCode::Left});
  };
  constexpr double FOREVER = HUGE_VAL;
  EXPECT_EQ(quietAfter([] {}, 0), std::pair(FOREVER, FOREVER));
  // The checks build on each other through this 3 s timer: 2.0 are left after 1 s, 1.5 after the
  // tween's 0.5 s and 0.5 after the key was held for 1 s. A running tween or a held key makes the
  // quiet time 0 meanwhile.
  EXPECT_EQ(quietAfter([] { engine::after(3, [] {}); }, 1), std::pair(3.0, 2.0));
  EXPECT_EQ(quietAfter([&] { tween(box, {Rotation = 90}, 0.5); }, 0.5), std::pair(0.0, 1.5));
  EXPECT_EQ(quietAfter([&] { press(InputState::Begin); }, 1), std::pair(0.0, 0.0));
  EXPECT_EQ(quietAfter([&] { press(InputState::End); }, 2), std::pair(0.5, FOREVER));
  EXPECT_EQ(quietAfter([&] { engine.input().focus(*box); }, 0.125), std::pair(0.5, 0.375));  // the caret blinks
}

TEST(Frame, TheRenderStepRunsBindingsByPriorityThenListenersThenWaiters) {
  Engine engine;
  Log log;
  // Bound first but with the larger number, so the log shows that lower priorities run earlier.
  engine.bindStep("last", 2000, [&](double) { log.push_back("last"); });
  engine.bindStep("input", 100, [&](double) { log.push_back("input"); });
  const Connection listener = engine.renderStep.connect([&](double) { log.push_back("step"); });
  const auto waiting = countFrames(log);
  engine.step(0.5);
  engine.unbindStep("last");
  engine.step(0.25);
  EXPECT_EQ(log, (Log{"input", "last", "step", "frame 0.500000", "input", "step", "frame 0.250000"}));
}

Promise<Done> noteIdle(const Busy& busy, Log& log, std::string name) {
  co_await busy.idle();
  log.push_back(name);
  co_return Done{};
}

TEST(Frame, OneAtATimeAndWhoeverWaitsGoesOnAFrameLater) {
  Engine engine;
  Log log;
  Busy busy;
  auto guard = busy.enter();
  // A second enter gives nothing while the guard is held.
  EXPECT_FALSE(busy.enter());
  const auto first = noteIdle(busy, log, "first"), second = noteIdle(busy, log, "second");
  engine.step(0);
  // Releasing resumes nobody on the spot; both waiters go on in the next step, in the order they
  // began to wait.
  guard.reset();
  EXPECT_TRUE(log.empty());
  engine.step(0);
  EXPECT_EQ(log, (Log{"first", "second"}));
  // Waiting for idle does not enter, so the place is still free after both have gone on.
  EXPECT_TRUE(busy.enter());
}

TEST(Frame, AnErrorEndsOnlyItsHandlerAndIsReported) {
  Engine engine;
  Log log;
  const Connection listener =
      engine.scriptError.connect([&](const std::string& message, const std::string& stack, const std::string&) {
        log.push_back(message);
        EXPECT_NE(stack.find("Frame.cpp, line "), std::string::npos);
        // If this error were reported like others, the listener would be called again and the log
        // would hold a third entry.
        throw Error("an error inside the listener goes no further");
      });
  const Connection quiet = engine.printed.connect([](const std::string&, bool) {});
  engine::later([] { throw Error("broken"); });
  engine::later([&] { log.push_back("next"); });
  engine.step(0);
  EXPECT_EQ(log, (Log{"broken", "next"}));
}

TEST(Object, JoiningAndLeavingTellsParentsFirst) {
  Engine engine;
  Log log;
  const auto watch = [&](const std::string& name) {
    return Attributes{Name = name, Attached = [&log, name] { log.push_back(name + " attached"); },
                      Detached = [&log, name] { log.push_back(name + " detached"); }};
  };
  // Created objects are not attached until their top parent joins the root, so the log stays empty
  // and the path lacks the root's name before and after.
  const ObjectRef child = create(Kind::Frame, watch("child"));
  const ObjectRef parent = create(Kind::Frame, watch("parent"), {child});
  EXPECT_TRUE(log.empty());
  EXPECT_EQ(child->path(), "parent.child");
  parent->setParent(&engine.root());
  EXPECT_EQ(log, (Log{"parent attached", "child attached"}));
  EXPECT_EQ(child->path(), "parent.child");
  // A parent cannot move below its own child, which would close a ring.
  EXPECT_THROW(parent->setParent(child.get()), Error);
  parent->destroy();
  // Leaving runs the other way round from joining: the child is told before its parent.
  EXPECT_EQ(log, (Log{"parent attached", "child attached", "child detached", "parent detached"}));
  EXPECT_FALSE(child);
  engine.step(0);
  EXPECT_EQ(engine.living().objects, 1u);
}

TEST(Object, WritingFiresOncePerRealChange) {
  Engine engine;
  const ObjectRef label = create(Kind::TextLabel);
  Log log;
  const Connection listener = label->on(changed(Text), [&](Object& object) {
    log.push_back(object.get(Text));
    // The inner write logs "b" before the outer one returns. The later write of "b" then changes
    // nothing and is not told.
    if (object.get(Text) == "a") object.set(Text = "b");  // stored and told inside the write
  });
  label->set(Text = "a");
  label->set(Text = "b");
  EXPECT_EQ(log, (Log{"a", "b"}));
}

TEST(Object, AHandlerMayDestroyItsObject) {
  Engine engine;
  int calls = 0;
  const ObjectRef button = create(Kind::TextButton, {Detached = [&](Object& object) {
                                    ++calls;
                                    object.set(Text = "still there");
                                  }});
  const Connection first = button->on(changed(Text), [&](Object& object) {
    // The write of "go" is still telling its handlers here. The second handler would add 100, so a
    // total of 1 shows that it is skipped once the object is gone.
    object.destroy();
    object.set(Text = "dropped");
    ++calls;
  });
  const Connection second = button->on(changed(Text), [&] { calls += 100; });
  button->set(Text = "go");
  EXPECT_EQ(calls, 1);
  // The reference has gone empty, and using an empty one throws.
  EXPECT_THROW(button->destroy(), Error);
}

}  // namespace
