#include "engine/motion/Tween.h"

#include "tests/engine/Stage.h"

namespace {

class TweenTest : public Stage {
 protected:
  std::function<void(bool)> note(const std::string& name) {
    return [this, name](bool finished) { log.push_back(name + (finished ? " finished" : " ended")); };
  }
  void run(int steps, double dt = 0.1) {
    for (int i = 0; i < steps; ++i) engine.step(dt);
  }

  ObjectRef box = add(Kind::Frame, {0, 0, 100, 100});
};

TEST_F(TweenTest, EveryEasingRunsFromStartToEnd) {
  const std::vector<std::pair<Easing, double>> quarters = {{Easing::Linear, 0.25},       {Easing::InSine, 0.0761},
                                                           {Easing::OutSine, 0.3827},    {Easing::InOutSine, 0.1464},
                                                           {Easing::InQuad, 0.0625},     {Easing::OutQuad, 0.4375},
                                                           {Easing::InOutQuad, 0.125},   {Easing::OutBack, 0.8174},
                                                           {Easing::InElastic, -0.0055}, {Easing::OutElastic, 0.9116}};
  for (const auto& [easing, quarter] : quarters) {
    EXPECT_NEAR(ease(easing, 0), 0, 1e-12);
    EXPECT_NEAR(ease(easing, 0.25), quarter, 1e-4) << static_cast<int>(easing);
    EXPECT_NEAR(ease(easing, 1), 1, 1e-12);
  }
}

TEST_F(TweenTest, MovesEveryKindOfValueAndEndsExactlyOnTheGoal) {
  box->set(Position = Length2(0, 10, 0, 0), BackgroundTransparency = 0, BackgroundColor = Color{0, 0, 0}, ZIndex = 1,
           AnchorPoint = Vector2{0, 1}, Visible = true, Name = "before");
  const Attributes goals = {Position = Length2(1, 30, 0, 0),
                            BackgroundTransparency = 0.3,
                            BackgroundColor = Color{1, 0.5, 0},
                            ZIndex = 5,
                            AnchorPoint = Vector2{1, 0},
                            Visible = false,
                            Name = "after"};
  tween(box, goals, 0.5, Easing::Linear, {.done = note("tween")});
  engine.step(0);
  EXPECT_EQ(box->get(Position), Length2(0, 10, 0, 0));  // it stands at its first value

  engine.step(0.25);
  EXPECT_EQ(box->get(Position), Length2(0.5, 20, 0, 0));
  EXPECT_DOUBLE_EQ(box->get(BackgroundTransparency), 0.15);
  EXPECT_EQ(box->get(BackgroundColor), (Color{0.5, 0.25, 0}));
  EXPECT_EQ(box->get(ZIndex), 3);
  EXPECT_EQ(box->get(AnchorPoint), (Vector2{0.5, 0.5}));
  EXPECT_TRUE(box->get(Visible));  // as long as either end is
  EXPECT_EQ(box->get(Name), "before");
  EXPECT_TRUE(log.empty());

  engine.step(0.25);
  goals.each([this](AttributeId id, const Value& goal) { EXPECT_EQ(box->value(id), goal) << toText(id); });
  EXPECT_EQ(log, Log{"tween finished"});
}

TEST_F(TweenTest, ANewerOneTakesTheAttributesThatItNames) {
  tween(box, {Rotation = 100.0, ZIndex = 11}, 1, Easing::Linear, {.done = note("both")});
  tween(box, {Scale = 2.0}, 1, Easing::Linear, {.done = note("scale")});
  run(5);
  EXPECT_FALSE(tween(box, {Rotation = 0.0}, 1, Easing::Linear, {.replace = false, .done = note("refused")}));
  EXPECT_TRUE(tween(box, {Rotation = 0.0}, 1, Easing::Linear, {.done = note("back")}));
  EXPECT_TRUE(tween(box, {Scale = 1.0}, 0.1, Easing::Linear, {.done = note("small")}));
  run(1);
  EXPECT_DOUBLE_EQ(box->get(Rotation), 45);
  EXPECT_EQ(box->get(ZIndex), 7);
  EXPECT_EQ(take(), (Log{"scale ended", "small finished"}));
  run(10);
  EXPECT_EQ(box->get(Rotation), 0);
  EXPECT_EQ(box->get(ZIndex), 11);
  EXPECT_EQ(take(), (Log{"both finished", "back finished"}));
}

TEST_F(TweenTest, WithoutTimeOrOutsideTheLiveTreeItIsSetAtOnce) {
  const ObjectRef loose = create(Kind::Frame);
  engine::later([&] {
    tween(loose, {Rotation = 5.0}, 1, Easing::Linear, {.done = note("loose")});
    tween(box, {Rotation = 7.0}, 0, Easing::Linear, {.done = note("timeless")});
    EXPECT_EQ(loose->get(Rotation), 5);
    EXPECT_EQ(box->get(Rotation), 7);
    EXPECT_TRUE(log.empty());
  });
  engine.step(0);
  EXPECT_EQ(log, (Log{"loose finished", "timeless finished"}));  // in the same frame's motion
}

TEST_F(TweenTest, WaitsForItsDelayThenStartsFromWhatItFinds) {
  tween(box, {Rotation = 10.0}, 0.2, Easing::Linear, {.delay = 0.2});
  run(1);
  box->set(Rotation = 30);
  run(2);
  EXPECT_DOUBLE_EQ(box->get(Rotation), 20);
}

TEST_F(TweenTest, RepeatsFromTheFirstValues) {
  tween(box, {Rotation = 10.0}, 0.2, Easing::Linear, {.repeat = 1, .done = note("twice")});
  tween(box, {Scale = 2.0}, 0.2, Easing::Linear, {.repeat = -1, .done = note("endless")});
  run(3);
  EXPECT_DOUBLE_EQ(box->get(Rotation), 5);
  run(7);
  EXPECT_EQ(box->get(Rotation), 10);
  EXPECT_EQ(take(), Log{"twice finished"});
  box->destroy();
  run(2);
  EXPECT_EQ(take(), Log{"endless ended"});
}

TEST_F(TweenTest, APreparedOnePlaysManyTimes) {
  const Tween turn = prepare(box, {Rotation = 10.0}, 0.2, Easing::Linear, {.done = note("turn")});
  turn.cancel();  // nothing to end yet
  for (int round = 0; round < 2; ++round) {
    box->set(Rotation = 0);
    EXPECT_TRUE(turn.play());
    run(1);
    EXPECT_TRUE(turn.isPlaying());
    round == 0 ? turn.finish() : turn.cancel();
    EXPECT_FALSE(turn.isPlaying());
    EXPECT_DOUBLE_EQ(box->get(Rotation), round == 0 ? 10 : 5);
    run(3);
    EXPECT_DOUBLE_EQ(box->get(Rotation), round == 0 ? 10 : 5);
  }
  EXPECT_EQ(log, (Log{"turn finished", "turn ended"}));
}

TEST_F(TweenTest, HandlersMayStartOthersAndDestroyWhatMoves) {
  const Connection listener = box->on(changed(Rotation), [this](Object& object) {
    if (object.get(Rotation) >= 5 && object.get(ZIndex) == 1) {
      object.set(ZIndex = 2);
      tween(object.ref(), {Rotation = 0.0, Scale = 3.0}, 0.1, Easing::Linear, {.done = note("newer")});
    }
  });
  tween(box, {Rotation = 10.0, Scale = 9.0}, 0.2, Easing::Linear, {.done = note("older")});
  run(1);
  EXPECT_DOUBLE_EQ(box->get(Scale), 1);  // no longer the older one's
  run(1);
  EXPECT_EQ(box->get(Scale), 3);
  EXPECT_EQ(take(), (Log{"older ended", "newer finished"}));

  const Connection end = box->on(changed(Rotation), [](Object& object) { object.destroy(); });
  tween(box, {Rotation = 10.0, Scale = 9.0}, 0.2, Easing::Linear, {.done = note("doomed")});
  run(2);
  EXPECT_EQ(take(), Log{"doomed ended"});
}

}  // namespace
