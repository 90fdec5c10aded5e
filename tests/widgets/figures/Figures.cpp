#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "tests/widgets/Stage.h"
#include "widgets/figures/HumanoidViewportFrame.h"

namespace {

using widgets::HumanoidViewportFrameProps;

class FiguresTest : public testing::Test {
 protected:
  FiguresTest() : stage({.viewport = {200, 200}}) {
    stage.rig.answer("GET", "*/asset/?id=7", 200, R"({"kind": "Animation", "duration": 2, "turns": {
        "LeftUpperArm": [{"time": 0, "turn": [0, 0, 0]}, {"time": 2, "turn": [90, 0, 0]}]}})");
  }
  void show(HumanoidViewportFrameProps props) {
    stage.show([=] { return vuxel::make<widgets::HumanoidViewportFrame>(props); });
    stage.rig.advance(0.5);
  }
  Transform arm() { return stage.rig.find("Model/LeftUpperArm").get(Pose); }
  std::size_t copies() { return stage.rig.engine().scene().world().children().size(); }

  Stage stage;
  const Shared<AvatarDescription> red = share(AvatarDescription{.torsoColor = rgb(200, 60, 60)});
  const Shared<AvatarDescription> blue = share(AvatarDescription{.torsoColor = rgb(60, 60, 200)});
};

TEST_F(FiguresTest, AFigureFillsItsViewAndMovesUntilItIsPaused) {
  show({.humanoidDescription = red, .animations = {"7"}});
  stage.rig.picture("figure.png");
  const Transform before = arm();
  stage.rig.advance(0.5);
  EXPECT_NE(arm(), before);
  show({.humanoidDescription = red, .animations = {"7"}, .pauseAnimations = true});
  const Transform paused = arm();
  stage.rig.advance(0.5);
  EXPECT_EQ(arm(), paused);
  EXPECT_FALSE(stage.rig.engine().scene().tracks.isMoving());
  stage.show([] { return vuxel::nothing; });
  EXPECT_EQ(copies(), 0u);
}

TEST_F(FiguresTest, WhatCouldNotBeHadIsAskedForAgain) {
  stage.rig.answer("GET", "*/asset/?id=8", 200, R"({"kind":"Hat","shape":"cap"})");
  stage.rig.answer("GET", "*/asset/?id=8", {httpReply(500, "")}, 1);
  stage.rig.answer("GET", "*/asset/?id=9", 404, "");
  stage.rig.answer("GET", "*/asset/?id=10", 500, "");
  const auto wear = [this](const char* hats) {
    show({.humanoidDescription = share(AvatarDescription{.assets = {{"HatAccessory", hats}}})});
  };
  wear("8,9");
  const auto missing = [this] { return stage.rig.engine().scene().avatars.dressed(stage.rig.find("Model"))->missing; };
  EXPECT_EQ(missing(), (std::set<std::string>{"8", "9"}));
  stage.rig.advance(3);
  EXPECT_EQ(missing(), std::set<std::string>{"9"});
  const std::size_t asked = stage.rig.requests().size();
  stage.rig.advance(60);
  EXPECT_EQ(stage.rig.requests().size(), asked) << "no is an answer";

  wear("10");
  const Object* const shown = &stage.rig.find("Model");
  stage.rig.advance(10);
  EXPECT_EQ(&stage.rig.find("Model"), shown) << "it would begin its movements anew";
}

TEST_F(FiguresTest, OnlyTheNewestDescriptionIsSeen) {
  stage.show([this] { return vuxel::make<widgets::HumanoidViewportFrame>({.humanoidDescription = red}); });
  show({.humanoidDescription = blue, .cameraTurn = {-15, 15, 2}});
  EXPECT_EQ(stage.rig.find("Model/UpperTorso").get(Tint), blue->torsoColor);
  stage.rig.picture("figure-turned.png");
}

}  // namespace
