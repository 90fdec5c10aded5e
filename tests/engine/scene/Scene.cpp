#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Look.h"
#include "engine/scene/Model.h"

namespace {

using engine::Turns;

void expectNear(Vector3 actual, Vector3 expected, const std::string& what = {}) {
  EXPECT_LT(length(actual - expected), 1e-6) << what << ": " << actual.x << ", " << actual.y << ", " << actual.z;
}

class SceneTest : public testing::Test {
 protected:
  Rig rig;
  engine::Scene& scene = rig.engine().scene();

  ObjectRef build(const AvatarDescription& description = {}, RigType type = RigType::R15) {
    ObjectRef built;
    scene.avatars.buildAvatar(description, type).andThen([&](const ObjectRef& model) { built = model; });
    answer();
    return built;
  }
  void answer() {  // what was asked for between two frames comes after a whole one
    rig.step();
    rig.step();
  }
  static Object& humanoid(const ObjectRef& model) { return *model->find("Humanoid"); }
  static double solesBelowRoot(const Object& model) {
    const engine::Extents box = engine::extents(model);
    return box.size.y / 2 - box.middle.position.y;
  }
};

TEST_F(SceneTest, ItsRootsStandBesideTheScreensAndOnlyTheWorldIsLive) {
  const Engine::Living before = rig.engine().living();
  Object& world = scene.world();
  EXPECT_EQ(&scene.world(), &world);
  EXPECT_TRUE(world.isLive());
  EXPECT_FALSE(scene.sharedStorage().isLive());
  EXPECT_NE(&scene.sharedStorage(), &scene.hiddenStorage());
  EXPECT_EQ(rig.engine().living(), before);

  const ObjectRef solid = create(Kind::Solid);
  int changes = 0;
  const Connection connection = solid->on(changed(Pose), [&] { ++changes; });
  solid->setParent(&world);
  solid->set(Pose = Transform{{1, 2, 3}});
  solid->set(Pose = Transform{{1, 2, 3}});
  EXPECT_EQ(changes, 1);

  Transform goal = turned({0, 180, 0});
  goal.position = {5, 2, 3};
  tween(solid, {Pose = goal, Extent = Vector3{8, 1, 2}}, 1, Easing::Linear);
  rig.step(0);
  rig.step(0.5);
  expectNear(solid->get(Pose).position, {3, 2, 3});
  EXPECT_NEAR(std::abs(solid->get(Pose).back.x), 1, 1e-6);  // half of the way round
  EXPECT_EQ(solid->get(Extent), (Vector3{6, 1, 2}));
  rig.step(0.5);
  EXPECT_EQ(solid->get(Pose), goal);
}

TEST_F(SceneTest, BothRigsHaveTheirSolidsAndStandOnTheirFeet) {
  const std::vector<std::string> r6 = {"Head", "Torso", "Left Arm", "Right Arm", "Left Leg", "Right Leg"};
  std::vector<std::string> r15 = {"Head", "UpperTorso", "LowerTorso"};
  for (const std::string side : {"Left", "Right"}) {
    for (const std::string part : {"UpperArm", "LowerArm", "Hand", "UpperLeg", "LowerLeg", "Foot"})
      r15.push_back(side + part);
  }
  for (const auto& [type, names] : {std::pair(RigType::R6, r6), std::pair(RigType::R15, r15)}) {
    const ObjectRef model = build({}, type);
    ASSERT_TRUE(model);
    EXPECT_EQ(engine::solidsOf(*model).size(), names.size() + 1);
    for (const std::string& name : names) EXPECT_TRUE(model->find(name)) << name;
    EXPECT_TRUE(model->find("Head/Mesh") && model->find("Head/face"));
    const Object& root = *model->find("HumanoidRootPart");
    EXPECT_EQ(model->get(Primary).get(), &root);
    EXPECT_NEAR(solesBelowRoot(*model), 3, 1e-9);
    EXPECT_EQ(root.get(Extent).y / 2 + humanoid(model).get(LegHeight), 3);
    const engine::Extents box = engine::extents(*model);
    EXPECT_NEAR(box.size.x, 4, 1e-9);
    EXPECT_NEAR(box.size.y, 5, 0.2);
  }
}

TEST_F(SceneTest, ADescriptionIsCopiedAndItsScalesAndColoursAreWorn) {
  AvatarDescription tall{.height = 1.2, .width = 0.8, .headColor = Color{1, 0, 0}};
  ObjectRef model;
  scene.avatars.buildAvatar(tall).andThen([&](const ObjectRef& made) { model = made; });
  tall.height = 7;
  answer();
  EXPECT_NEAR(humanoid(model).get(LegHeight), 2.4, 1e-9);
  EXPECT_NEAR(solesBelowRoot(*model), 3.6, 1e-9);
  EXPECT_NEAR(engine::extents(*model).size.x, 3.2, 1e-9);
  EXPECT_EQ(model->find("Head")->get(Tint), (Color{1, 0, 0}));

  // The newest description stays, the place too.
  engine::moveModel(*model, Transform{{10, 3, 0}});
  const ObjectRef figure = humanoid(model).ref();
  (void)scene.avatars.apply(figure, {.height = 3});
  (void)scene.avatars.apply(figure, {.width = 2});
  EXPECT_NEAR(humanoid(model).get(LegHeight), 2.4, 1e-9);
  answer();
  EXPECT_EQ(humanoid(model).get(LegHeight), 2);
  expectNear(engine::extents(*model).size, {8, 5.1, 1.1});
  expectNear(model->find("HumanoidRootPart")->get(Pose).position, {10, 3, 0});
}

TEST_F(SceneTest, ABlockyFigureKeepsItsShape) {
  const AvatarDescription tall{.height = 1.2, .width = 0.8, .head = 1.3, .bodyType = 1};
  expectNear(engine::extents(*build(tall, RigType::R6)).size, engine::extents(*build({}, RigType::R6)).size);
}

TEST_F(SceneTest, WhatIsPaintedOnASolidChangesWithEachThingThatLiesThere) {
  const ObjectRef model = build();
  const auto lookIn = [&](const std::string& property, const std::string& solid) {
    std::set<Shared<engine::SolidLook>> looks;
    for (const char* const id : {"1", "2", "1"}) {
      engine::shapeFigure(*model, {}, RigType::R15, {{property, {share(engine::Thing{.id = id})}}});
      looks.insert(engine::lookOf(*model->find(solid)));
    }
    return looks.size();
  };
  for (const auto& [property, solid] : {std::pair("Pants", "LeftLowerLeg"),
                                        {"Pants", "LowerTorso"},
                                        {"Shirt", "RightUpperArm"},
                                        {"Shirt", "UpperTorso"},
                                        {"TShirt", "UpperTorso"},
                                        {"Face", "Head"},
                                        {"Head", "Head"},
                                        {"LeftArm", "LeftHand"},
                                        {"Torso", "UpperTorso"}})
    EXPECT_EQ(lookIn(property, solid), 2u) << property << " on " << solid;
}

TEST_F(SceneTest, BuildingMayFailAndWhatNobodyTakesGoesAway) {
  const Engine::Living before = rig.engine().living();
  (void)scene.avatars.buildAvatar({});
  rig.settle();
  EXPECT_EQ(rig.engine().living(), before);

  rig.host().refusals.refuse("scene.buildAvatar");
  bool hasFailed = false;
  scene.avatars.buildAvatar({}).catch_([&](const std::exception_ptr&) { hasFailed = true; });
  answer();
  EXPECT_TRUE(hasFailed);
}

// Three shirts: 1 is there, 2 comes late, 3 never.
class SceneDressingTest : public SceneTest {
 protected:
  SceneDressingTest() {
    const auto shirt = [](const std::string& color) {
      return R"({"kind": "Shirt", "shape": "long", "pattern": "plain", "color2": "#000000", "color": ")" + color +
             "\"}";
    };
    rig.answer("GET", "*/asset/?id=1", 200, shirt("#FF0000"));
    rig.answer("GET", "*/asset/?id=3", 404, "");
    scene.avatars.buildAvatar({.assets = {{"Shirt", "1"}}}).andThen([&](const ObjectRef& made) { model = made; });
    rig.settle();
    slow = shirt("#00FF00");
  }
  std::string shirts() const {
    std::string ids;
    const engine::Things& worn = scene.avatars.dressed(*model)->worn;
    const auto found = worn.find("Shirt");
    if (found == worn.end()) return ids;
    for (const auto& thing : found->second) ids += thing->id;
    return ids;
  }
  ObjectRef model;
  std::string slow;
};

TEST_F(SceneDressingTest, WhatIsWornStaysUntilItsSuccessorIsThere) {
  EXPECT_EQ(shirts(), "1");
  const auto release = rig.hold("GET", "*/asset/?id=2", {.StatusCode = 200, .Body = slow});
  bool isDone = false;
  scene.avatars.apply(humanoid(model).ref(), {.assets = {{"Shirt", "2"}}, .headColor = Color{1, 0, 0}})
      .andThen([&](const Done&) { isDone = true; });
  answer();
  EXPECT_EQ(shirts(), "1");
  EXPECT_EQ(model->find("Head")->get(Tint), (Color{1, 0, 0})) << "A slow thing holds nothing back";
  EXPECT_FALSE(isDone);
  release();
  rig.settle();
  EXPECT_EQ(shirts(), "2");
  EXPECT_TRUE(isDone);
}

TEST_F(SceneDressingTest, ANewFigureDoesNotWaitLongForOneThing) {
  const auto release = rig.hold("GET", "*/asset/?id=2", {.StatusCode = 200, .Body = slow});
  model = {};
  scene.avatars.buildAvatar({.assets = {{"Shirt", "1,2"}}}).andThen([&](const ObjectRef& made) { model = made; });
  for (int second = 0; second < 7 && !model; ++second) rig.advance(1);
  ASSERT_TRUE(model);
  EXPECT_EQ(shirts(), "1");
  EXPECT_TRUE(scene.avatars.dressed(*model)->isWorthAnotherTry);
}

TEST_F(SceneDressingTest, TheNewestDescriptionWinsWhateverArrivesLast) {
  const auto release = rig.hold("GET", "*/asset/?id=2", {.StatusCode = 200, .Body = slow});
  (void)scene.avatars.apply(humanoid(model).ref(), {.assets = {{"Shirt", "2"}}});
  answer();
  (void)scene.avatars.apply(humanoid(model).ref(), {.assets = {{"Shirt", "3"}}});
  answer();
  rig.settle();
  EXPECT_EQ(shirts(), "") << "What could not be had is missing";
  ASSERT_EQ(rig.warnings().size(), 1u);
  EXPECT_NE(rig.warnings().front().find("404"), std::string::npos) << rig.warnings().front();
  release();
  rig.settle();
  EXPECT_EQ(shirts(), "");
}

TEST_F(SceneTest, AModelMovesAsOneBodyAndACopyHasItsOwnPrimarySolid) {
  const ObjectRef model = build();
  const ObjectRef copy = model->clone();
  EXPECT_EQ(copy->get(Primary).get(), copy->find("HumanoidRootPart"));

  Transform place = turned({0, 90, 0});
  place.position = {10, 0, 0};
  double heardOfHeadAt = 0;
  const Connection hearing = copy->find("HumanoidRootPart")->on(changed(Pose), [&] {
    heardOfHeadAt = copy->find("Head")->get(Pose).position.x;
  });
  engine::moveModel(*copy, place);
  EXPECT_EQ(heardOfHeadAt, 10);
  expectNear(copy->find("Head")->get(Pose).position, {10, 1.55, 0});
  expectNear(copy->find("LeftHand")->get(Pose).position, {10, -0.85, 1.5});  // it looks along -x
  expectNear(engine::extents(*copy).size, engine::extents(*model).size);
  expectNear(model->find("Head")->get(Pose).position, {0, 1.55, 0});

  copy->find("LeftHand")->set(Pose = Transform{});  // torn off, and mended
  engine::rebuildJoints(*copy);
  expectNear(copy->find("LeftHand")->get(Pose).position, {10, -0.85, 1.5});
}

TEST_F(SceneTest, AToolGoesWithTheHandUntilItIsReplacedOrPutAway) {
  const ObjectRef model = build({}, RigType::R6);
  const auto makeTool = [] {
    return create(
        Kind::Tool, {},
        {create(Kind::Solid, {Name = "Handle"}), create(Kind::Solid, {Name = "Blade", Pose = Transform{{0, 0, -2}}})});
  };
  const ObjectRef sword = makeTool();
  const ObjectRef axe = makeTool();
  scene.avatars.hold(humanoid(model), *sword);
  scene.avatars.hold(humanoid(model), *axe);
  EXPECT_FALSE(sword);
  expectNear(axe->find("Handle")->get(Pose).position, {1.5, -1, 0});
  expectNear(axe->find("Blade")->get(Pose).position, {1.5, -1, -2});
  engine::rebuildJoints(*model, {{"Right Arm", {{90, 0, 0}}}});  // the arm reaches forward
  expectNear(axe->find("Handle")->get(Pose).position, {1.5, 0.5, -1.5});
  expectNear(axe->find("Blade")->get(Pose).position, {1.5, 2.5, -1.5}, "it points up");
  scene.avatars.putAwayTools(humanoid(model));
  EXPECT_TRUE(axe);
  EXPECT_FALSE(axe->parent());
}

TEST_F(SceneTest, ACameraTellsWhereAPointIsSeen) {
  rig.set("screen.viewport", Json::List{200, 100});
  rig.step();
  const ObjectRef camera = create(Kind::Camera, {Pose = Transform{{0, 0, 10}}, FieldOfView = 90});
  EXPECT_EQ(engine::project(*camera, {0, 0, 0}).position, (Vector2{100, 50}));
  const engine::Projected corner = engine::project(*camera, {10, 5, 0});
  EXPECT_NEAR(corner.position.x, 150, 1e-9);
  EXPECT_NEAR(corner.position.y, 25, 1e-9);
  EXPECT_EQ(corner.depth, 10);
  EXPECT_LT(engine::project(*camera, {0, 0, 20}).depth, 0);

  const ObjectRef view = create(Kind::SceneView, {Size = Length2(0, 40, 0, 60)}, {camera});
  EXPECT_EQ(engine::viewportSize(*camera), (Vector2{40, 60}));
}

TEST_F(SceneTest, AssetsBecomeObjectsAndTheirScriptsNeverRun) {
  rig.answer("GET", "*/asset/?id=7", 200, R"({"kind": "Tool", "name": "Sword", "children": [
      {"kind": "Solid", "name": "Handle", "position": [1, 2, 3], "extent": [1, 4, 1], "tint": [255, 0, 0]},
      {"kind": "Script", "name": "Run", "source": "print(1) "}, 5]
})");
  rig.answer("GET", "*/asset/?id=8", 200, "[1]");
  ObjectRef tool;
  std::string problem;
  scene.assets.load("7").andThen([&](const ObjectRef& made) { tool = made; });
  scene.assets.load("8").catch_([&](const std::exception_ptr& error) { problem = messageOf(error); });
  EXPECT_EQ(rig.host().content.queuedLoads(), 2);
  rig.settle();
  EXPECT_EQ(rig.host().content.queuedLoads(), 0);
  ASSERT_TRUE(tool);
  EXPECT_EQ(tool->kind(), Kind::Tool);
  EXPECT_EQ(tool->find("Handle")->get(Pose).position, (Vector3{1, 2, 3}));
  EXPECT_EQ(tool->find("Handle")->get(Tint), (Color{1, 0, 0}));
  EXPECT_EQ(tool->find("Run")->kind(), Kind::Folder);
  EXPECT_EQ(problem, "The asset is no object of the scene");
}

}  // namespace
