#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace {

// A figure in the world whose left arm swings from 0 to 90 degrees in 2 seconds, then jumps back.
class SceneTracksTest : public testing::Test {
 protected:
  SceneTracksTest() {
    rig.answer("GET", "*/asset/?id=1", 200, R"({"kind": "Animation", "duration": 2, "turns": {
        "Left Arm": [{"time": 0, "turn": [0, 0, 0]}, {"time": 2, "turn": [90, 0, 0]}]}})");
    rig.answer("GET", "*/asset/?id=2", 404, "");
    scene.avatars.buildAvatar({}, RigType::R6).andThen([&](const ObjectRef& made) { model = made; });
    rig.step(0);
    rig.step(0);
    model->setParent(&scene.world());
  }

  ObjectRef load(const std::string& id) {
    const ObjectRef animation = create(Kind::Animation, {Name = "swing", Source = "kvrassetid://" + id});
    const ObjectRef track = scene.tracks.load(*model->find("Humanoid"), *animation);
    connections.push_back(
        track->on(LoopCompleted, [this](int count) { log += "loop " + std::to_string(count) + ";"; }));
    connections.push_back(track->on(Stopped, [this] { log += "stopped;"; }));
    scene.assets.preload({animation}).andThen([this](const Done&) { log += "ready;"; });
    rig.settle();
    EXPECT_EQ(std::exchange(log, {}), "ready;");
    return track;
  }
  double armAngle() const {  // how far forward it points
    const Vector3 down = model->find("Left Arm")->get(Pose).up * -1;
    return std::atan2(-down.z, -down.y) * 180 / 3.14159265358979;
  }

  Rig rig;
  engine::Scene& scene = rig.engine().scene();
  ObjectRef model;
  std::vector<Connection> connections;
  std::string log;
};

TEST_F(SceneTracksTest, PlaysOnceAndTellsItsEnd) {
  const ObjectRef track = load("1");
  EXPECT_EQ(track->get(Duration), 2);
  scene.tracks.play(*track, 0);
  rig.step(1);
  EXPECT_NEAR(armAngle(), 45, 1e-6);
  EXPECT_TRUE(scene.tracks.isPlaying(*track));
  rig.step(1);
  EXPECT_EQ(log, "loop 1;stopped;");
  EXPECT_NEAR(armAngle(), 0, 1e-6);
  EXPECT_FALSE(scene.tracks.isPlaying(*track));
}

TEST_F(SceneTracksTest, LoopsAtItsSpeedUntilItIsStopped) {
  const ObjectRef track = load("1");
  track->set(Looped = true, Speed = 2);
  scene.tracks.play(*track, 0);
  rig.step(1.5);
  EXPECT_NEAR(armAngle(), 45, 1e-6);
  track->set(Speed = 0);
  rig.step(5);
  EXPECT_NEAR(armAngle(), 45, 1e-6);
  track->set(Speed = 1);
  rig.step(1);
  EXPECT_EQ(std::exchange(log, {}), "loop 1;loop 2;");
  rig.step(1);
  scene.tracks.stop(*track, 0);
  rig.step(0.1);
  EXPECT_EQ(log, "stopped;");
  EXPECT_NEAR(armAngle(), 0, 1e-6);
}

TEST_F(SceneTracksTest, FadesInAndOut) {
  const ObjectRef track = load("1");
  track->set(Looped = true);
  scene.tracks.play(*track, 2);
  rig.step(1);
  EXPECT_NEAR(armAngle(), 22.5, 1e-6);  // half of what it wants
  scene.tracks.stop(*track, 1);
  rig.step(0.25);
  EXPECT_NEAR(armAngle(), 90 * 0.625 * 0.25, 1e-6);
  EXPECT_EQ(log, "");
  rig.step(0.25);
  EXPECT_EQ(log, "stopped;");
}

TEST_F(SceneTracksTest, NoFigureDropsIntoAnotherPose) {
  const ObjectRef track = load("1");
  scene.tracks.play(*track, 0);
  rig.step(1.99);
  track->destroy();  // without being stopped
  rig.step(0.05);
  EXPECT_NEAR(armAngle(), 45, 1);
  rig.step(0.1);
  EXPECT_NEAR(armAngle(), 0, 1e-6);

  const ObjectRef last = load("1"), next = load("1");
  scene.tracks.play(*last, 0);
  rig.step(1.99);
  scene.tracks.stop(*last, 0);
  scene.tracks.play(*next, 0.1);
  rig.step(0.001);
  EXPECT_GT(armAngle(), 85) << "The next one fades in from what was seen";
  EXPECT_EQ(scene.tracks.playing(*model), std::vector{next.get()});
}

TEST_F(SceneTracksTest, WhoHoldsSomethingKeepsHoldingItWhateverElseMoves) {
  scene.tracks.play(*load("1"), 0);
  const ObjectRef hold = create(Kind::Animation, {Source = "kvrmovement://ToolAnim"});
  const ObjectRef track = scene.tracks.load(*model->find("Humanoid"), *hold);
  track->set(Looped = true);
  scene.tracks.play(*track, 0);
  rig.step(0.5);
  const Vector3 right = model->find("Right Arm")->get(Pose).up;
  EXPECT_GT(right.z, 0.7);
  EXPECT_NEAR(armAngle(), 22.5, 1e-6);
}

TEST_F(SceneTracksTest, WithoutContentItTakesASecondAndOutsideTheWorldItWaits) {
  const ObjectRef track = load("2");
  scene.tracks.play(*track);
  model->setParent(&scene.hiddenStorage());
  rig.step(5);
  EXPECT_EQ(log, "");
  model->setParent(&scene.world());
  rig.step(0.9);
  EXPECT_EQ(log, "");
  rig.step(0.2);
  EXPECT_EQ(log, "loop 1;stopped;");
  scene.tracks.play(*track);
  model->destroy();
  rig.step();
  EXPECT_EQ(log, "loop 1;stopped;");
}

TEST(SceneMovements, TheDefaultSetHasItsFoldersAndWeights) {
  Rig rig;
  const ObjectRef all = engine::defaultAnimations();
  for (const char* set : {"climb", "fall", "idle", "jump", "run", "swim", "swimidle", "walk"}) {
    ASSERT_TRUE(all->find(set)) << set;
    EXPECT_FALSE(all->find(set)->children().empty()) << set;
  }
  EXPECT_GT(engine::weightOf(*all->find("idle/Animation1")), engine::weightOf(*all->find("idle/Animation2")));
  EXPECT_EQ(engine::weightOf(*all->find("walk/WalkAnim")), 1);
}

}  // namespace
