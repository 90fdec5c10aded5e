#include <gtest/gtest.h>

#include "avatar/editor/BodyColorsView.h"
#include "avatar/editor/ScalesView.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "site/Site.h"

namespace avatar {
namespace {

class BodyPagesTest : public testing::Test {
 protected:
  BodyPagesTest() {
    around.session.begin(site.world.userId);
    around.store.dispatch(actions::SetLocalUserId{site.world.userId});
    (void)thunks::GetAvatarData(around.session);
    (void)thunks::GetAvatarRules(around.session);
    rig.advance(1);
    around.store.dispatch(actions::SetAvatarType{RigType::R15});
    around.store.dispatch(actions::SetAvatarScales{{.height = 1, .width = 0.9, .depth = 0.8, .bodyType = 0.5}});
    around.show(vuxel::make<ScalesView>({}));
    rig.advance(1);
  }
  Shared<Avatar> avatar() const { return around.store.state()[slices::Avatar]; }
  const Scales& scales() const { return *avatar()->scales; }
  Object& list() const { return *rig.find("BodyType").parent(); }

  // Of a field's size, from its upper left corner.
  Vector2 placeIn(const std::string& field, Vector2 share) const {
    const Object& box = rig.find(field);
    const Vector2 size = box.get(SizeOnScreen);
    return box.get(PositionOnScreen) + Vector2{share.x * size.x, share.y * size.y};
  }
  Vector2 knobOf(const std::string& field) const { return placeIn(field + "/Knob", {0.5, 0.5}); }
  void dragTo(const std::string& field, Vector2 share) {
    const int finger = rig.press(knobOf(field));
    rig.step();
    rig.move(finger, placeIn(field, share));
    rig.step();
    rig.release(finger);
    rig.step();
  }

