/*
 * Checks how attributes are gathered and how objects carry them through their lives. The first
 * tests read Attributes on their own; the others create objects from them and watch handlers,
 * value sources, references and the tree while objects join, leave and are destroyed. Handlers
 * here change the very tree that is calling them, and the checks state what must hold afterwards.
 * An Engine is made first wherever objects are created.
 */
#include "engine/Object.h"

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace {

using Log = std::vector<std::string>;

// Changing width alone tells nobody; whoever changes it must also fire changed, after which
// current() is read again.
struct Width : ValueSource {
  double width = 10;
  Value current() const override { return toValue(Length2(0, width, 0, 5)); }
};

TEST(Attributes, KeepEveryKindInWritingOrderAndTheLaterValueWins) {
  const Attributes given = {Visible = false, Name = "first"};
  // Name is set inside given and again later. The nested attributes count at the place where they
  // stand, so "second" replaces "first".
  const Attributes attributes = {Text = "text",          given,
                                 Gap = Length{0.5, 3},   SliceCenter = Rect(1, 2, 3, 4),
                                 Name = "second",        LayoutOrder = -4,
                                 Layout = Arrange::Grid, BackgroundFade = Fade{0.25, 1}};
  EXPECT_EQ(attributes.get(Name), "second");
  EXPECT_EQ(attributes.get(Visible), false);
  EXPECT_EQ(attributes.get(Gap), (Length{0.5, 3}));
  EXPECT_EQ(attributes.get(SliceCenter), Rect(1, 2, 3, 4));
  EXPECT_EQ(attributes.get(Layout), Arrange::Grid);
  EXPECT_EQ(attributes.get(BackgroundFade), (Fade{0.25, 1}));
  EXPECT_EQ(attributes.get(Size), std::nullopt);
  Log order;
  attributes.each([&](AttributeId id, const Value&) { order.emplace_back(toText(id)); });
  // The walk does not follow the order of writing: Text was written first and comes seventh. Name
  // was written twice and appears once.
  EXPECT_EQ(order, (Log{"Name", "LayoutOrder", "Visible", "BackgroundFade", "Layout", "Gap", "Text", "SliceCenter"}));
}

TEST(Attributes, OneWordMayStandForSeveral) {
  // The fraction in At goes into both Position and AnchorPoint: WHOLE - 12 is 1 and -12 in the
  // position and 1 in the anchor. Padding sets left and right to 16, top and bottom to 8, and the
  // later PaddingTop replaces one of them.
  const Attributes attributes = {At = {WHOLE - 12, HALF}, Padding = {16, 8}, PaddingTop = 0};
  EXPECT_EQ(attributes.get(Position), Length2(1, -12, 0.5, 0));
  EXPECT_EQ(attributes.get(AnchorPoint), (Vector2{1, 0.5}));
  EXPECT_EQ(attributes.get(PaddingLeft), Length(16));
  EXPECT_EQ(attributes.get(PaddingTop), Length());
  EXPECT_EQ(attributes.get(PaddingRight), Length(16));
  EXPECT_EQ(attributes.get(PaddingBottom), Length(8));
}

TEST(Attributes, AWrappersAndItsCallersSlotsAndHandlersAllCount) {
  Engine engine;
  Log log;
  const ObjectRef callers = ObjectRef::slot(), wrappers = ObjectRef::slot();
  const Attributes given = {Ref = callers, LongPressed = [&] { log.push_back("caller"); }};
  // For Ref and LongPressed a later value does not replace an earlier one: both slots are filled
  // and both handlers run, in the order written.
  const ObjectRef button = create(Kind::TextButton, {Ref = wrappers, given, LongPressed = [&] {
                                                       log.push_back("wrapper");
                                                       throw Error("which keeps nobody from hearing it");
                                                     }});
  EXPECT_EQ(callers, button);
  EXPECT_EQ(wrappers, button);
  const Connection reading = engine.scriptError.connect([](const auto&...) {});
  button->fire(LongPressed, Input());
  EXPECT_EQ(log, (Log{"caller", "wrapper"}));

  // The caller's slot now points to another object. Destroying the button must empty only the
  // slots that still refer to it.
  const ObjectRef next = create(Kind::TextButton, {Ref = callers});
  button->destroy();
  EXPECT_FALSE(wrappers);
  EXPECT_EQ(callers, next);
}

TEST(Object, HandlersHearTheFirstValuesInWritingOrder) {
  Engine engine;
  Log log;
  create(Kind::TextLabel,
         {Text = "text", Name = "name", changed(Text) = [&](Object& object) { log.push_back(object.get(Name)); },
          changed(Name) = [&](Object& object) { log.push_back("before " + object.get(Text)); }});
  // Name is stored before Text although it is written after it: its handler still finds the text
  // empty, while the one for Text already finds the name.
  EXPECT_EQ(log, (Log{"before ", "name"}));
}

TEST(Object, AnAttributeFollowsItsSourceAsLongAsTheObjectLives) {
  Engine engine;
  const auto width = std::make_shared<Width>();
  const ObjectRef frame =
      create(Kind::Frame, Attributes{Setting{AttributeId::Size, std::shared_ptr<ValueSource>(width)}});
  EXPECT_EQ(frame->get(SizeOnScreen), (Vector2{10, 5}));
  width->width = 20;
  width->changed.fire();
  EXPECT_EQ(frame->get(SizeOnScreen), (Vector2{20, 5}));
  frame->destroy();
  // Destroying the frame must also end its connection to the source, which the test still holds
  // and which would otherwise call a dead object.
  EXPECT_EQ(width->changed.size(), 0u);
}

TEST(Object, AThousandChildrenGoInTheirOrder) {
  Engine engine;
  const ObjectRef parent = create(Kind::Frame);
  std::vector<int> gone;
  for (int i = 0; i < 1000; ++i) {
    const ObjectRef child =
        create(Kind::Frame, {LayoutOrder = i, ParentChanged = [&gone](Object& object, const ObjectRef& now) {
                               // The handler also runs when the child is put into its parent; only
                               // a null parent means that it has left.
                               if (!now) gone.push_back(object.get(LayoutOrder));
                             }});
    child->setParent(parent.get());
  }
  parent->destroy();
  EXPECT_EQ(gone.size(), 1000u);
  EXPECT_TRUE(std::is_sorted(gone.begin(), gone.end()));
  engine.step(0);
  EXPECT_EQ(engine.living().objects, 1u);
}

TEST(Object, WhatAHandlerBringsBackGoesToo) {
  Engine engine;
  const ObjectRef shelf = create(Kind::Frame);
  shelf->setParent(&engine.root());
  const ObjectRef late = create(Kind::Frame);
  int returns = 0;
  const ObjectRef box = create(Kind::Frame, {Detached = [&](Object& self) {
                                 // Moving to the live shelf makes the box leave a second time, so
                                 // this handler runs again. The count stops it from bringing the
                                 // box back once more.
                                 if (++returns > 1) return;
                                 late->setParent(&self);
                                 self.setParent(shelf.get());
                               }});
  box->setParent(&engine.root());
  box->destroy();
  // destroy has to take the child added during the call as well, and remove the box from its new
  // parent.
  EXPECT_FALSE(late);
  EXPECT_TRUE(shelf->children().empty());
}

TEST(Object, WhatAHandlerTakesOutAgainIsNotHalfLive) {
  Engine engine;
  const ObjectRef child = create(Kind::Frame);
  // The box leaves again while joining is still under way, so its child must not be left marked
  // live below a parent that is not.
  const ObjectRef box = create(Kind::Frame, {Attached = [](Object& self) { self.setParent(nullptr); }}, {child});
  box->setParent(&engine.root());
  EXPECT_FALSE(box->isLive());
  EXPECT_FALSE(child->isLive());
}

TEST(Object, AChildCanBeWaitedFor) {
  Engine engine;
  const ObjectRef parent = create(Kind::Frame);
  Log log;
  const auto wait = [&](const std::string& name) {
    parent->child(name).andThen([&log](const ObjectRef& child) { log.push_back(child->get(Name)); });
  };
  // Both questions come before such a child exists. One is answered when the child arrives, the
  // other adds nothing to the log.
  wait("late");
  wait("never");
  create(Kind::Frame, {Name = "early"})->setParent(parent.get());
  // The child is already there, so the answer comes at once; no step is taken anywhere in this
  // test.
  wait("early");
  EXPECT_EQ(log, Log{"early"});
  // Two children of that name arrive but the log gains one entry, so a wait is answered once.
  for (int i = 0; i < 2; ++i) create(Kind::Frame, {Name = "late"})->setParent(parent.get());
  EXPECT_EQ(log, (Log{"early", "late"}));
}

}  // namespace
