#include "avatar/classic/ClassicEditor.h"

#include <gtest/gtest.h>

#include "avatar/classic/slices.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/navigation/thunks.h"
#include "common/screen/actions.h"
#include "site/Site.h"

namespace avatar {
namespace {

class ClassicEditorTest : public testing::Test {
 protected:
  ClassicEditorTest() {
    around.session.begin(site.world.userId);
    around.store.dispatch(actions::SetLocalUserId{site.world.userId});
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    (void)thunks::GetAvatarData(around.session);
    (void)thunks::GetAvatarRules(around.session);
    rig.advance(1);
    around.show(vuxel::make<ClassicEditor>({}));
    rig.advance(1);
  }
  Shared<Avatar> avatar() const { return around.store.state()[slices::Avatar]; }
  void tap(const char* path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }

  void openCategory(int number) {
    tap("Categories/Open");
    tap(("Categories/" + std::to_string(number)).c_str());
  }

  void changeFigure() {  // at the end of the scales
    rig.drag(rig.find("Height/Words").get(PositionOnScreen), {0, -300}, 0.3);
    rig.advance(1);
    tap("Switch/Knob");
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(ClassicEditorTest, ATapPutsAThingOnAndTheNextTakesItOff) {
  openCategory(2);  // clothing; hats come first
  const std::vector<AssetId> before = avatar()->worn->at(AssetType::Hat);
  tap("Things/4/Item");
  const std::vector<AssetId> after = avatar()->worn->at(AssetType::Hat);
  ASSERT_EQ(after.size(), before.size() + 1);
  EXPECT_TRUE(rig.engine().root().findBelow("Things")->find("4/Item/Worn"));
  rig.tapTwice(rig.find("Slots/1"), 0.2);  // the newest hat is the first of the column, and both taps mean it
  rig.advance(1);
  EXPECT_EQ(avatar()->worn->at(AssetType::Hat), before);
  tap("Things/4/Item");
  tap("Things/4/Item");
  EXPECT_EQ(avatar()->worn->at(AssetType::Hat), before);
}

TEST_F(ClassicEditorTest, ASecondTapOnTheWayBackFromTheFullViewPutsNothingOn) {
  openCategory(2);
  const auto before = *avatar()->worn;
  tap("FullView");
  rig.tapTwice(rig.find("FullView"), 0.2);
  rig.advance(1);
  EXPECT_EQ(*avatar()->worn, before);
}

TEST_F(ClassicEditorTest, ACardThatIsHeldOffersWhatCanBeDone) {
  openCategory(2);
  const std::vector<AssetId> before = avatar()->worn->at(AssetType::Hat);
  const Object& card = rig.find("Things/4/Item");
  rig.longPress(card.get(PositionOnScreen) + card.get(SizeOnScreen) * 0.5);
  rig.advance(1);
  EXPECT_EQ(avatar()->worn->at(AssetType::Hat), before);
  ASSERT_TRUE(rig.findText("View Details"));
  rig.tap(*rig.findText("Wear"));
  rig.advance(1);
  EXPECT_EQ(avatar()->worn->at(AssetType::Hat).size(), before.size() + 1);
  EXPECT_FALSE(rig.findText("View Details"));
}

TEST_F(ClassicEditorTest, WhereThereAreNoMenusAHatThatIsHeldStaysOn) {
  rig.host().settings.set("ChinaLicensingApp", "true");
  openCategory(2);
  const std::vector<AssetId> before = avatar()->worn->at(AssetType::Hat);
  const Object& slot = rig.find("Slots/1/Box");
  rig.longPress(slot.get(PositionOnScreen) + slot.get(SizeOnScreen) * 0.5);
  rig.advance(1);
  EXPECT_EQ(avatar()->worn->at(AssetType::Hat), before);
}

TEST_F(ClassicEditorTest, TheBodyTakesColourAndShape) {
  openCategory(3);
  tap("Content/3.1/Cork");
  EXPECT_EQ(avatar()->colors->leftLeg, 406);
  tap("Strip3/Row/Entries/2");
  const Object& knob = rig.find("Width/Slider/Knob");
  rig.drag(knob.get(PositionOnScreen) + knob.get(SizeOnScreen) * 0.5, {-400, 0}, 0.3);
  rig.advance(0.1);
  EXPECT_DOUBLE_EQ(avatar()->scales->width, 0.7);
  EXPECT_DOUBLE_EQ(avatar()->scales->depth, 0.85);
  changeFigure();
  EXPECT_EQ(*avatar()->type, RigType::R6);
}

TEST_F(ClassicEditorTest, OnlyAKnobThatIsDraggedSidewaysChangesTheBody) {
  openCategory(3);
  tap("Strip3/Row/Entries/2");
  const Shared<Scales> before = avatar()->scales;
  const auto middleOf = [this](const char* path) {
    const Object& box = rig.find(path);
    return box.get(PositionOnScreen) + box.get(SizeOnScreen) * 0.5;
  };
  rig.hover(middleOf("Width/Slider"));
  rig.hover(middleOf("Width/Slider/Knob"));
  rig.hover(middleOf("Width/Slider/Knob") - Vector2(10, 0));
  rig.drag(middleOf("Width/Slider"), {0, -60}, 0.3);
  rig.advance(1);
  rig.drag(middleOf("Width/Slider/Knob"), {-5, -60}, 0.3);
  rig.advance(1);
  EXPECT_EQ(*avatar()->scales, *before);

  changeFigure();
  ASSERT_EQ(*avatar()->type, RigType::R6);
  rig.drag(middleOf("Width/Slider/Knob"), {-100, 0}, 0.3);
  rig.advance(1);
  EXPECT_EQ(*avatar()->scales, *before);
}

TEST_F(ClassicEditorTest, AMouseMayLeaveTheKnobThatItDrags) {
  openCategory(3);
  tap("Strip3/Row/Entries/2");
  const Object& knob = rig.find("Width/Slider/Knob");
  const Vector2 start = knob.get(PositionOnScreen) + knob.get(SizeOnScreen) * 0.5;
  const auto button = [this](InputState state, Vector2 point) {
    rig.engine().input().queue({.kind = InputKind::Mouse, .state = state, .position = point});
    rig.advance(0.1);
  };
  const auto move = [this](Vector2 point) {
    rig.hover(point);
    rig.advance(0.1);
  };
  move(start);
  button(InputState::Begin, start);
  move(start + Vector2(0, 1));  // a hand isn't as steady
  move(start - Vector2(60, 0));
  move(start - Vector2(60, 50));
  move(start - Vector2(600, 50));
  EXPECT_DOUBLE_EQ(avatar()->scales->width, 0.7);
  button(InputState::End, start - Vector2(600, 50));
  move(start);
  EXPECT_DOUBLE_EQ(avatar()->scales->width, 0.7);
}

TEST_F(ClassicEditorTest, TheTabOfTheShapeShowsThatAnR6FigureKeepsItsOwn) {
  openCategory(3);
  const auto ground = [this](const char* tab) { return rig.find(tab).get(BackgroundColor); };
  for (const RigType type : {RigType::R6, RigType::R15}) {
    around.store.dispatch(actions::SetAvatarType{type});
    rig.advance(0.1);
    const bool isOrdinary = ground("Entries/2") == ground("Entries/3");
    EXPECT_EQ(isOrdinary, type == RigType::R15);
  }
}

TEST_F(ClassicEditorTest, TheMenuClosesWithoutAChoice) {
  const auto isOpen = [this] { return around.store.state()[slices::ClassicMenus].areCategoriesOpen; };
  tap("Categories/Open");
  EXPECT_TRUE(isOpen());
  rig.tap(Vector2{200, 150});  // the figure, in the shade
  rig.advance(1);
  EXPECT_FALSE(isOpen());
  tap("Categories/Open");
  around.store.dispatch(actions::SetScreenSize{{667, 375}});
  rig.advance(1);
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(openPlace(around.store.state(), PageTable::Classic).category, 1);
}

TEST_F(ClassicEditorTest, WhatIsTakenOffStaysInReachUntilThePageIsLeft) {
  const std::size_t count = allOf(*avatar()->worn).size();
  const auto cards = [this] { return rig.find("Things").children().size(); };
  ASSERT_EQ(cards(), count);
  tap("Things/1/Item");
  EXPECT_EQ(allOf(*avatar()->worn).size(), count - 1);
  EXPECT_EQ(cards(), count);
  openCategory(2);
  openCategory(1);
  EXPECT_EQ(cards(), count - 1);
}

TEST_F(ClassicEditorTest, WhatHasJustBeenPutOnStandsFirstAmongTheRecentThings) {
  openCategory(2);
  const std::vector<AssetId> before = avatar()->worn->at(AssetType::Hat);
  tap("Things/4/Item");
  openCategory(1);
  tap("Strip1/Row/Entries/2");
  tap("Things/0/Item");
  EXPECT_EQ(avatar()->worn->at(AssetType::Hat), before);
}

TEST_F(ClassicEditorTest, AListThatWasRefusedIsThereForWhoComesBack) {
  rig.answer("GET", "*inventory*", {httpReply(403, "")}, 1);
  openCategory(2);
  EXPECT_FALSE(rig.engine().root().findBelow("Things"));
  thunks::ResetNavigationHistory(around.store, {makeRoute({{.name = AppPage::AvatarEditor}})});
  rig.advance(1);
  EXPECT_TRUE(rig.engine().root().findBelow("Things"));
}

TEST_F(ClassicEditorTest, AThingThatIsLostGoesFromThePageWithItsMenu) {
  const std::size_t count = rig.find("Things").children().size();
  const AssetId hat = avatar()->worn->at(AssetType::Hat).front();
  const std::vector<AssetId> worn = allOf(*avatar()->worn);
  const auto at = std::ranges::find(worn, hat) - worn.begin();
  const Object& card = rig.find("Things/" + std::to_string(at) + "/Item");
  rig.longPress(card.get(PositionOnScreen) + card.get(SizeOnScreen) * 0.5);
  rig.advance(1);
  ASSERT_TRUE(rig.findText("Take Off"));
  around.store.dispatch(actions::RevokeAsset{AssetType::Hat, hat});
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Take Off"));
  EXPECT_EQ(rig.find("Things").children().size(), count - 1);
  EXPECT_FALSE(isWorn(*avatar()->worn, AssetType::Hat, hat));
}

TEST_F(ClassicEditorTest, WhoComesBackFindsWhatTheyHaveBoughtAndPutOn) {
  const auto show = [this](AppPage page) {
    thunks::ResetNavigationHistory(around.store, {makeRoute({{.name = page}})});
    rig.advance(1);
  };
  show(AppPage::AvatarEditor);
  const std::size_t count = rig.find("Things").children().size();
  show(AppPage::Catalog);
  thunks::ToggleEquipAsset(around.store, AssetType::Hat, "10006");
  show(AppPage::AvatarEditor);
  EXPECT_EQ(rig.find("Things").children().size(), count + 1);
}

TEST_F(ClassicEditorTest, AHatDropsIntoItsPlace) {
  openCategory(2);
  const auto place = [this] { return rig.find("Slots/1/Box").get(PositionOnScreen); };
  const Vector2 rest = place();
  rig.tap(rig.find("Things/4/Item"));
  rig.advance(0.06);
  EXPECT_GT(place().y, rest.y + 5);
  rig.advance(0.5);
  EXPECT_EQ(place(), rest);
}

TEST_F(ClassicEditorTest, AnEmoteGoesIntoTheSlotThatIsChosen) {
  openCategory(5);
  tap("Strip5/3");
  tap("Things/1/Item");
  EXPECT_TRUE(avatar()->emotes->contains(3));
}

}  // namespace
}  // namespace avatar