  site::Site site;
  Rig rig{{.viewport = {375, 900}, .settings = {{"UniAppEnableAERedesign3", "true"}}, .site = site.responder()}};
  Surroundings around;
};

TEST_F(BodyPagesTest, APadsKnobFollowsTheFingerAndStopsAtTheEdges) {
  struct Case {
    const char* field;
    Vector2 to;
    Scales expected;  // of which only these four count
  };
  const char *const SIZE = "BodySize/Pad/Row/Field", *const TYPE = "BodyType/Pad/Row/Field";
  const Case CASES[] = {{SIZE, {1, 0}, {.height = 1.05, .width = 1, .bodyType = 0.5}},
                        {SIZE, {-3, 4}, {.height = 0.9, .width = 0.7, .bodyType = 0.5}},
                        {TYPE, {0, 0}, {.height = 0.9, .width = 0.7, .bodyType = 1, .proportion = 1}},
                        {TYPE, {1, 0}, {.height = 0.9, .width = 0.7, .bodyType = 1, .proportion = 0}},
                        {TYPE, {0.5, -0.4}, {.height = 0.9, .width = 0.7, .bodyType = 1, .proportion = 0.5}},
                        {TYPE, {0.5, 0.5}, {.height = 0.9, .width = 0.7, .bodyType = 0.5, .proportion = 0.5}},
                        {TYPE, {0.5, 1}, {.height = 0.9, .width = 0.7, .bodyType = 0, .proportion = 0.5}}};
  for (const auto& [field, to, expected] : CASES) {
    dragTo(field, to);
    EXPECT_NEAR(scales().height, expected.height, 1e-9);
    EXPECT_NEAR(scales().width, expected.width, 1e-9);
    EXPECT_NEAR(scales().bodyType, expected.bodyType, 1e-9);
    EXPECT_NEAR(scales().proportion, expected.proportion, 1e-9);
  }
  EXPECT_EQ(scales().depth, 0.8);
}

TEST_F(BodyPagesTest, TheHeadGrowsStepByStep) {
  const char* const SLIDER = "HeadSize/Control/Slider";
  for (const auto& [share, head] : {std::pair(0.4, 0.97), {0.75, 0.99}, {-1.0, 0.95}, {2.0, 1.0}}) {
    dragTo(SLIDER, {share, 0.5});
    EXPECT_NEAR(scales().head, head, 1e-9);
  }
  rig.tap(placeIn(SLIDER, {0.3, 0.5}));  // beside the knob
  rig.step();
  EXPECT_NEAR(scales().head, 1, 1e-9);
}

TEST_F(BodyPagesTest, ThePageRestsWhileAKnobIsHeldAndScrollsHoweverThatEnds) {
  const char* const FIELD = "BodyType/Pad/Row/Field";
  rig.host().screen.viewport.set({375, 500});
  rig.advance(0.1);
  const auto canScroll = [this] { return list().get(ScrollingEnabled); };
  const int finger = rig.press(knobOf(FIELD));
  rig.move(finger, knobOf(FIELD) - Vector2(0, 60));  // in the same frame
  rig.step();
  EXPECT_FALSE(canScroll());
  EXPECT_EQ(list().get(CanvasPosition), Vector2());
  EXPECT_GT(scales().bodyType, 0.6);
  rig.engine().selection().set(rig.find("BodyType/Pad/Row/Field/Knob").ref());
  rig.engine().selection().set({});  // a gamepad has come and gone
  rig.step();
  EXPECT_FALSE(canScroll());
  rig.host().screen.viewport.set({667, 375});
  rig.step();
  rig.move(finger, placeIn(FIELD, {0, 0}));
  rig.step();
  EXPECT_NEAR(scales().proportion, 1, 1e-9);

  around.store.dispatch(actions::SetAvatarType{RigType::R6});  // while it is held
  rig.step();
  EXPECT_TRUE(canScroll());
  rig.release(finger);
  rig.step();
  rig.host().screen.viewport.set({375, 900});
  rig.advance(0.1);
  const Scales before = scales();
  dragTo(FIELD, {1, 1});
  dragTo("HeadSize/Control/Slider", {0, 0.5});
  EXPECT_EQ(scales(), before);
  EXPECT_TRUE(canScroll());
}

TEST_F(BodyPagesTest, AGamepadMovesTheBodyTypesKnob) {
  engine::Selection& selection = rig.engine().selection();
  const ObjectRef knob = rig.find("BodyType/Pad/Row/Field/Knob").ref();
  selection.set(knob);
  rig.step();
  const auto isAt = [this](double bodyType) { return std::abs(scales().bodyType - bodyType) < 1e-9; };
  rig.pad(KeyCode::DPadUp, true, 1);
  rig.step();
  EXPECT_TRUE(isAt(0.51)) << scales().bodyType;
  rig.advance(0.45);
  EXPECT_TRUE(isAt(0.51)) << scales().bodyType;
  rig.advance(0.1);
  EXPECT_TRUE(isAt(0.52)) << scales().bodyType;
  rig.advance(10);
  EXPECT_TRUE(isAt(1));
  EXPECT_EQ(selection.get().get(), knob.get());
  rig.pad(KeyCode::DPadUp, false, 1);
  rig.step();

  rig.stick(1, {-0.4, 0});
  rig.advance(1);
  EXPECT_EQ(scales().proportion, 0);
  rig.stick(1, {-0.6, 0});
  rig.advance(0.2);
  EXPECT_GT(scales().proportion, 0.02);
  selection.set({});
  const Scales before = scales();
  rig.advance(1);
  EXPECT_EQ(scales(), before);
  rig.stick(1, {});
  rig.step();

  around.store.dispatch(actions::SetAvatarType{RigType::R6});
  selection.set(knob);
  rig.pad(KeyCode::DPadDown);
  rig.advance(1);
  EXPECT_EQ(scales(), before);
}

TEST_F(BodyPagesTest, TheFirstPushOfAGamepadSelectsTheKnobWhereItCanBeSeen) {
  engine::Selection& selection = rig.engine().selection();
  const ObjectRef knob = rig.find("BodyType/Pad/Row/Field/Knob").ref();
  const auto push = [this] {
    rig.step();
    rig.pad(KeyCode::DPadUp);
    rig.step();
  };
  around.store.dispatch(actions::SetAvatarType{RigType::R6});
  push();
  EXPECT_FALSE(selection.get());
  around.store.dispatch(actions::SetAvatarType{RigType::R15});
  push();
  EXPECT_EQ(selection.get(), knob);
  EXPECT_DOUBLE_EQ(scales().bodyType, 0.5);
  push();
  EXPECT_DOUBLE_EQ(scales().bodyType, 0.51);
  list().set(Visible = false);  // as under another page
  push();
  push();
  EXPECT_FALSE(selection.get());
  EXPECT_DOUBLE_EQ(scales().bodyType, 0.51);
}

TEST_F(BodyPagesTest, RulesWithOneValueLeaveTheKnobsWhereTheyAre) {
  AvatarRules rules = *around.store.state()[slices::AvatarRules];
  rules.height = rules.width = rules.head = rules.bodyType = rules.proportion = {1, 1};
  around.store.dispatch(actions::SetAvatarRules{share(rules)});
  rig.step();
  for (const char* const field : {"BodySize/Pad/Row/Field", "BodyType/Pad/Row/Field", "HeadSize/Control/Slider"}) {
    dragTo(field, {0.3, 0.3});
    const Vector2 knob = knobOf(field);
    EXPECT_TRUE(std::isfinite(knob.x) && std::isfinite(knob.y)) << field;
  }
  EXPECT_EQ(scales().height, 1);
  EXPECT_EQ(scales().head, 1);
}

TEST_F(BodyPagesTest, TheSwitchMakesTheOtherFigure) {
  for (const RigType type : {RigType::R6, RigType::R15}) {
    rig.tap(rig.find("AvatarType/Control"));
    rig.advance(1);
    EXPECT_EQ(*avatar()->type, type);
  }
  rig.tap(rig.find("AvatarType/Control"));
  rig.tap(rig.find("AvatarType/Control"));  // in one frame
  rig.settle();
  EXPECT_EQ(*avatar()->type, RigType::R15);
}

TEST_F(BodyPagesTest, ASwatchColoursTheWholeBodyAndIsMarked) {
  AvatarRules rules = *around.store.state()[slices::AvatarRules];
  around.store.dispatch(actions::SetAvatarRules{share(AvatarRules())});
  around.show(vuxel::make<BodyColorsView>({.width = 375}));
  rig.advance(1);
  const Object& colors = rig.find("Colors");
  EXPECT_EQ(colors.children().size(), 30U);  // that are still to come
  around.store.dispatch(actions::SetAvatarRules{share(rules)});
  around.store.dispatch(actions::SetBodyColors{{.head = 1, .torso = rules.palette[2].number}});
  rig.advance(1);
  ASSERT_EQ(colors.children().size(), rules.palette.size());
  EXPECT_FALSE(colors.findBelow("Worn"));
  rig.tap(rig.find("Colors/2"));
  rig.advance(1);
  const int number = rules.palette[2].number;
  EXPECT_EQ(*avatar()->colors, (BodyColors{number, number, number, number, number, number}));
  EXPECT_TRUE(rig.find("Colors/2").findBelow("Worn"));
  const Shared<Avatar> before = avatar();
  rig.tap(rig.find("Colors/2"));
  rig.advance(1);
  EXPECT_EQ(avatar(), before);
}

}  // namespace
}  // namespace avatar
