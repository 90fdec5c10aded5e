#include "avatar/stage/AvatarStage.h"

#include <gtest/gtest.h>

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/catalog/thunks.h"
#include "common/screen/actions.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "site/Site.h"

namespace avatar {
namespace {

class StageTest : public testing::Test {
 protected:
  StageTest() {
    around.session.begin(site.world.userId);
    around.store.dispatch(actions::SetLocalUserId{site.world.userId});
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    (void)thunks::GetAvatarData(around.session);
    rig.advance(1);
  }
  void show(std::optional<Shot> shot) {
    around.show(vuxel::make<AvatarStage>({.shot = shot, .onDoubleTap = [this] { ++doubleTaps; }}));
    rig.advance(2);
  }
  const Object* figure() {
    for (const Object* const model : rig.engine().scene().world().children()) {
      if (model->find("Humanoid")) return model;
    }
    return nullptr;
  }
  bool plays(std::string_view movement) {
    return std::ranges::any_of(rig.engine().scene().tracks.playing(*figure()),
                               [=](const Object* track) { return track->get(Name) == movement; });
  }
  double heading() { return std::atan2(look().x, look().z); }
  Vector3 look() { return engine::primaryOf(*figure())->get(Pose).back; }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
  int doubleTaps = 0;
};

TEST_F(StageTest, WhatThePageIsAboutStandsWhereItLeavesRoom) {
  for (const auto& [focus, part] : {std::pair{Focus::Head, "Head"}, std::pair{Focus::Arms, "UpperTorso"}}) {
    show(Shot{.focus = focus, .radius = 8});
    const engine::Projected seen =
        engine::project(rig.engine().scene().camera(), figure()->find(part)->get(Pose).position);
    EXPECT_NEAR(seen.position.x, 375 / 2.0, 12) << part;
    EXPECT_NEAR(seen.position.y, 667 / 4.0 - 24, 12) << part;  // without a top bar
  }
}

TEST_F(StageTest, TheRightStickTurnsTheFigureWhileItIsPushed) {
  show(Shot());
  const double before = heading();
  rig.stick(2, {1, 0});  // from rest
  rig.advance(0.3);
  const double pushed = heading();
  EXPECT_NEAR(std::remainder(pushed - before, 2 * std::numbers::pi), 0.9, 0.1);
  rig.stick(2, {});
  rig.advance(0.1);
  const double released = heading();
  rig.advance(1);
  EXPECT_EQ(heading(), released);
}

TEST_F(StageTest, TheTimeUntilTheFigureStandsThereIsReportedOnceIfWished) {
  rig.host().device.kind = engine::Platform::Android;
  const auto reported = [this] {
    return std::ranges::count_if(rig.analytics(), [](const auto& entry) {
      return entry.name == "UniAppsDiagLoadTimeAvatarModel_Android" && entry.value > 0 && entry.value < 2000;
    });
  };
  show(Shot());
  EXPECT_EQ(reported(), 0);
  rig.host().settings.set("AvatarExperienceEnableAvatarModelLoadTime", "true");
  around.show({});
  show(std::nullopt);  // nobody waits for it there
  show(Shot());
  EXPECT_EQ(reported(), 1);
  around.store.dispatch(actions::SetAvatarType{RigType::R6});  // another model
  rig.advance(1);
  EXPECT_EQ(reported(), 1);
}

TEST_F(StageTest, AGamepadNeedsNoPointer) {
  const auto& isShown = rig.engine().input().pointerShown;
  show(Shot());
  rig.stick(2, {1, 0});
  rig.advance(0.1);
  EXPECT_FALSE(isShown.get());
  rig.hover({100, 100});
  rig.advance(0.1);
  EXPECT_TRUE(isShown.get());
  rig.pad(KeyCode::ButtonA);
  around.show(vuxel::nothing);
  rig.advance(0.1);
  EXPECT_TRUE(isShown.get());
}

TEST_F(StageTest, AFingerTurnsTheFigureWhichGlidesOn) {
  show(Shot());
  const double before = heading();
  rig.drag({150, 100}, {100, 0}, 0.3);
  const double dragged = heading();
  EXPECT_NEAR(std::remainder(dragged - before, 2 * std::numbers::pi), 0.65, 0.05);
  rig.advance(1);
  EXPECT_GT(std::remainder(heading() - dragged, 2 * std::numbers::pi), 0.02);
  rig.tap(Vector2{100, 100});
  rig.advance(0.05);
  rig.tap(Vector2{105, 100});
  rig.advance(0.1);
  EXPECT_EQ(doubleTaps, 1);
  for (int flick = 0; flick < 2; ++flick) rig.drag({100, 100}, {90, 0}, 0.08);
  rig.advance(0.1);
  EXPECT_EQ(doubleTaps, 1);
}

TEST_F(StageTest, AMouseMayLeaveTheFigureThatItTurns) {
  show(Shot());
  const ObjectRef panel = create(Kind::Frame, {Position = {200, 0}, Size = 100, Active = true});
  const ObjectRef above = create(Kind::ScreenLayer, {DisplayOrder = 1}, {panel});
  above->setParent(&rig.engine().root());
  const auto button = [this](InputState state, Vector2 at) {
    rig.engine().input().queue({.kind = InputKind::Mouse, .state = state, .position = at});
  };
  rig.hover({150, 50});
  button(InputState::Begin, {150, 50});
  rig.hover({250, 50});
  rig.advance(0.1);
  const double outside = heading();
  rig.hover({150, 50});
  rig.advance(0.1);
  EXPECT_NEAR(std::remainder(heading() - outside, 2 * std::numbers::pi), -0.65, 0.05);
  button(InputState::End, {150, 50});
  rig.advance(0.1);
}

TEST_F(StageTest, ASettingLetsTheFigureRestWhileTheFingerIsOverTheList) {
  const auto turnedBy = [this] {
    rig.advance(1);
    const double before = heading();
    rig.drag({150, 100}, {10, 400}, 0.01);
    rig.advance(1);
    return std::abs(std::remainder(heading() - before, 2 * std::numbers::pi));
  };
  const auto list = [](bool isThere) {
    return isThere ? vuxel::Frame({Size = {WHOLE, 300}, Position = {0, 300}, Active = true}) : vuxel::nothing;
  };
  for (const bool isThere : {false, true}) {
    rig.host().settings.set("DontRotateCharacterWhenInputSunk", "true");
    around.show(
        vuxel::Frame({Size = WHOLE}, {{"Stage", vuxel::make<AvatarStage>({.shot = Shot()})}, {"List", list(isThere)}}));
    rig.advance(2);
    EXPECT_EQ(turnedBy() < 0.01, isThere);
  }
}

TEST_F(StageTest, WithoutAShotNothingIsInTheWorld) {
  show(Shot());
  ASSERT_TRUE(figure());
  show({});
  EXPECT_FALSE(figure());
  EXPECT_FALSE(rig.engine().scene().shownWorld());
}

TEST_F(StageTest, TheSceneryWaitsForTheFigureWhereItWillBeSeen) {
  around.store.reset({});
  around.store.dispatch(actions::SetLocalUserId{site.world.userId});
  around.store.dispatch(actions::SetScreenSize{{375, 667}});
  show(Shot());
  EXPECT_FALSE(figure());
  EXPECT_TRUE(rig.engine().scene().shownWorld());
  const Vector3 before = rig.engine().scene().camera().get(Pose).position;
  (void)thunks::GetAvatarData(around.session);
  rig.advance(2);
  ASSERT_TRUE(figure());
  EXPECT_LT(length(rig.engine().scene().camera().get(Pose).position - before), 3);
}

TEST_F(StageTest, WhoLeavesWhileTheFigureIsBuiltFindsItLater) {
  around.show(vuxel::make<AvatarStage>({.shot = Shot()}));
  show({});
  EXPECT_FALSE(figure());
  show(Shot());
  EXPECT_TRUE(figure());
}

TEST_F(StageTest, QualityAndASettingSayHowMuchFliesOnTheWayToTheCatalog) {
  const auto rates = [this](long setting) {
    rig.host().settings.set("AvatarEditorParticleEmitterRateOverride", std::to_string(setting));
    show(Shot{.scenery = Scenery::Room});
    show(Shot{.scenery = Scenery::Catalog});
    const Object& stage = *rig.engine().scene().world().find("Stage");
    return std::pair(stage.find("AvatarEditorToCatalogPFX/BIGBOIS")->get(Rate), stage.find("Burst/Large")->get(Rate));
  };
  EXPECT_EQ(rates(0), std::pair(160.0, 320.0));
  EXPECT_EQ(rates(50), std::pair(50.0, 320.0));
  rig.host().app.qualityLevel = 2;  // as a game has left it
  EXPECT_EQ(rates(0), std::pair(20.0, 10.0));
}

TEST_F(StageTest, WhatCouldNotBeHadIsThereAtTheNextVisit) {
  const auto& avatars = rig.engine().scene().avatars;
  rig.answer("GET", "*id=10002*", {httpReply(500, "")}, 1);
  thunks::ToggleEquipAsset(around.store, AssetType::Hat, "10002");
  show(Shot());
  EXPECT_FALSE(avatars.dressed(*figure())->missing.empty());
  show({});
  show(Shot());
  EXPECT_TRUE(avatars.dressed(*figure())->missing.empty());
}

TEST_F(StageTest, WhoeverLooksNeedNotLeaveForWhatCouldNotBeHad) {
  rig.answer("GET", "*id=10002*", {httpReply(500, "")}, 1);
  thunks::ToggleEquipAsset(around.store, AssetType::Hat, "10002");
  show(Shot());
  rig.advance(2);
  EXPECT_TRUE(rig.engine().scene().avatars.dressed(*figure())->missing.empty());
}

TEST_F(StageTest, TheCameraIsAtOnceInAnotherRoomAndMeasuresWhoStandsAtRest) {
  const auto camera = [this] { return rig.engine().scene().camera().get(Pose).position; };
  show(Shot{.scenery = Scenery::Catalog});
  around.show(vuxel::make<AvatarStage>({.shot = Shot{.scenery = Scenery::Room}}));
  rig.advance(0.05);
  const Vector3 first = camera();
  rig.advance(2);
  EXPECT_LT(length(camera() - first), 0.01);

  engine::moveModel(*figure()->find("Head"), {});  // as in a deep bow
  show(Shot{.scenery = Scenery::Room, .radius = 1000});
  show(Shot{.scenery = Scenery::Room});
  EXPECT_LT(length(camera() - first), 0.01);
}

TEST_F(StageTest, AFaceStaysInTheMiddleAfterASwim) {
  const auto height = [this] {
    return engine::project(rig.engine().scene().camera(), figure()->find("Head")->get(Pose).position).position.y;
  };
  const Shot face = {.focus = Focus::Face, .radius = 5};
  show(face);
  const double before = height();
  show(Shot{.activity = AssetType::SwimAnim});
  show(face);
  EXPECT_NEAR(height(), before, 1);
}

TEST_F(StageTest, ClothesAndColorsBurstAndSlidersDoNot) {
  show(Shot());
  const auto bursts = [this] {
    rig.advance(0.1);
    const Object* const emitter = rig.engine().scene().world().find("Room/Burst/Large");
    const bool isOn = emitter && emitter->get(Enabled);
    rig.advance(1);
    EXPECT_FALSE(emitter && emitter->get(Enabled));
    return isOn;
  };
  around.store.dispatch(actions::SetAvatarScales{{.height = 1.04}});
  EXPECT_FALSE(bursts());
  around.store.dispatch(actions::SetBodyColors{{.head = 21}});
  EXPECT_TRUE(bursts());
  around.store.dispatch(actions::ToggleEquipAsset{.assetType = AssetType::Hat, .assetId = "5"});
  EXPECT_TRUE(bursts());
}

TEST_F(StageTest, AnEmoteThatIsTriedOnIsPlayed) {
  show(Shot{.showsTryOn = true});
  EXPECT_FALSE(plays("EmoteAnim"));
  (void)thunks::FetchItemData(around.session, AssetId("10325"));
  (void)thunks::TryOn(around.session, AssetId("10325"));
  rig.advance(2);
  EXPECT_TRUE(plays("EmoteAnim"));
  around.store.dispatch(actions::ClearSelectedItem{});
  rig.advance(2);
  EXPECT_FALSE(plays("EmoteAnim"));
}

TEST_F(StageTest, WhoPutsACostumeOnLooksAroundAlsoWhereItStandsOtherwise) {
  show(Shot());
  for (const char* const costume : {"7002", "7001"}) {  // without and with an idle animation
    (void)thunks::EquipOutfit(around.session, costume);
    rig.advance(0.5);
    EXPECT_TRUE(plays("Animation2")) << costume;
  }
}

TEST_F(StageTest, SwimmersLeanForwardAndStandUpAgain) {
  const auto uprightness = [this] { return engine::primaryOf(*figure())->get(Pose).up.y; };
  show(Shot{.activity = AssetType::SwimAnim});
  EXPECT_LT(uprightness(), 0.6);
  show(Shot{.showsTryOn = true});
  EXPECT_GT(uprightness(), 0.99);
  (void)thunks::FetchItemData(around.session, AssetId("10420"));
  around.store.dispatch(actions::SetAnimationPreview{"10420"});
  rig.advance(2);
  EXPECT_LT(uprightness(), 0.6);
}

}  // namespace
}  // namespace avatar
